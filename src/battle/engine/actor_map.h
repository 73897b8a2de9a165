#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

namespace game {

class BaseActorModel;

// The actors of a side by id, in the order in which they came. A side has a handful, so it is searched from
// the front.
class ActorMap {
  public:
    BaseActorModel* Find(int32_t id) const {
        const auto found = std::find(m_ids.begin(), m_ids.end(), id);
        return found == m_ids.end() ? nullptr : m_actors[size_t(found - m_ids.begin())];
    }
    bool Has(int32_t id) const { return Find(id) != nullptr; }
    void Add(int32_t id, BaseActorModel& actor) {
        m_ids.push_back(id);
        m_actors.push_back(&actor);
    }
    // The others keep their order. False when there was none.
    bool Remove(int32_t id) {
        const auto found = std::find(m_ids.begin(), m_ids.end(), id);
        if (found == m_ids.end()) return false;
        m_actors.erase(m_actors.begin() + (found - m_ids.begin()));
        m_ids.erase(found);
        return true;
    }
    void Clear() {
        m_ids.clear();
        m_actors.clear();
    }

    size_t size() const { return m_actors.size(); }
    bool empty() const { return m_actors.empty(); }
    auto begin() const { return m_actors.begin(); }
    auto end() const { return m_actors.end(); }
    const std::vector<BaseActorModel*>& All() const { return m_actors; }

  private:
    std::vector<int32_t> m_ids;
    std::vector<BaseActorModel*> m_actors;
};

}  // namespace game
