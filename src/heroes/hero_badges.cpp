#include "heroes/hero_badges.h"

#include <algorithm>

#include "app/badge_rule.h"
#include "gear/gear_model.h"
#include "gear/gear_upgrades.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_stars.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/wallet.h"

namespace game {
namespace {

const BadgeRule s_heroes(BadgeType::Home_Button_Hero, [] {
    return std::ranges::any_of(AppState::CurrentUserContext()->model().OwnedHeros,
                               [](const auto& hero) { return hero->IsNew; });
});

}  // namespace

void SeeHero(HeroModel& hero) {
    if (!hero.IsNew) return;
    hero.IsNew = false;
    player<HeroController>().SaveHeroModel(hero);
    BadgeRule::Refresh(BadgeType::Home_Button_Hero);
}

HeroModel* FindLaggard() {
    if (!AppState::CurrentUserContext())
        return nullptr;  // the bottom bar is still there when a player leaves
    const UserModel& user = AppState::CurrentUserContext()->model();
    HeroModel* laggard = nullptr;
    for (const auto& hero : user.OwnedHeros)
        if (user.heroFormation && user.heroFormation->Contains(hero->id) &&
            player<HeroController>().CanHeroLevelUp(*hero) && (!laggard || hero->level < laggard->level))
            laggard = hero.get();
    return laggard;
}

int32_t FindForgottenGear(const HeroModel& hero) {
    constexpr int32_t FAR_BEHIND = 4;     // a piece of level 5 is sharp enough for a hero of level 20
    constexpr int32_t SMALL_CHANGE = 10;  // a level costs less than a tenth of the coins
    const UserModel& user = AppState::CurrentUserContext()->model();
    if (!user.heroFormation || !user.heroFormation->Contains(hero.id)) return 0;
    const GearUpgrades& upgrades = player<GearUpgrades>();
    int32_t forgotten = 0;
    for (int32_t place = 1; place <= GearBar::MAX_GEARBAR_SLOT; ++place) {
        const auto gear = hero.Gears[place];
        if (!gear || gear->GearLevel * FAR_BEHIND >= hero.level || !upgrades.CanGearLevelUp(*gear) ||
            !player<Wallet>().AffordSpendCurrency(upgrades.GetGearUpdateLevelRequire(*gear) * SMALL_CHANGE))
            continue;
        if (forgotten == 0 || gear->GearLevel < hero.Gears[forgotten]->GearLevel) forgotten = place;
    }
    return forgotten;
}

HeroModel* FindHeroForStar() {
    if (!AppState::CurrentUserContext()) return nullptr;
    const UserModel& user = AppState::CurrentUserContext()->model();
    for (const auto& hero : user.OwnedHeros)
        if (user.heroFormation && user.heroFormation->Contains(hero->id) &&
            player<HeroStars>().CanStarUp(*hero))
            return hero.get();
    return nullptr;
}

HeroModel* FindLaggardFarBehind(const HeroModel& other) {
    constexpr int32_t LEVELS_AHEAD = 3;
    HeroModel* laggard = FindLaggard();
    return laggard && laggard->level + LEVELS_AHEAD <= other.level ? laggard : nullptr;
}

}  // namespace game
