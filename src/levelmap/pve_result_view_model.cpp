#include "levelmap/pve_result_view_model.h"

#include "app/identifies.h"
#include "app/message_center.h"
#include "battle/modes/battle_finish_command.h"
#include "player/user_context.h"
#include "player/wallet.h"
#include "storage/save_scope.h"

namespace game {

PVEResultViewModel PVEResultViewModel::GenerateViewModel(const BattleFinishCommand& command) {
    return {.stageId = command.m_stageID,
            .victory = command.m_isVictory,
            .starsCount = command.m_starsCount,
            .starIDs = command.m_starIDs,
            .heros = command.m_heros,
            .skins = command.m_skins,
            .gears = command.m_gears,
            .sellGears = command.m_sellGears,
            .currencies = command.m_currencys,
            .sellCurrencies = command.m_sellCurrencys,
            .petFragments = command.m_petFragments};
}

void SendStageVictory(const PVEResultViewModel& result) {
    const SaveScope scope(AppState::CurrentUserContext()->UserId());
    MessageCenter::SendMessage(TypableMessage(MessageType::Battle_PVE_ResultWin)
                                   .Add(Identifies::BATTLE_STAGE, result.stageId)
                                   .Add(Identifies::BATTLE_STAR, result.starsCount)
                                   .Add("ViewModel", result));
    player<Wallet>().SaveCurrencyQuantities();  // the experience that it has brought
}

}  // namespace game
