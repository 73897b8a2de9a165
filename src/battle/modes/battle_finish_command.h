#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "battle/battle_type.h"
#include "battle/engine/commands/base_command.h"

namespace game {

// How a battle ended, and what it brought. All of it is the player's already when the command is made.
struct BattleFinishCommand : IBaseCommand {
    using Ids = std::vector<int32_t>;
    using Amounts = OrderedMap<int32_t, CustomDouble>;

    explicit BattleFinishCommand(BattleType type)
        : IBaseCommand(CommandID::BattleFinish, nullptr, true), m_type(type) {}

    BattleType m_type;
    int32_t m_stageID = 0;
    bool m_isVictory = false;
    Ids m_heros;  // by their ids in the tables, as all that follows
    Ids m_gears;
    Ids m_skins;
    Amounts m_currencys;
    Ids m_sellGears;  // found no room in the bag and were sold, for:
    Amounts m_sellCurrencys;
    Amounts m_petFragments;
    std::array<int32_t, 3> m_starIDs{};  // the quests that have earned a star, each in its place; 0 for none
    int32_t m_starsCount = 0;            // earned in this battle
    CustomDouble m_tournamentPoint = 0;
    bool isFirstPassed = false;
    int32_t historyRecord = 0;  // the waves of the best dark rush before this one

    // Writes all that it brought. Whoever ends a battle has done so; again, it does no harm.
    void SaveData() const;

  protected:
    void AddDetails(std::string& line) const override;
};

}  // namespace game
