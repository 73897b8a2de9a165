#include "heroes/hero_badges.h"

#include <algorithm>

#include "app/badge_rule.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_stars.h"
#include "player/user_context.h"
#include "player/user_model.h"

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

HeroModel* FindHeroForStar() {
    if (!AppState::CurrentUserContext()) return nullptr;
    const UserModel& user = AppState::CurrentUserContext()->model();
    for (const auto& hero : user.OwnedHeros)
        if (user.heroFormation && user.heroFormation->Contains(hero->id) &&
            player<HeroStars>().CanStarUp(*hero))
            return hero.get();
    return nullptr;
}

}  // namespace game
