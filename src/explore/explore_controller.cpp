#include "explore/explore_controller.h"

#include <algorithm>

#include "app/badge_rule.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "app/timer_manager.h"
#include "app/weighted_draw.h"
#include "battle/modes/stage_rewards.h"
#include "engine/base/log.h"
#include "explore/action_points.h"
#include "explore/explore_task_model.h"
#include "gear/gear_controller.h"
#include "levelmap/stage_progress.h"
#include "net/api_manager.h"
#include "pets/pet_controller.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/game_actions.h"
#include "player/reward.h"
#include "player/stored_rows.h"
#include "player/timed_checks.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "proto/explore_config.pb.h"
#include "proto/messages.pb.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using Torvane::Game::PBExploreAreaConfig;
using Torvane::Game::PBExploreConfig;

constexpr double LOOK_EVERY = 3000;  // milliseconds

}  // namespace

void ExploreController::Init() {
    MessageCenter::AddListener(MessageType::Explore_Quest_Update,
                               MessageEvent::To<&ExploreController::OnExploreQuestUpdate>(this));
    const auto tasks = model().ExploreTaskModels;
    for (const Task& task : tasks) {
        if (task->config()) continue;
        engine::LogWarning(
            fmt::format("the journey {} is unknown; another takes its place", task->exploreId));
        RemoveTask(task);
    }
    for (int32_t area = 1; area <= GetNewestAreaId(); ++area)
        if (!FindExploreTaskInArea(area)) AddTask(area);
    UpdateExploreQuestBadge();
    UpdateExploreTaskBadge();
}

// ---------------------------------------------------------------------------------------------------- areas

int32_t ExploreController::GetNewestAreaId() const {
    int32_t last = 0;
    for (const PBExploreAreaConfig& area : GetAllConfigs<PBExploreAreaConfig>())
        last = std::max(last, area.exploreareaid());
    return std::clamp(model().newestExploreAreaId, 0, last);
}

const PBExploreAreaConfig* ExploreController::GetNewestArea() const {
    return GetConfig<PBExploreAreaConfig>(GetNewestAreaId());
}

const PBExploreAreaConfig* ExploreController::FindUnlockableArea() const {
    const auto* next = GetConfig<PBExploreAreaConfig>(GetNewestAreaId() + 1);
    return next && player<StageProgress>().IsStagePassed(next->needstageid()) ? next : nullptr;
}

bool ExploreController::UnlockExploreArea() {
    const auto* area = FindUnlockableArea();
    if (!area) return false;
    const SaveScope scope(player().UserId());
    model().newestExploreAreaId = area->exploreareaid();
    model().apLimit = area->costlimit();
    player<Wallet>().EarnCurrency(CurrencyType::ACTION_POINT, area->costlimit(), true);
    AddTask(area->exploreareaid());
    SaveUserModelOnly(model());
    player<ActionPoints>().CheckActionPointTimer();
    player<QuestController>().RefreshExploreQuest();
    return true;
}

std::string ExploreController::GetExploreAreaName(int32_t areaId) {
    return GetText(fmt::format("adventure.area.name.{}", areaId));
}

// ------------------------------------------------------------------------------------------------- journeys

ExploreController::Task ExploreController::GetExploreTaskModel(int32_t exploreId) const {
    const auto& tasks = model().ExploreTaskModels;
    const auto found = std::ranges::find(tasks, exploreId, [](const Task& task) { return task->exploreId; });
    return found == tasks.end() ? nullptr : *found;
}

ExploreController::Task ExploreController::FindExploreTaskInArea(int32_t areaId) const {
    const auto& tasks = model().ExploreTaskModels;
    const auto found = std::ranges::find(tasks, areaId, [](const Task& task) { return task->areaId; });
    return found == tasks.end() ? nullptr : *found;
}

int32_t ExploreController::GetExploreTaskCountInArea(int32_t areaId) const {
    return int32_t(
        std::ranges::count(model().ExploreTaskModels, areaId, [](const Task& task) { return task->areaId; }));
}

bool ExploreController::HasExploreTaskModelFinished() const {
    return std::ranges::any_of(model().ExploreTaskModels,
                               [](const Task& task) { return task->IsCompleted(); });
}

std::string ExploreController::GetExploreTaskName(int32_t exploreId) {
    return GetText(fmt::format("adventure.task.name.{}", exploreId));
}

std::string ExploreController::GetExploreTaskRankIconName(int32_t rank) {
    constexpr const char* RANKS[] = {"c", "b", "a", "s", "ss", "ex"};
    const bool isKnown = rank >= 1 && rank <= int32_t(std::size(RANKS));
    return fmt::format("bg_score_large_{}", RANKS[isKnown ? rank - 1 : 0]);
}

ExploreController::Task ExploreController::GenerateExploreTaskModel(const PBExploreAreaConfig& area) const {
    std::vector<int32_t> ids;
    std::vector<double> weights;
    for (const auto& entry : Column(area.exploreids())) {
        const auto* row = GetConfig<PBExploreConfig>(entry.value());
        if (!row) continue;
        ids.push_back(row->exploreid());
        weights.push_back(row->createorderweight());
    }
    const int drawn = DrawByWeight(std::span<const double>(weights));
    return drawn < 0 ? nullptr : std::make_shared<ExploreTaskModel>(area.exploreareaid(), ids[size_t(drawn)]);
}

void ExploreController::AddTask(int32_t areaId) {
    const auto* area = GetConfig<PBExploreAreaConfig>(areaId);
    const Task task = area ? GenerateExploreTaskModel(*area) : nullptr;
    if (!task) return engine::LogWarning(fmt::format("the area {} has no journey to offer", areaId));
    model().ExploreTaskModels.push_back(task);
    SaveRow(model(), *task);
}

void ExploreController::RemoveTask(const Task& task) {
    DeleteRow(model(), *task);
    std::erase(model().ExploreTaskModels, task);
}

bool ExploreController::IsAnyWaiting() const {
    return std::ranges::any_of(model().ExploreTaskModels, [](const Task& task) { return task->IsWaiting(); });
}

void ExploreController::RefreshExploreTask() {
    const SaveScope scope(player().UserId());
    auto tasks = model().ExploreTaskModels;
    std::ranges::reverse(tasks);
    std::erase_if(tasks, [](const Task& task) { return !task->IsWaiting(); });
    for (const Task& task : tasks) RemoveTask(task);
    for (const Task& task : tasks)
        if (!FindExploreTaskInArea(task->areaId)) AddTask(task->areaId);
    MessageCenter::SendMessage(TypableMessage(MessageType::Explore_Task_Refresh));
}

double ExploreController::GetSecondsToRefresh() const {
    const auto* record = player<TimedChecks>().GetTimerRecord(TimerTypes::EXPLORE_REFRESH);
    return record ? record->remainSeconds() : TimedChecks::EXPLORE_REFRESH_TIME;
}

void ExploreController::HandleExploreRefreshBusinessLogic() {
    const SaveScope scope(player().UserId());
    RefreshExploreTask();
    player<TimedChecks>().SaveRecord(TimerTypes::EXPLORE_REFRESH);
}

void ExploreController::RefreshExploreTaskManual(std::function<void()> onFinished) {
    const auto canPay = [this] {
        if (model().exploreRefreshCount >= EXPLORE_REFRESH_LIMIT) {
            ShowTips("adventure.tip.noRefreshCount");
            return false;
        }
        const CurrencyPriceModel price({{CurrencyType::GEM, EXPLORE_REFRESH_COST}});
        if (player<Wallet>().AffordSpendCurrency(price)) return true;
        player<Wallet>().TellWhatIsMissing(price);
        return false;
    };
    if (!canPay()) return;
    if (!IsAnyWaiting()) {
        ShowTips("adventure.tip.noneWaiting");
        return onFinished();
    }
    const auto refresh = [self = engine::Ref(this), canPay, onFinished](const Response& response) {
        if (!self || !response.isSuccess || !canPay()) return;
        if (self->IsAnyWaiting()) {
            const SaveScope scope(self->player().UserId());
            ++self->model().exploreRefreshCount;
            self->player<Wallet>().SpendCurrency(CurrencyType::GEM, EXPLORE_REFRESH_COST, true);
            self->RefreshExploreTask();
            SaveUserModelOnly(self->model());
        }
        onFinished();
    };
    player<GameActions>().Send(APIManager::Request_ExploreRefresh,
                               marchlit::protobuf::ExpeditionRefreshRequest(), refresh);
}

// Only who is still away can be called back, or a second tap would return the points twice.
void ExploreController::RecallExploreTeam(int32_t exploreId) {
    const Task task = GetExploreTaskModel(exploreId);
    if (!task || !task->IsExploring()) return;
    const SaveScope scope(player().UserId());
    task->Wait();
    if (const auto* row = task->config())
        player<Wallet>().EarnCurrency(CurrencyType::ACTION_POINT, row->explorecost(), true);
    SaveRow(model(), *task);
    MessageCenter::SendMessage(TypableMessage(MessageType::Explore_Task_Update));
}

void ExploreController::ClaimExploreRewards(int32_t exploreId, std::function<void(const Finds&)> onClaimed) {
    const auto receive = [self = engine::Ref(this), exploreId, onClaimed](const Response& response) {
        if (!self || !response.isSuccess) return;
        onClaimed(self->ReceiveExploreRewards(exploreId));
        self->EmitExploreTaskBadge(true);
    };
    player<GameActions>().Send(APIManager::Request_ExploreClaimReward,
                               marchlit::protobuf::ExpeditionClaimRewardRequest(), receive);
}

// Nothing is granted, and nothing lost, while the finds don't fit into the bag.
ExploreController::Finds ExploreController::ReceiveExploreRewards(int32_t exploreId) {
    const Task task = GetExploreTaskModel(exploreId);
    if (!task || task->rewardLevel < 1 || !task->IsCompleted() || !task->config()) return {};
    const ExploreRewards rewards = task->GetRewards();
    const auto gears = StageRewards::GetPVEBattleResult_Gears(rewards.loots);
    const auto petFragments = StageRewards::GetPVEBattleResult_PetFragment(rewards.loots);
    GearController& bag = player<GearController>();
    if (!gears.empty() && !bag.CheckGearPackageAwable(int32_t(gears.size()))) {
        ShowTips("rpg.common.buyGear.backpackFull");
        return {};
    }
    const SaveScope scope(player().UserId());
    Finds finds;
    for (const auto& [id, amount] : rewards.currencies)
        finds.push_back({RewardTypeIdentifies::CURRENCY_TYPE, id, amount});
    for (const int32_t gear : gears) {
        bag.ObtainGearModel(gear);
        finds.push_back({RewardTypeIdentifies::GEAR_TYPE, gear, 1});
    }
    if (!gears.empty()) bag.SaveAllGears();
    for (const auto& [pet, count] : petFragments)
        finds.push_back({RewardTypeIdentifies::PET_FRAGNEBT_TYPE, pet, count});
    player<PetController>().ObtainFragment(petFragments, true);
    player<Wallet>().EarnCurrency(CurrencyPriceModel(rewards.currencies), true);
    RemoveTask(task);
    AddTask(task->areaId);
    return finds;
}

// --------------------------------------------------------------------------------------------------- badges

void ExploreController::UpdateExploreTaskBadge() { m_taskBadge = HasExploreTaskModelFinished(); }

void ExploreController::UpdateExploreQuestBadge() {
    m_questBadge = player<QuestController>().GetSubmitableQuestCount(QuestKind::EXPLORE_QUEST) > 0;
}

void ExploreController::EmitExploreTaskBadge(bool update) {
    if (update) UpdateExploreTaskBadge();
    BadgeRule::Refresh(BadgeType::Event_Adventure);
    BadgeRule::RefreshHome(BadgeID::HomeButton_Event_NEW);
}

void ExploreController::EmitExploreQuestBadge(bool update) {
    if (update) UpdateExploreQuestBadge();
    BadgeRule::Refresh(BadgeType::Explore_Quest);
    EmitExploreTaskBadge(false);
}

void ExploreController::OnExploreQuestUpdate(Message&) { EmitExploreQuestBadge(true); }

void ExploreController::CheckExploreTaskTimer() {
    for (const Task& task : model().ExploreTaskModels)
        if (task->IsExploring()) AddExploreTaskTimer(task->exploreId);
}

void ExploreController::AddExploreTaskTimer(int32_t exploreId) {
    TimerManager::AddListener(
        TimerManager::OnTimerEventHandler::To<&ExploreController::OnTimerEventHandler>(this), exploreId,
        LOOK_EVERY);
}

void ExploreController::OnTimerEventHandler(int exploreId) {
    const Task task = GetExploreTaskModel(exploreId);
    if (task && !task->IsCompleted()) return;
    TimerManager::RemoveListener(
        TimerManager::OnTimerEventHandler::To<&ExploreController::OnTimerEventHandler>(this), exploreId);
    if (!task || m_taskBadge) return;
    m_taskBadge = true;
    EmitExploreTaskBadge(false);
}

}  // namespace game
