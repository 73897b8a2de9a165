#include "app/badge_rule.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {
namespace {

const BadgeRule s_mail(BadgeType::Home_Button_Email,
                       [] { return AppState::CurrentUserContext()->model().flagModel.showNew_Mail; });

}  // namespace
}  // namespace game
