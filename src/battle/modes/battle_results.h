#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "battle/battle_type.h"
#include "battle/modes/battle_finish_command.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBBlackStageConfig;
class PBStageConfig;
}  // namespace Torvane::Game

namespace game {

// Settles a battle in what the player owns, and tells what it brought. Whoever asks for it holds a SaveScope,
// so that all of it is kept or nothing.
class BattleResults : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // For a stage or a sweep, its stage. The stars of a stage look at the battle on the screen.
    std::unique_ptr<BattleFinishCommand> BattleResultAccounts(int32_t stageID, bool victory, BattleType type);
    // A dark rush that has come to its end, or a raid, which counts as many waves as the record. Pays the
    // try, too; the event itself keeps the record and counts the tries.
    std::unique_ptr<BattleFinishCommand> BattleFinishCommand_DarkRush(
        const Torvane::Game::PBBlackStageConfig& stage, int32_t historyRecord, int32_t triesToday,
        int32_t waves);
    // Puts a piece into the bag, or sells it when that is full: the record then says for what, and the caller
    // earns it.
    void KeepOrSellGear(BattleFinishCommand& record, int32_t gearID);

  private:
    using Ids = BattleFinishCommand::Ids;
    using Amounts = BattleFinishCommand::Amounts;
    using StageConfig = Torvane::Game::PBStageConfig;
    struct Loot {
        Amounts currencies;
        Ids gears;
    };

    void BattleFinishCommand_PVE(BattleFinishCommand& record, bool victory);
    void BattleFinishCommand_PVP(BattleFinishCommand& record, bool victory);
    void BattleFinishCommand_Swap(BattleFinishCommand& record);

    static Loot DrawLoot(BattleFinishCommand& record, const StageConfig& stage);
    static void AddStageFirstAwardToCommand(BattleFinishCommand& record, Loot& loot,
                                            const StageConfig& stage);
    void Grant(BattleFinishCommand& record, const Loot& loot);
    void PayDarkRush(int32_t triesToday);
};

}  // namespace game
