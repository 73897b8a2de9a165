/*
 * Draws the rewards of stages and dark rushes and judges star quests. The configuration holds
 * parallel columns, and the key of an entry finds its chance and limits in the others. Stage loot
 * takes two steps: GetPVEBattleResult_LootPackage draws the ids, then the functions for gears and
 * pet fragments each pick from the rows of their own type, so both can be given the same ids. The
 * star list reads the battle's counters and the player's team.
 */
#include "battle/modes/stage_rewards.h"

#include <algorithm>

#include "battle/modes/battle_model.h"
#include "engine/base/device.h"
#include "engine/base/dice.h"
#include "heroes/hero_model.h"
#include "player/user_model.h"
#include "proto/darkrush_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

engine::Dice& Dice() { return engine::Device::Current().GetDice(); }

// Chances are in ten-thousandths.
bool Succeeds(double chance) { return chance >= double(Dice().Real(1, 10000)); }

// 0 means that there was nothing to pick, and callers drop it. The draw has to leave out its upper
// bound: for three entries the index is 0, 1 or 2.
template <class Entries>
int32_t PickOne(const Entries& entries) {
    const Column list(entries);
    return list.IsEmpty() ? 0 : list.At(Dice().Int(0, list.Count())).value();
}

// The classes of the heroes in the first stage team.
std::vector<int32_t> ClassesOfTeam(const UserModel& user) {
    // Without a team the list is empty, so a quest that forbids classes is met and one that asks
    // for some isn't.
    std::vector<int32_t> classes;
    if (!user.heroFormation) return classes;
    for (const auto& hero : user.OwnedHeros)
        if (user.heroFormation->Contains(hero->id)) classes.push_back(hero->classId);
    return classes;
}

// What StageStarQuestType asks for.
enum StarQuest : int32_t {
    // Compared with the number in the configuration, so the order is fixed: PASS is 1 and
    // SURVIVORS comes out as 6.
    PASS = 1,
    AT_MOST_ROUNDS,
    AT_LEAST_ROUNDS,
    WITH_CLASSES,
    WITHOUT_CLASSES,
    SURVIVORS
};

bool IsMet(const PBStageStarQuestConfig& quest, BattleModel& battle, const UserModel& user) {
    if (quest.starquestparametera() != battle.StageID()) return false;
    const int32_t number = quest.starquestparameterb();
    const auto classes = ClassesOfTeam(user);
    const auto isInTeam = [&](const auto& entry) { return std::ranges::count(classes, entry.value()) > 0; };
    switch (quest.stagestarquesttype()) {
        case PASS:
            return true;
        case AT_MOST_ROUNDS:
            // With a number of 3, a circleIndex of 2 meets the quest and 3 doesn't;
            // AT_LEAST_ROUNDS turns this round and takes 2 and above.
            return battle.circleIndex <= number - 1;
        case AT_LEAST_ROUNDS:
            return battle.circleIndex >= number - 1;
        case WITH_CLASSES:
            // One hero is enough for a class that is listed twice, and an empty list is met by any
            // team.
            return std::ranges::all_of(quest.starquestparameterc(), isInTeam);
        case WITHOUT_CLASSES:
            return std::ranges::none_of(quest.starquestparameterc(), isInTeam);
        case SURVIVORS:
            return battle.GetSurviveCount() >= number;
        default:
            return false;
    }
}

}  // namespace

StageRewards::Amounts StageRewards::GetPVEBattleResult_Currency(const StageConfig& stage) {
    Amounts won;
    const Column chances(stage.currencyprobabilityvalues());
    const Column least(stage.currencyvaluemins());
    const Column most(stage.currencyvaluemaxs());
    for (const auto& entry : Column(stage.currencyids())) {
        const int32_t place = entry.key();
        // A chance of 2500 wins when the draw is 2500 or less. A currency that fails gets no
        // entry, not an entry of 0.
        if (Succeeds(chances.Get(place)))
            won[entry.value()] = double(Dice().Real(float(least.Get(place)), float(most.Get(place))));
    }
    return won;
}

StageRewards::Ids StageRewards::GetPVEBattleResult_LootPackage(const StageConfig& stage) {
    Ids loot;
    const Column chances(stage.lootprobabilityvalues());
    for (const auto& entry : Column(stage.lootids()))
        if (Succeeds(chances.Get(entry.key()))) loot.push_back(entry.value());
    return loot;
}

StageRewards::Ids StageRewards::GetPVEBattleResult_Gears(const Ids& loot) {
    constexpr int32_t GEAR = 1;
    Ids gears;
    for (const int32_t id : loot) {
        const auto* row = GetConfig<PBLootConfig>(id);
        if (!row || row->loottype() != GEAR) continue;
        if (const int32_t gear = PickOne(row->gearids())) gears.push_back(gear);
    }
    return gears;
}

StageRewards::Amounts StageRewards::GetPVEBattleResult_PetFragment(const Ids& loot) {
    constexpr int32_t PET_FRAGMENTS = 2;
    Amounts fragments;
    for (const int32_t id : loot) {
        const auto* row = GetConfig<PBLootConfig>(id);
        if (!row || row->loottype() != PET_FRAGMENTS) continue;
        const int32_t pet = PickOne(row->petids());
        const Column numbers(row->petnum());
        // The pet keeps its entry, with 0 fragments, when the row has fewer than two numbers.
        if (pet) fragments[pet] = numbers.Count() < 2 ? 0 : Dice().Int(numbers.Get(0), numbers.Get(1));
    }
    return fragments;
}

StageRewards::Amounts StageRewards::GetDarkRushCurrency(const PBBlackStageConfig& stage, int32_t waves) {
    constexpr int32_t MOST_DRAWS = 10000;  // nobody gets that far, but a damaged record may say so
    Amounts won;
    const Column base(stage.lootcurrencybasenum());
    const Column wavesForEach(stage.lootparameter());
    const Column chances(stage.lootcurrencyprobability());
    const Column least(stage.lootcurrencynummin());
    const Column most(stage.lootcurrencynummax());
    for (const auto& entry : Column(stage.lootcurrencyid())) {
        const int32_t place = entry.key();
        CustomDouble& amount = won[entry.value()];
        // The base is given without a draw, even for 0 waves.
        amount = base.Get(place);
        const int32_t wavesForOne = wavesForEach.Get(place);
        // Whole steps count: 17 waves at 5 for each draw give 3 draws. A step of 0 or less gives
        // none, which also keeps the division from failing.
        const int32_t draws = wavesForOne > 0 ? std::min(waves / wavesForOne, MOST_DRAWS) : 0;
        for (int32_t draw = 0; draw < draws; ++draw)
            if (chances.Get(place) >= double(Dice().Real(0, 10000)))
                amount += double(Dice().Real(float(least.Get(place)), float(most.Get(place))));
    }
    return won;
}

std::array<int32_t, 3> StageRewards::GetPVEBattleStarIDList(BattleModel& battle, const UserModel& user,
                                                            bool victory) {
    std::array<int32_t, 3> earned{};
    if (!victory) return earned;
    for (const auto& entry : Column(battle.stageConfig->stagestarquestids())) {
        const auto* quest = GetConfig<PBStageStarQuestConfig>(entry.value());
        // earned has three places, so a key outside 0 to 2 is passed over before it is used as an
        // index.
        const bool hasPlace = entry.key() >= 0 && entry.key() < int32_t(earned.size());
        if (quest && hasPlace && IsMet(*quest, battle, user))
            earned[size_t(entry.key())] = quest->stagestarquestid();
    }
    return earned;
}

}  // namespace game
