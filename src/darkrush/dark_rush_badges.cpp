#include "app/badge_rule.h"
#include "explore/explore_controller.h"
#include "home/buildings.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {
namespace {

const BadgeRule s_event(BadgeType::Event_DarkRush,
                        [] { return AppState::CurrentUserContext()->model().flagModel.hasNewEventFlag; });
// Journeys begin at the same building.
const BuildingBadge s_building(ViewItemType::HomeButton_Event, [] {
    return AppState::CurrentUserContext()->model().flagModel.hasNewEventFlag ||
           player<ExploreController>().GetExploreBadge();
});

}  // namespace
}  // namespace game
