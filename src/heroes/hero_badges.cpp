#include <algorithm>

#include "app/badge_rule.h"
#include "heroes/hero_model.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {
namespace {

const BadgeRule s_heroes(BadgeType::Home_Button_Hero, [] {
    return std::ranges::any_of(AppState::CurrentUserContext()->model().OwnedHeros,
                               [](const auto& hero) { return hero->IsNew; });
});

}  // namespace
}  // namespace game
