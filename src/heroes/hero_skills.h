#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "player/user_context.h"

namespace Torvane::Game {
class PBActiveSkillConfig;
class PBPassiveSkillConfig;
}  // namespace Torvane::Game

namespace game {

struct HeroModel;

// Skills rise level by level along their chain of rows, with the server's consent; passive ones can also be
// exchanged. Messages tell what became of it.
class HeroSkills : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Asks the server for the next level of the skill in this place.
    void UpdateSkill(const std::string& heroId, int32_t slotIndex, bool isPassive);
    // A passive skill was offered in exchange for this one. The server counts that, whatever becomes of it.
    void ReportDraw(const std::string& heroId, int32_t skillId);
    // Replaces a skill when the server agrees.
    void AskForReplacement(const std::string& heroId, int32_t slotIndex, int32_t passiveSkillId,
                           std::function<void()> onReplaced);
    // Puts a drawn skill in the place of another one, which gives back a part of its price.
    void ReplaceSkill(const std::string& heroId, int32_t slotIndex, int32_t passiveSkillId);
    // Empties a place for an active skill, and saves him.
    void ResetHeroInitialSkill(const std::string& heroId, int32_t location);

    // He could choose a second active skill, and hasn't yet.
    static bool IsSecondPlaceEmpty(const HeroModel& hero);
    // Nothing is missing for the next level of his own active skill.
    bool CanRaiseFirst(const HeroModel& hero) const;
    static bool HeroSkillValid(int32_t skillId) { return skillId > 0; }
    static bool ReachMaxInitialSkillLevel(const Torvane::Game::PBActiveSkillConfig& skill);
    static bool ReachMaxPassiveSkillLevel(const Torvane::Game::PBPassiveSkillConfig& skill);

  private:
    void HandleUpdateActiveSkill(HeroModel& hero, int32_t slotIndex, int32_t skillId);
    void HandleUpdatePassiveSkill(HeroModel& hero, int32_t slotIndex, int32_t skillId);
    void Refuse(const char* reason) const;
    // The new level is in its place: it is paid for, saved and told.
    void FinishUpdate(const HeroModel& hero, bool isPassive, int32_t skillId, int32_t skillLevel,
                      int32_t currency, int32_t price);
};

}  // namespace game
