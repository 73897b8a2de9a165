#include "ui/tips/reward_tips_page.h"

#include "engine/scene/component_type.h"
#include "ui/icons/items_layout_view.h"
#include "ui/page_manager.h"
#include "ui/page_paths.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

constexpr const char* ITEMS = "Content/itemLayout";

}  // namespace

void RewardTipsPage::ShowTips(const std::string& title, ItemsLayoutViewModel layoutViewModel,
                              engine::Vec2 pointerPos, bool isOveride) {
    ToolTipsModel tip{.titleKey = title, .scrrenPos = pointerPos};
    tip.items = std::make_shared<ItemsLayoutViewModel>(std::move(layoutViewModel));
    Open(PagePaths::RewardTips, std::move(tip), isOveride);
}

void RewardTipsPage::Close() { PageManager::ClosePage(PagePaths::RewardTips); }

std::string RewardTipsPage::GetPagePath() const { return PagePaths::RewardTips; }

void RewardTipsPage::Fill() {
    ToolTipsPage::Fill();
    if (engine::Node* items = FindPart(ITEMS)) TransformExtension::DeActiveAllChildren(*items);
}

void RewardTipsPage::Display(bool show) {
    ToolTipsPage::Display(show);
    auto* items = FindPart<ItemsLayoutView>(ITEMS);
    if (show && items && GetModel().items) items->UpdateLayoutContent(*GetModel().items);
}

static const engine::RegisterComponent s_rewardTipsPage =
    engine::ComponentFields<RewardTipsPage>("RewardTipsPage");

}  // namespace game
