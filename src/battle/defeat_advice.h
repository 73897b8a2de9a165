#pragma once
#include <string>
#include <vector>

#include "player/user_context.h"

namespace game {

struct HeroModel;

// What would make the player's team stronger at once, with what he has: the page of a lost battle tells him.
class DefeatAdvice : public UserGroup {
  public:
    using UserGroup::UserGroup;

    enum class Kind { Join, SecondSkill, Dress, Star, Stones, Level, Gear, Skill, Pets };
    struct Advice {
        Kind kind;
        std::string heroId;     // whom it is about; nobody for pets
        int32_t gearPlace = 0;  // where he wears the piece that should be raised
        int32_t stageId = 0;    // which has the stones that he lacks
    };
    // What helps most comes first.
    std::vector<Advice> Find() const;

  private:
    void AddStones(std::vector<Advice>& found) const;
    int32_t FindStageWithStones(const HeroModel& hero) const;
    void AddGear(std::vector<Advice>& found) const;
    bool CanRaisePets() const;
};

}  // namespace game
