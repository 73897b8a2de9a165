#include "battles/fight.h"

#include "battles/battle_mirror.h"

namespace battles {
namespace {

// Fowler, Noll and Vo's hash: the same on every machine.
constexpr uint64_t HASH_START = 14695981039346656037u;
void AddToHash(uint64_t& hash, const std::string& line) {
    for (const char letter : line + "\n") hash = (hash ^ uint8_t(letter)) * 1099511628211u;
}

}  // namespace

Fight Play(game::BattleField& battle, const std::function<void(const std::string&)>& show) {
    using namespace game;
    Fight fight{.checksum = HASH_START};
    battle.EnterField(ActorGroup::User);
    battle.EnterField(ActorGroup::Enemy);
    BattleMirror mirror(battle);
    battle.Commands().SetReceiver([&](const std::shared_ptr<const CommandPackage>& package) {
        for (const auto& command : package->commands) {
            const std::string line = command->ToText();
            AddToHash(fight.checksum, line);
            if (show) show(line);
        }
        if (show) show("");
        fight.commands += int64_t(package->commands.size());
        mirror.Watch(*package);
        if (fight.fault.empty()) fight.fault = mirror.Compare();
    });

    for (StepType step = battle.InitBattleStepList(); !battle.IsDecided(); step = battle.OnMoveNextStep()) {
        if (step == StepType::CircleBegin && battle.circleIndex + 1 >= BattleField::MAX_CIRCLE) break;
        battle.RunStep(step);
    }
    fight.rounds = battle.circleIndex + 1;
    if (battle.UserFormations().empty())
        fight.winner = Fight::Winner::Enemy;
    else if (battle.EnemyFormations().empty())
        fight.winner = Fight::Winner::User;
    battle.Commands().SetReceiver({});
    return fight;
}

}  // namespace battles
