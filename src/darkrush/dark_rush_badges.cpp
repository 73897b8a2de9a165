#include "app/badge_rule.h"
#include "home/buildings.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {
namespace {

const BadgeRule s_event(BadgeType::Event_DarkRush,
                        [] { return AppState::CurrentUserContext()->model().flagModel.hasNewEventFlag; });
const BuildingBadge s_building(ViewItemType::HomeButton_Event, [] {
    return AppState::CurrentUserContext()->model().flagModel.hasNewEventFlag;
});

}  // namespace
}  // namespace game
