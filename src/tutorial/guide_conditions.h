#pragma once
#include <cstdint>

#include "player/user_context.h"

namespace game {

struct HeroModel;

// What has to be so before a step of the tutorial may begin or end: the right screen is there, and the player
// can do what he is shown.
class GuideConditions : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // True for a step without a condition.
    bool IsMet(int32_t guideID);
    // Whether it asks where the player is, not what he has or can do.
    static bool IsAboutPlace(int32_t guideID);

    // Since the step that waits for it was bound.
    bool waitBattleCompleteFlag = false;
    bool waitStepCompleteFlag = false;

    // The home map is in front, though a page may lie above it.
    bool FocusOnHomeMap();
    // He hasn't changed his first team yet.
    bool IsDefaultFormation() const;

  private:
    using Condition = bool (GuideConditions::*)();
    struct Entry;
    static const Entry CONDITIONS[];

    bool OnlyOnHomeMAP();
    bool HasReceiveBattleCompleteMessage() { return waitBattleCompleteFlag; }
    bool HasReceiveStepCompleteMessage();
    bool FirstHeroUpgradeEnable() { return CanRaiseHero(0); }
    bool HasSecondHero();
    bool SecondHeroUpgradeEnable() { return CanRaiseHero(1); }
    bool HeroCheckAndDressEquip();
    bool HeroGearEquiable();
    bool HeroGearUpgradeEnable();
    const HeroModel* FindHeroForStar();
    bool ShowHeroForStar();
    bool HeroStarUpEnable() { return FindHeroForStar() != nullptr; }
    bool EnterTournamentEnable();
    bool AttackTournamentEnemyEnable();
    bool HealthTalentUpgradeEnable();
    bool EnterMarketEnable();
    bool EnterRuneMineEnable();
    bool MineRuneEnable();
    bool LootStageEnable();
    bool CanRaiseHero(size_t place);
};

}  // namespace game
