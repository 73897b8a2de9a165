#include "guild/guild_models.h"
#include "player/currency_type.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "ui/currencies/currency_bar.h"

namespace game {

// The points belong to the guild, not into the player's wallet.
static const CurrencyFeature s_points(CurrencyType::GUILD_POINT, {.amount = [] {
                                          const auto& guild =
                                              AppState::CurrentUserContext()->model().guildModel;
                                          return (guild ? guild->guildPoint : CustomDouble(0)).ToString();
                                      }});

}  // namespace game
