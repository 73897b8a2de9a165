#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

namespace game {

class BaseActorModel;

// The actors of a side, in the order in which they came. A side has a handful, so it is searched from the
// front.
class ActorMap {
  public:
    BaseActorModel* Find(int32_t id) const;  // or nothing
    bool Has(const BaseActorModel& actor) const {
        return std::find(m_actors.begin(), m_actors.end(), &actor) != m_actors.end();
    }
    void Add(BaseActorModel& actor) { m_actors.push_back(&actor); }
    // The others keep their order.
    void Remove(const BaseActorModel& actor) { std::erase(m_actors, &actor); }
    void Clear() { m_actors.clear(); }

    size_t size() const { return m_actors.size(); }
    bool empty() const { return m_actors.empty(); }
    auto begin() const { return m_actors.begin(); }
    auto end() const { return m_actors.end(); }
    const std::vector<BaseActorModel*>& All() const { return m_actors; }

  private:
    std::vector<BaseActorModel*> m_actors;
};

}  // namespace game
