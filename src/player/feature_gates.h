#pragma once
#include <cstdint>
#include <string>

#include "player/user_context.h"

namespace game {

struct CurrencyBarViewModel;

// Says which features are open to the player by now: by his level, by the stages he has passed, or by what he
// owns. Pages, buttons, tutorial and rules all ask here.
class FeatureGates : public UserGroup {
  public:
    using UserGroup::UserGroup;

    static constexpr int32_t ADVENTURE_BEGIN_STAGE_ID = 11010;

    // --- from a level on
    bool IsFunctionOpen_Hero() const { return IsFromLevel(1); }
    bool IsFunctionOpen_Gear() const { return IsFromLevel(1); }
    bool IsFunctionOpen_Announcement() const { return IsFromLevel(4); }
    bool IsFunctionOpen_Shop() const { return IsFromLevel(5); }
    bool IsFunctionOpen_AppleWatchReward() const { return IsFromLevel(5); }
    bool IsFunctionOpen_HealthTalent() const { return IsFromLevel(8); }
    bool IsFunctionOpen_SeniorTechGroup() const { return IsFromLevel(8); }
    bool IsFunctionOpen_Market() const { return IsFromLevel(10); }
    bool IsFunctionOpen_DailyTask() const { return IsFromLevel(10); }
    bool IsFunctionOpen_Tournament() const { return IsFromLevel(15); }
    bool IsFunctionOpen_PVP() const { return IsFromLevel(15); }
    bool IsFunctionOpen_GuildCreate() const { return IsFromLevel(15); }
    bool IsFunctionOpen_Guild() const { return IsFromLevel(18); }
    bool IsFunctionOpen_WeekTask() const { return IsFromLevel(19); }
    bool IsFunctionOpen_DarkRush() const { return IsFromLevel(25); }
    bool IsFunctionOpen_Pass() const { return IsFromLevel(30); }
    bool IsFunctionOpen_TournamentPetShop() const { return IsFromLevel(30); }
    bool IsFunctionOpen_Social() const { return IsFromLevel(999); }

    // --- from a victory on
    bool IsFunctionOpen_AutoBattle() const { return IsPassed(10102); }
    bool IsFunctionOpen_QuitBattle() const { return IsPassed(10105); }
    bool IsFunctionOpen_HelpBattle() const { return IsPassed(10105); }
    bool IsFunctionOpen_HealthStepDevice() const { return IsPassed(10107); }
    bool IsFunctionOpen_SpeedChange() const { return IsPassed(10108); }
    bool IsFunctionOpen_TopRightFunctions() const { return IsPassed(10108); }
    bool IsFunctionOpen_StarReward() const { return IsPassed(10109); }
    bool IsFunctionOpen_SwapBattle() const { return IsPassed(10109); }  // to win a stage without a fight
    bool IsFunctionOpen_CollectAll() const { return IsPassed(10110); }
    bool IsFunctionOpen_HealthQuest() const { return IsPassed(10110); }
    bool IsFunctionOpen_SelectGroup() const { return IsPassed(10201); }
    bool IsFunctionOpen_Talent() const { return IsPassed(10203); }
    bool IsFunctionOpen_Rate() const { return IsPassed(10207); }
    bool IsFunctionOpen_LikeUs() const { return IsPassed(10208); }
    bool IsFunctionOpen_PetTip() const { return IsPassed(10310); }
    bool IsFunctionOpen_Adventure() const { return IsPassed(ADVENTURE_BEGIN_STAGE_ID); }
    bool IsFuctionOpen_FAQ() const { return IsPassed(10201) && !IsFromLevel(26); }

    // --- with what it takes
    bool IsFunctionOpen_RuneMine() const;
    bool IsFunctionOpen_Gacha() const;
    bool IsFunctionOpen_Pet() const;
    bool IsFunctionOpen_FruitMachine() const;
    bool IsFunctionOpen_HealthHistory() const;
    bool IsFunctionOpen_GuildTicket() const;

    // The same bar without the currencies that the player can't know yet.
    CurrencyBarViewModel GenerateCurrencyBarModelByFunction(const CurrencyBarViewModel& viewModel) const;

    // The number of a stage as players read it, such as "3-7"; empty for a stage that isn't there.
    static std::string GetStageShowName(int32_t stageId);

  private:
    bool IsFromLevel(int32_t level) const;
    bool IsPassed(int32_t stageId) const;
};

}  // namespace game
