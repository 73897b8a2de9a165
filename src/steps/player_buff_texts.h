#pragma once
#include <cstdint>
#include <string>

#include "player/user_context.h"

namespace game {

// What the player reads about his buffs, by the ids of PlayerBuffs: what they do, what he has to learn for
// one that is off, and that it has done its part when he has walked enough for today.
class PlayerBuffTexts : public UserGroup {
  public:
    using UserGroup::UserGroup;

    static std::string GetTalentBuffName(int32_t id);
    std::string GetTalentBuffDesc(int32_t id) const;
    static std::string GetDisableTalentBuffName(int32_t id);
    static std::string GetDisableTalentBuffDesc(int32_t id);
    // Empty for a buff that has no end.
    static std::string GetTalentStepFullTitle(int32_t id);
    std::string GetTalentStepFullDesc(int32_t id) const;
};

}  // namespace game
