// Fights battles without a screen, with the tables as they are in content/:
//   battles [--count N] [--seed N] [--threads N] [--level N] [--stars N] [--heroes 13,11]
//           [--monsters 1,2,3] [--monster-level N] [--stage N] [--classes] [--show] [--senseless]
//           [--watch] [--road DAYS] [--steps N] [--uneven] [--pause DAY]
// The last line says how many battles, rounds and commands there were, a checksum of everything that
// happened, and how many battles were fought in a second. The same seed always gives the same checksum.
//
//   --heroes     who fights on the first side, instead of four chosen by chance
//   --monsters   lets them fight these monsters instead of other heroes
//   --stage      lets them fight the waves of this stage
//   --classes    tells how often teams with a hero of each class type win
//   --show       prints what happens
//   --senseless  fights with made-up tables that make no sense, to find what the rules can't bear
//   --watch      watches them by the clock, as the game shows them: each thing once, in order and in time
//   --road       lets a new player walk and play so many days, and tells how well each stage fits his team;
//                8000 steps a day, or what --steps says; with --uneven not each day the same, and from the
//                day of --pause on for five days none at all
#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "battle/team/actor_factory.h"
#include "battles/fight.h"
#include "battles/hero_teams.h"
#include "battles/road_report.h"
#include "battles/senseless_battle.h"
#include "battles/tables.h"
#include "battles/watched_fight.h"
#include "engine/base/text_values.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace battles {
namespace {

struct Options {
    uint64_t seed = 1;
    int64_t count = 1000;
    HeroTeams::Setting teams;
    int32_t stage = 0;
    int32_t threads = 1;
    bool classes = false;
    bool show = false;
    bool senseless = false;
    bool watch = false;
    int32_t roadDays = 0;
    Walker walker;
};

// What all battles come to. Several threads may add theirs at the same time.
struct Totals {
    std::mutex lock;
    int64_t battles = 0;
    int64_t rounds = 0;
    int64_t commands = 0;
    int64_t won = 0;  // by the first side
    int64_t undecided = 0;
    double worstDelay = 0;  // of what was watched
    uint64_t checksum = 0;
    std::string fault;                                            // the first one, with its seed
    std::map<int32_t, std::pair<int64_t, int64_t>> winsAndTeams;  // by class type

    void Add(uint64_t seed, const Fight& fight) {
        const std::lock_guard guard(lock);
        ++battles;
        rounds += fight.rounds;
        commands += fight.commands;
        won += fight.winner == Fight::Winner::User;
        undecided += fight.winner == Fight::Winner::Nobody;
        checksum += fight.checksum * (2 * seed + 1);  // whichever thread is first
        if (fault.empty() && !fight.fault.empty()) fault = fmt::format("seed {}: {}", seed, fight.fault);
    }
    void AddWatched(uint64_t seed, const WatchedFight& fight) {
        const std::lock_guard guard(lock);
        ++battles;
        worstDelay = std::max(worstDelay, fight.worstDelay);
        if (fault.empty() && !fight.fault.empty()) fault = fmt::format("seed {}: {}", seed, fight.fault);
    }
    void AddTeam(const std::vector<int32_t>& classTypes, bool hasWon) {
        const std::lock_guard guard(lock);
        for (const int32_t type : classTypes) {
            winsAndTeams[type].first += hasWon;
            ++winsAndTeams[type].second;
        }
    }
};

std::vector<int32_t> ReadIds(std::string_view list) {
    std::vector<int32_t> ids;
    for (const std::string_view id : engine::Split(list, ','))
        ids.push_back(engine::ReadNumber<int32_t>(id).value_or(0));
    return ids;
}

Options Read(int argc, char** argv) {
    Options options;
    const std::map<std::string, int32_t*> numbers{{"--level", &options.teams.level},
                                                  {"--stars", &options.teams.stars},
                                                  {"--monster-level", &options.teams.monsterLevel},
                                                  {"--stage", &options.stage},
                                                  {"--road", &options.roadDays},
                                                  {"--steps", &options.walker.steps},
                                                  {"--pause", &options.walker.pauseFrom},
                                                  {"--threads", &options.threads}};
    const std::map<std::string, bool*> switches{{"--uneven", &options.walker.isUneven},
                                                {"--classes", &options.classes},
                                                {"--show", &options.show},
                                                {"--senseless", &options.senseless},
                                                {"--watch", &options.watch}};
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        const auto value = [&] { return i + 1 < argc ? argv[++i] : ""; };
        if (const auto number = numbers.find(name); number != numbers.end())
            *number->second = std::atoi(value());
        else if (const auto on = switches.find(name); on != switches.end())
            *on->second = true;
        else if (name == "--seed")
            options.seed = uint64_t(std::atoll(value()));
        else if (name == "--count")
            options.count = std::atoll(value());
        else if (name == "--heroes")
            options.teams.heroes = ReadIds(value());
        else if (name == "--monsters")
            options.teams.monsters = ReadIds(value());
        else
            std::fprintf(stderr, "battles: %s means nothing here\n", argv[i]);
    }
    return options;
}

// The waves of a stage that the first team meets.
std::vector<int32_t> ReadPackages(int32_t stageID) {
    const auto* stage = game::GetConfig<Torvane::Game::PBStageConfig>(stageID);
    std::vector<int32_t> packages;
    if (!stage) std::fprintf(stderr, "battles: there is no stage %d\n", stageID);
    if (stage)
        for (const auto& entry : game::Column(stage->monsterpackageids())) packages.push_back(entry.value());
    return packages;
}

void FightOne(const Options& options, const std::shared_ptr<const game::BattleTables>& tables, uint64_t seed,
              Totals& totals) {
    std::function<void(const std::string&)> show;
    if (options.show) show = [](const std::string& line) { std::puts(line.c_str()); };
    if (options.senseless) {
        SenselessBattle battle(seed);
        return totals.Add(seed, Play(battle.Battle(), show));
    }
    engine::RandomDice dice(seed);
    HeroTeams teams(tables, dice, options.teams);
    const auto nextWave = [&] { return teams.NextWave(); };
    if (options.watch) return totals.AddWatched(seed, Watch(teams.Battle(), nextWave));
    const Fight fight = Play(teams.Battle(), show, nextWave);
    totals.Add(seed, fight);
    totals.AddTeam(teams.ClassTypesOf(game::ActorGroup::User), fight.winner == Fight::Winner::User);
    totals.AddTeam(teams.ClassTypesOf(game::ActorGroup::Enemy), fight.winner == Fight::Winner::Enemy);
}

void FightAll(const Options& options, Totals& totals) {
    const auto tables = game::ActorFactory::ReadBattleTables();
    const auto fight = [&](int64_t i) { FightOne(options, tables, options.seed + uint64_t(i), totals); };
    if (options.count > 0) fight(0);  // alone: it reads all tables that are needed
    std::atomic<int64_t> next = 1;
    const auto work = [&] {
        for (int64_t i = next++; i < options.count; i = next++) fight(i);
    };
    std::vector<std::thread> others;
    for (int32_t i = 1; i < options.threads; ++i) others.emplace_back(work);
    work();
    for (std::thread& other : others) other.join();
}

void Report(const Options& options, const Totals& totals, double seconds) {
    if (options.classes)
        for (const auto& [type, counts] : totals.winsAndTeams)
            fmt::print("class type {}: {:.1f}% of {} won\n", type,
                       100.0 * double(counts.first) / double(counts.second), counts.second);
    if (!totals.fault.empty()) fmt::print("FAULT {}\n", totals.fault);
    if (options.watch)
        return fmt::print("{} battles watched, everything at most {:.1f} seconds after it had happened\n",
                          totals.battles, totals.worstDelay);
    fmt::print(
        "{} battles, {:.2f} rounds each, {:.1f}% won, {} undecided, {} commands, checksum {:016x}, "
        "{:.0f} battles a second\n",
        totals.battles, double(totals.rounds) / double(totals.battles),
        100.0 * double(totals.won) / double(totals.battles), totals.undecided, totals.commands,
        totals.checksum, double(totals.battles) / seconds);
}

int Run(Options options) {
    UseTables("content/tables");
    if (options.roadDays > 0) {
        ReportRoad(options.roadDays, options.walker, options.seed);
        return EXIT_SUCCESS;
    }
    if (options.stage) options.teams.packages = ReadPackages(options.stage);
    Totals totals;
    const auto start = std::chrono::steady_clock::now();
    FightAll(options, totals);
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - start;
    Report(options, totals, passed.count());
    return totals.fault.empty() ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace
}  // namespace battles

int main(int argc, char** argv) { return battles::Run(battles::Read(argc, argv)); }
