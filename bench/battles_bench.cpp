// A whole battle of four against four, each with two skills, for as many rounds as there can be. The baseline
// is a bare loop that rolls as many dice, reads as many attributes and makes as many commands.
#include <benchmark/benchmark.h>

#include "battle/engine/attribte_table_type.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/team/actor_factory.h"
#include "battles/hero_teams.h"
#include "battles/tables.h"

namespace {

using namespace game;

// All have so much health that nobody falls.
const battles::HeroTeams::Setting FIGHTERS{.level = 100, .stars = 8, .health = 1000};

// The base class still makes each number, so the fights see the same sequence as with a plain
// RandomDice(7). The count tells ABareLoopOfAsMuch how many rolls to repeat.
class CountingDice : public engine::RandomDice {
  public:
    CountingDice() : RandomDice(7) {}
    // The comma counts first and then returns what the base rolled.
    int32_t Int(int32_t from, int32_t to) override { return ++rolls, RandomDice::Int(from, to); }
    float Real(float from, float to) override { return ++rolls, RandomDice::Real(from, to); }

    int64_t rolls = 0;
};

std::shared_ptr<const BattleTables> ReadTables() {
    battles::UseTables(TABLES_FOLDER);
    return ActorFactory::ReadBattleTables();
}

// Only the round index ends the loop, not a victory, which is why FIGHTERS need their great
// health. The index is looked at before RunStep, so the step that brings it to MAX_CIRCLE - 1
// isn't run: with a MAX_CIRCLE of 10, the loop would stop as soon as the index is 9.
void FightAllRounds(BattleField& battle) {
    for (StepType step = battle.InitBattleStepList(); battle.circleIndex < BattleField::MAX_CIRCLE - 1;
         step = battle.OnMoveNextStep())
        battle.RunStep(step);
}

// A fought battle can't be fought again from its start, so each iteration makes new teams outside
// the measured time. The dice live on through all iterations, so each battle goes on in the
// sequence where the last one stopped.
void ABattleOfAllRounds(benchmark::State& state) {
    const auto tables = ReadTables();
    CountingDice dice;
    for (auto _ : state) {
        state.PauseTiming();
        auto teams = std::make_unique<battles::HeroTeams>(tables, dice, FIGHTERS);
        state.ResumeTiming();
        FightAllRounds(teams->Battle());
        state.PauseTiming();
        // Destroyed by hand while the clock stands, else the end of the loop's body would do it in
        // measured time.
        teams.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(ABattleOfAllRounds)->Unit(benchmark::kMicrosecond);

// Fights one real battle unmeasured to count its work, then measures loops of the same counts.
void ABareLoopOfAsMuch(benchmark::State& state) {
    const auto tables = ReadTables();
    CountingDice dice;
    battles::HeroTeams teams(tables, dice, FIGHTERS);
    // Rolls made while the teams were set up don't belong to the fight.
    dice.rolls = 0;
    int64_t commands = 0;
    int64_t reads = 0;
    // Must be set before the fight, or its packages go by uncounted. A package of one Attack, one
    // ActiveSkillDamage and one other command adds 3 commands and 20 + 5 = 25 reads.
    teams.Battle().Commands().SetReceiver([&](const std::shared_ptr<const CommandPackage>& package) {
        constexpr int READS_OF_A_BLOW = 20;  // chances, attack, defence and the elements
        constexpr int READS_OF_A_SKILL = 5;
        commands += int64_t(package->commands.size());
        for (const auto& command : package->commands) {
            const CommandID id = command->GetCommandID();
            if (id == CommandID::Attack) reads += READS_OF_A_BLOW;
            if (id == CommandID::ActiveSkillDamage) reads += READS_OF_A_SKILL;
        }
    });
    FightAllRounds(teams.Battle());

    // A copy, because the loop below rolls the same dice: a bound of dice.rolls would grow with
    // each pass and never be reached.
    const int64_t rolls = dice.rolls;
    const BaseActorModel& actor = **teams.Battle().UserFormations().begin();
    for (auto _ : state) {
        CommandFactory factory(nullptr);
        for (int64_t i = 0; i < rolls; ++i) benchmark::DoNotOptimize(dice.Real(0, 10000));
        for (int64_t i = 0; i < reads; ++i)
            benchmark::DoNotOptimize(
                actor.GetAtrribteTableValue(AttribteTableType::PhysicAttackValue, false));
        for (int64_t i = 0; i < commands; ++i)
            factory.Pack<HealthCommand>(CommandID::ReceiveDamage, actor, 1);
    }
    state.counters["dice"] = double(rolls);
    state.counters["reads"] = double(reads);
    state.counters["commands"] = double(commands);
}
BENCHMARK(ABareLoopOfAsMuch)->Unit(benchmark::kMicrosecond);

// The teams live inside the loop's body, so their destruction is measured along with their making.
void BothSidesEnter(benchmark::State& state) {
    const auto tables = ReadTables();
    CountingDice dice;
    for (auto _ : state) {
        battles::HeroTeams teams(tables, dice, FIGHTERS);
        benchmark::DoNotOptimize(&teams);
    }
}
BENCHMARK(BothSidesEnter)->Unit(benchmark::kMicrosecond);

}  // namespace
