#include "battles/play_out.h"

#include "battle/modes/battle_finish_command.h"
#include "battle/modes/battle_model.h"

namespace battles {

using namespace game;

bool RunWave(BattleModel& battle) {
    for (StepType step = battle.InitBattleStepList(); !battle.IsDecided(); step = battle.OnMoveNextStep()) {
        if (step == StepType::CircleBegin && battle.circleIndex + 1 >= battle.GetMaxCircle()) return false;
        battle.RunStep(step);
    }
    return !battle.UserFormations().empty();
}

std::shared_ptr<const BattleFinishCommand> PlayOut(BattleModel& battle) {
    std::shared_ptr<const BattleFinishCommand> result;
    battle.isAuto = true;
    battle.Commands().SetReceiver([&](const std::shared_ptr<const CommandPackage>& package) {
        for (const auto& command : package->commands)
            if (const auto* finish = dynamic_cast<const BattleFinishCommand*>(command.get()))
                result = {package, finish};
    });
    while (!battle.isFinish)
        RunWave(battle) ? battle.EnemyFormationAllDieHandle() : battle.UserFormationAllDieHandle();
    battle.Commands().SetReceiver({});
    return result;
}

}  // namespace battles
