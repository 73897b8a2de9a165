#pragma once
#include <memory>

namespace game {
class BattleModel;
struct BattleFinishCommand;
}  // namespace game

namespace battles {

// Fights until one side of the present wave has fallen, or time is up, which counts as lost.
bool RunWave(game::BattleModel& battle);

// Plays the battle that has just been entered to its end, and settles it as the pages do. Nothing comes back
// while its result still has to be accepted by the server.
std::shared_ptr<const game::BattleFinishCommand> PlayOut(game::BattleModel& battle);

}  // namespace battles
