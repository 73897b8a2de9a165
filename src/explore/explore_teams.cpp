/*
 * Measures heroes against what a journey asks, picks a team and sends it off. The conditions on a
 * page, the reward level and the search for a team all use GetExploreRequirementValue, so they
 * agree on who fits. Who is busy is read from the hero lists of the journeys. SendTeam relies on
 * no earlier choice: it looks again at the journey, the heroes, their level and the price, and
 * changes something only when all of these have passed.
 */
#include "explore/explore_teams.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/date_time_util.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "battle/team/formation_edit_view_model.h"
#include "explore/explore_controller.h"
#include "explore/explore_match.h"
#include "explore/explore_task_model.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "proto/explore_config.pb.h"
#include "storage/column.h"
#include "storage/save_scope.h"

namespace game {
namespace {

constexpr int32_t SECONDS_A_MINUTE = 60;

template <class Values>
ExploreRequirement MakeRequirement(int32_t type, const Values& values) {
    // The first value is the amount to reach, the second the threshold for a single hero, which
    // matters only where heroes are counted.
    const Column column(values);
    return {type, column.Get(0), column.Get(1)};
}

}  // namespace

// ---------------------------------------------------------------------------------------------- requirements

ExploreRequirement ExploreRequirement::Base(const ExploreTaskModel& task) {
    const auto* row = task.config();
    return row ? MakeRequirement(row->baserequiretype(), row->baserequirevalue()) : ExploreRequirement();
}

ExploreRequirement ExploreRequirement::Advanced1(const ExploreTaskModel& task) {
    const auto* row = task.config();
    return row ? MakeRequirement(row->advancerequiretype1(), row->advancerequirevalue1())
               : ExploreRequirement();
}

ExploreRequirement ExploreRequirement::Advanced2(const ExploreTaskModel& task) {
    const auto* row = task.config();
    return row ? MakeRequirement(row->advancerequiretype2(), row->advancerequirevalue2())
               : ExploreRequirement();
}

// A sum and a count of the same kind look at the same value of a hero; what is done with it is
// decided by the overload for a whole team. An unknown type gives 0.
CustomDouble ExploreTeams::GetExploreRequirementValue(const HeroModel& hero, int32_t type) {
    switch (type) {
        case ExploreRequireType::POWER_SUM:
        case ExploreRequireType::POWER:
            return hero.Power();
        case ExploreRequireType::LEVEL_SUM:
        case ExploreRequireType::LEVEL:
            return hero.level;
        case ExploreRequireType::STAR_SUM:
        case ExploreRequireType::STAR:
            return hero.stars();
        default:
            return 0;
    }
}

CustomDouble ExploreTeams::GetExploreRequirementValue(const Heroes& heroes,
                                                      const ExploreRequirement& wanted) {
    CustomDouble value;
    for (const HeroModel* hero : heroes) {
        const CustomDouble own = GetExploreRequirementValue(*hero, wanted.type);
        // Heroes of level 18, 20 and 25 give 63 for LEVEL_SUM, but 2 for LEVEL with a threshold of
        // 20, where each able hero counts as 1.
        value += wanted.CountsHeroes() ? CustomDouble(own >= wanted.threshold ? 1 : 0) : own;
    }
    return value;
}

std::string ExploreTeams::GetExploreTaskRequirementDesc(const ExploreRequirement& wanted) {
    const std::string key = fmt::format("adventure.task.require.{}", wanted.type);
    // Power goes into the text as a CustomDouble, the thresholds for level and star as plain
    // numbers. The sums have no threshold to show.
    if (wanted.type == ExploreRequireType::POWER) return GetText(key, CustomDouble(wanted.threshold));
    return wanted.CountsHeroes() ? GetText(key, wanted.threshold) : GetText(key);
}

ExploreConditionCellViewModel ExploreTeams::GenerateExploreConditionCellViewModel(
    const Heroes& heroes, const ExploreRequirement& wanted) {
    const CustomDouble measure = GetExploreRequirementValue(heroes, wanted), amount = wanted.amount;
    // Only a sum of power is written by ToString(); the other measures are shown without decimals,
    // as in 2/3.
    const bool isPower = wanted.type == ExploreRequireType::POWER_SUM;
    return {.desc = GetExploreTaskRequirementDesc(wanted),
            .value = isPower ? fmt::format("{}/{}", measure.ToString(), amount.ToString())
                             : fmt::format("{:.0f}/{}", double(measure), wanted.amount),
            .check = measure >= amount};
}

// Without a config row the base would ask for nothing and even an empty team would reach 1, so
// SendTeam makes sure of the row first.
int32_t ExploreTeams::GetRewardLevel(const Heroes& heroes, const ExploreTaskModel& task) {
    const auto isMet = [&](const ExploreRequirement& wanted) {
        return GetExploreRequirementValue(heroes, wanted) >= wanted.amount;
    };
    if (!isMet(ExploreRequirement::Base(task))) return 0;
    const ExploreRequirement first = ExploreRequirement::Advanced1(task),
                             second = ExploreRequirement::Advanced2(task);
    // Where the first extra requirement is missing, the second isn't looked at either.
    if (first.type <= 0) return 1;
    // The level is a count: the base with either of the two extras gives 2, with both 3. It
    // doesn't tell which one was met.
    return 1 + isMet(first) + (second.type > 0 && isMet(second));
}

std::vector<ExploreConditionCellViewModel> ExploreTeams::ListConditions(const Heroes& heroes,
                                                                        const ExploreTaskModel& task) {
    std::vector<ExploreConditionCellViewModel> conditions{
        GenerateExploreConditionCellViewModel(heroes, ExploreRequirement::Base(task))};
    for (const auto& wanted : {ExploreRequirement::Advanced1(task), ExploreRequirement::Advanced2(task)})
        if (wanted.type > 0) conditions.push_back(GenerateExploreConditionCellViewModel(heroes, wanted));
    return conditions;
}

// -------------------------------------------------------------------------------------------------- choosing

ExploreTeams::Heroes ExploreTeams::FindHeroes(const Uuids& uuids) const {
    // Ids that belong to no hero are dropped, so the result can be shorter than the list that was
    // asked for.
    Heroes heroes;
    for (const std::string& id : uuids)
        if (const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(id)) heroes.push_back(hero);
    return heroes;
}

FormationEditViewModel ExploreTeams::GetExploreHeroFormationEditViewModel(const Uuids& heroes) const {
    using Status = FormationEditViewModel::SlotStatus;
    Formation<std::string> team(TEAM_SIZE);
    Formation<Status> status(TEAM_SIZE);
    // Two heroes fill slots 0 and 1, which can be cleared; slots 2 and 3 stay open for others.
    // Heroes beyond the team size aren't shown.
    for (int slot = 0; slot < TEAM_SIZE; ++slot) {
        if (slot < int(heroes.size())) team[slot] = heroes[size_t(slot)];
        status[slot] = team[slot].empty() ? Status::Addable : Status::Removable;
    }
    return {std::move(team), std::move(status), BattleType::PVE};
}

// The state of a journey needs no check here, because Wait() empties its list when the heroes are
// free again.
std::vector<int32_t> ExploreTeams::GetUsedHeroConfigIdList() const {
    std::vector<int32_t> busy;
    for (const auto& task : model().ExploreTaskModels)
        busy.insert(busy.end(), task->heroList.begin(), task->heroList.end());
    return busy;
}

ExploreTeams::Heroes ExploreTeams::GetIdleHeroes() const {
    const std::vector<int32_t> busy = GetUsedHeroConfigIdList();
    Heroes idle;
    for (const auto& hero : model().OwnedHeros)
        if (std::ranges::find(busy, hero->configId) == busy.end()) idle.push_back(hero.get());
    return idle;
}

// Tries the hardest goal first and falls back step by step: the second extra requirement, then the
// first, then the base alone. Each step runs only while no team has been found.
ExploreTeams::Uuids ExploreTeams::AutoSelectExploreTeam(const ExploreTaskModel& task) const {
    const Heroes idle = GetIdleHeroes();
    const ExploreRequirement base = ExploreRequirement::Base(task),
                             first = ExploreRequirement::Advanced1(task),
                             second = ExploreRequirement::Advanced2(task);
    Heroes team;
    const Heroes forSecond = FindHeroMatchExploreAdvanceRequire(idle, second);
    // The core has just as many able heroes as the second requirement wants, so any core meets it
    // by itself. The heroes who join only have to bring the base and, if possible, the first one.
    if (second.amount > 0 && int(forSecond.size()) >= second.amount)
        team = FindExploreMatchHeroFormation(forSecond, second.amount, base, first, idle);
    const Heroes forFirst = FindHeroMatchExploreAdvanceRequire(idle, first);
    // Here the core settles the first requirement, and no other extra is passed on: the first team
    // that also reaches the base is taken.
    if (team.empty() && first.amount > 0 && int(forFirst.size()) >= first.amount)
        team = FindExploreMatchHeroFormation(forFirst, first.amount, base, {}, idle);
    // For the base alone no others join: it tries single heroes from the weakest on, then pairs of
    // neighbours, up to a full team. When even four fail, the result stays empty.
    for (int count = 1; team.empty() && count <= TEAM_SIZE; ++count)
        team = FindExploreMatchHeroFormation(idle, count, base);
    Uuids ids;
    for (const HeroModel* hero : team) ids.push_back(hero->id);
    return ids;
}

// --------------------------------------------------------------------------------------------------- sending

bool ExploreTeams::SendTeam(int32_t exploreId, const Uuids& uuids) {
    ExploreController& journeys = player<ExploreController>();
    const auto task = journeys.GetExploreTaskModel(exploreId);
    if (!task || !task->IsWaiting() || !task->config()) return false;
    // Taken before anything changes, since the page may have chosen heroes who have left with
    // another team since.
    const Heroes idle = GetIdleHeroes();
    Heroes team;
    for (const std::string& id : uuids) {
        const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(id);
        // An id without a hero gives a pointer that isn't among the idle ones, so it drops out
        // here and is never followed. An id that comes twice is taken once.
        const bool isFree = std::ranges::find(idle, hero) != idle.end();
        if (isFree && std::ranges::find(team, hero) == team.end()) team.push_back(hero);
    }
    // Measured on those who remain, so a team that lost a busy hero may no longer do. A team that
    // is too large gets 0 and the same toast.
    const int32_t rewardLevel = team.size() <= TEAM_SIZE ? GetRewardLevel(team, *task) : 0;
    if (rewardLevel < 1) {
        ShowTips("adventure.tip.requirementNotMatch");
        return false;
    }
    const int32_t cost = task->config()->explorecost();
    // Asked before the first change, so that a refusal leaves the journey and the heroes as they
    // were.
    if (!player<Wallet>().AffordSpendCurrency(CurrencyType::ACTION_POINT, cost)) {
        ShowTips("adventure.tip.apNotEnough");
        return false;
    }

    {
        // Payment and journey are changed and saved within one scope. The braces close it before
        // anybody hears of the change.
        const SaveScope scope(player().UserId());
        player<Wallet>().SpendCurrency(CurrencyType::ACTION_POINT, cost, true);
        // Appending is enough, because a waiting journey has an empty list. From here on these
        // heroes count as busy.
        for (const HeroModel* hero : team) task->heroList.push_back(hero->configId);
        task->rewardLevel = rewardLevel;
        // The table gives minutes, completeTime is in seconds: a journey of 90 minutes ends 5400
        // seconds from now. IsCompleted() compares it with the same clock.
        task->completeTime = DateTimeUtil::ToUnixTimestamp(AppClock::UtcNow()) +
                             task->config()->exploretime() * SECONDS_A_MINUTE;
        // Must follow the three changes above, or the row would be written without them.
        SaveRow(model(), *task);
    }
    MessageCenter::SendMessage(TypableMessage(MessageType::Explore_Task_Update));
    // The timer is set last, when the journey already has its completeTime.
    journeys.AddExploreTaskTimer(exploreId);
    return true;
}

}  // namespace game
