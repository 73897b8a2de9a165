#pragma once
#include <cstdint>

#include "battle/modes/battle_finish_command.h"

namespace game {

// What a try at the dark rush has brought, for the page that shows it and whoever hears of it.
struct DarkRushVictoryViewModel {
    BattleFinishCommand::Amounts currencies;
    int32_t currentRound = 0;  // as far as this try has come
    int32_t maxRound = 0;      // the best one from now on
    bool isShowNew = false;    // it is a new one
    int32_t stageID = 0;

    static DarkRushVictoryViewModel GenerateViewModel(const BattleFinishCommand& command,
                                                      int32_t currentRound, int32_t historyRound) {
        const bool isNew = command.m_isVictory && historyRound < currentRound;
        return {.currencies = command.m_currencys,
                .currentRound = currentRound,
                .maxRound = isNew ? currentRound : historyRound,
                .isShowNew = isNew,
                .stageID = command.m_stageID};
    }
};

}  // namespace game
