#include "explore/views/explore_task_info_cell_view.h"

#include "app/count_down.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "explore/explore_controller.h"
#include "explore/explore_task_model.h"
#include "player/currency_type.h"
#include "proto/explore_config.pb.h"
#include "ui/badges/badge_component_view.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/icons/items_layout_view.h"

namespace game {
namespace {

constexpr const char* BUTTON = "task/action/btn";
constexpr int32_t MINUTE = 60;

}  // namespace

CommonButton* ExploreTaskInfoCellView::GetButton() const { return GetNode().Find<CommonButton>(BUTTON); }

void ExploreTaskInfoCellView::OnActivate() {
    BaseView::OnActivate();
    Repeat<&ExploreTaskInfoCellView::OnTimer>(Util::COUNT_DOWN_EVERY);
    BindClick(BUTTON, [this] { OnButtonClicked(); });
}

void ExploreTaskInfoCellView::UpdateContent(const ExploreTaskInfoCellViewModel& model) {
    m_viewModel = model;
    const char* part = model.task ? "task" : "area";
    for (const char* group : {"task", "area"}) ShowPart(group, group == std::string_view(part));
    SetText(std::string(part) + "/title", model.title);
    SetText("area/desc", model.desc);
    if (!model.task) return;
    if (const auto* row = model.task->config())
        if (auto* rank = GetNode().Find<engine::Image>("task/tag/icon"))
            rank->SetSprite(
                SpriteCache::GetSprite(ExploreController::GetExploreTaskRankIconName(row->explorerank())));
    ShowRewards();
    ShowState();
}

void ExploreTaskInfoCellView::ShowRewards() {
    auto* list = GetNode().Find<ItemsLayoutView>("task/rewards/rewardList");
    if (!list) return;
    const ExploreRewards rewards = m_viewModel.task->GetRewards();
    list->UpdateLayoutContent({.itemWidth = 84,
                               .itemHeight = 84,
                               .itemFontSize = 18,
                               .itemStarSize = 16,
                               .itemBgMergeSize = 2,
                               .itemIconMergeSize = 10,
                               .currencys = rewards.currencies,
                               .loots = rewards.loots});
}

void ExploreTaskInfoCellView::ShowState() {
    const ExploreTaskModel& task = *m_viewModel.task;
    m_isCounting = task.IsExploring();
    ShowPart("task/explorePredict", task.IsWaiting());
    ShowPart("task/exploring", task.IsExploring());
    ShowPart("task/exploreComplete", task.IsCompleted());
    ShowPart("task/action/exploring", task.IsExploring());
    ShowPart(BUTTON, !task.IsExploring());
    if (const auto* row = task.config())
        SetText("task/explorePredict/time",
                Util::ToCountDownFormatStringWithUnit(row->exploretime() * MINUTE, 0));
    SetText("task/exploring/time", Util::ToCountDownFormatString(task.GetSecondsLeft()));
    if (auto* badge = GetNode().Find<BadgeComponentView>("task/action/badge"))
        badge->Show(task.IsCompleted());
    ShowButton();
}

void ExploreTaskInfoCellView::ShowButton() {
    CommonButton* button = GetButton();
    const auto* row = m_viewModel.task->config();
    if (!button || !row) return;
    if (!m_viewModel.task->IsWaiting()) return button->SetLabel(GetText("adventure.btn.get"));
    PriceButtonModel model{.title = GetText("adventure.btn.explore")};
    model.price.Set(CurrencyType::ACTION_POINT, row->explorecost());
    ShowPriceButton(*button, model);
}

void ExploreTaskInfoCellView::OnTimer(int) {
    if (m_viewModel.task && m_isCounting) ShowState();
}

void ExploreTaskInfoCellView::OnButtonClicked() {
    const auto task = m_viewModel.task;
    if (!task || task->IsExploring()) return;
    const auto action = task->IsWaiting() ? m_viewModel.exploreAction : m_viewModel.receiveAction;
    if (action) action(task->exploreId);
}

static const engine::RegisterComponent s_exploreTaskInfoCellView =
    engine::ComponentFields<ExploreTaskInfoCellView>("ExploreTaskInfoCellView");

}  // namespace game
