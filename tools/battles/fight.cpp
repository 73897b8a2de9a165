#include "battles/fight.h"

#include <optional>

#include "battles/battle_mirror.h"

namespace battles {
namespace {

// Fowler, Noll and Vo's hash: the same on every machine.
constexpr uint64_t HASH_START = 14695981039346656037u;
void AddToHash(uint64_t& hash, const std::string& line) {
    for (const char letter : line + "\n") hash = (hash ^ uint8_t(letter)) * 1099511628211u;
}

// Until a side has fallen, or the last round is over.
void RunSteps(game::BattleField& battle) {
    using namespace game;
    for (StepType step = battle.InitBattleStepList(); !battle.IsDecided(); step = battle.OnMoveNextStep()) {
        if (step == StepType::CircleBegin && battle.circleIndex + 1 >= BattleField::MAX_CIRCLE) break;
        battle.RunStep(step);
    }
}

}  // namespace

Fight Play(game::BattleField& battle, const std::function<void(const std::string&)>& show,
           const std::function<bool()>& nextWave) {
    using namespace game;
    Fight fight{.checksum = HASH_START};
    std::optional<BattleMirror> mirror;
    battle.Commands().SetReceiver([&](const std::shared_ptr<const CommandPackage>& package) {
        for (const auto& command : package->commands) {
            const std::string line = command->ToText();
            AddToHash(fight.checksum, line);
            if (show) show(line);
        }
        if (show) show("");
        fight.commands += int64_t(package->commands.size());
        if (!mirror) return;
        mirror->Watch(*package);
        if (fight.fault.empty()) fight.fault = mirror->Compare();
    });

    battle.EnterField(ActorGroup::User);
    while (true) {
        battle.EnterField(ActorGroup::Enemy);
        mirror.emplace(battle);
        RunSteps(battle);
        mirror.reset();
        const bool isWon = battle.EnemyFormations().empty() && !battle.UserFormations().empty();
        if (!isWon || !nextWave || !nextWave()) break;
        ++battle.circleIndex;  // a wave begins a round of its own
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
