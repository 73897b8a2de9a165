/*
 * Writes the player's data that the end of a battle has touched, and adds the outcome to the
 * command's line of text.
 */
#include "battle/modes/battle_finish_command.h"

#include <fmt/format.h>

#include "gear/gear_controller.h"
#include "heroes/hero_controller.h"
#include "player/user_context.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "storage/save_scope.h"

namespace game {

void BattleFinishCommand::SaveData() const {
    UserContext* user = AppState::CurrentUserContext();
    if (!user) return;
    const SaveScope scope(user->UserId());
    // Heroes and skins are saved only when the record lists some; gears and wallet go every time,
    // as a dark rush may have spent gems that no list here shows.
    if (!m_heros.empty()) user->Get<HeroController>().SaveAllHeroModels();
    if (!m_skins.empty()) SaveUserModelOnly(user->model());
    user->Get<GearController>().SaveAllGears();
    user->Get<Wallet>().SaveCurrencyQuantities();
}

void BattleFinishCommand::AddDetails(std::string& line) const {
    line += fmt::format(": type {}, stage {}, {}, {} stars", int32_t(m_type), m_stageID,
                        m_isVictory ? "won" : "lost", m_starsCount);
}

}  // namespace game
