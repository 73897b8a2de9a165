#include "explore/views/explore_task_cell_view.h"

#include "app/count_down.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "explore/explore_controller.h"
#include "explore/explore_task_model.h"
#include "proto/explore_config.pb.h"
#include "ui/badges/badge_component_view.h"

namespace game {
namespace {

constexpr float NARROW = 52, WIDE = 158;

}  // namespace

void ExploreTaskCellView::OnActivate() {
    BaseView::OnActivate();
    Repeat<&ExploreTaskCellView::ShowState>(Util::COUNT_DOWN_EVERY);
    BindClick(engine::Delegate<void()>::To<&ExploreTaskCellView::OnClicked>(this));
}

void ExploreTaskCellView::UpdateContent(const ExploreTaskCellViewModel& model) {
    m_viewModel = model;
    GetNode().SetLocalPosition(model.pos);
    if (auto* board = GetNode().Find<engine::Image>("bg"))
        board->SetSprite(
            SpriteCache::GetSprite(model.select ? "bg_board_adventure_04" : "bg_board_adventure_05"));
    const auto* row = model.task ? model.task->config() : nullptr;
    if (auto* icon = GetNode().Find<engine::Image>("icon"); icon && row)
        icon->SetSprite(
            SpriteCache::GetSprite(ExploreController::GetExploreTaskRankIconName(row->explorerank())));
    ShowState();
}

void ExploreTaskCellView::ShowState() {
    if (!m_viewModel.task) return;
    const ExploreTaskModel& task = *m_viewModel.task;
    GetNode().SetSize({task.IsWaiting() ? NARROW : WIDE, GetNode().GetSize().y});
    ShowPart("time", task.IsExploring());
    if (auto* time = GetNode().Find<engine::Text>("time"); time && task.IsExploring())
        time->SetText(Util::ToCountDownFormatString(task.GetSecondsLeft()));
    ShowPart("tick", task.IsCompleted());
    if (auto* badge = GetNode().Find<BadgeComponentView>("badge")) badge->Show(task.IsCompleted());
}

void ExploreTaskCellView::OnClicked() {
    const auto action = m_viewModel.clickedAction;
    if (action && m_viewModel.task) action(m_viewModel.task->exploreId);
}

static const engine::RegisterComponent s_exploreTaskCellView =
    engine::ComponentFields<ExploreTaskCellView>("ExploreTaskCellView");

}  // namespace game
