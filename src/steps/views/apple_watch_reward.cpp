#include "steps/views/apple_watch_reward.h"

#include "app/identifies.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "steps/page_paths.h"
#include "ui/alerts/alert_opener.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/icons/items_layout_view.h"

namespace game {
namespace {

constexpr const char* SURE = "sureButton";

}  // namespace

void AppleWatchReward::OpenAlert(const AppleWatchRewardModel& gifts) {
    if (BaseAlert::IsAlertOpen(AlertTagIdentifies::APPLE_WATCH_REWARD))
        BaseAlert::CloseAlert(AlertTagIdentifies::APPLE_WATCH_REWARD);
    const auto content = std::make_shared<AppleWatchRewardContent>();
    content->gifts = gifts;
    AlertPageModel alert{.title = GetText("appleWatch.reward.title"), .range = {0, 0, 640, 860}};
    alert.frameAnchorMin = {0.04f, 0.13f};
    alert.frameAnchorMax = {0.96f, 0.87f};
    alert.model = content;
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "AppleWatchReward";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::APPLE_WATCH_REWARD);
}

void AppleWatchReward::OnActivate() {
    BindClick(SURE, engine::Delegate<void()>::To<&AppleWatchReward::OnClickedSureButton>(this));
}

void AppleWatchReward::UpdateContents() {
    const auto shown = GetModel<AppleWatchRewardContent>();
    if (!shown) return;
    if (auto* const desc = FindPart<engine::Text>("desc"))
        desc->SetText(GetText("appleWatch.reward.desc", int(shown->gifts.openRewardIds.size())));
    if (auto* const reward = FindPart<ItemsLayoutView>("reward")) {
        ItemsLayoutViewModel layout{.itemWidth = 114,
                                    .itemHeight = 114,
                                    .itemFontSize = 28,
                                    .itemStarSize = 24,
                                    .itemBgMergeSize = 4,
                                    .itemIconMergeSize = 10};
        layout.currencys = shown->gifts.currencys;
        reward->UpdateLayoutContent(layout);
    }
    SetText(SURE, GetText("appleWatch.reward.buttonSure"));
}

void AppleWatchReward::OnClickedSureButton() {
    BaseAlert::CloseAlert(AlertTagIdentifies::APPLE_WATCH_REWARD);
}

static const engine::RegisterComponent s_appleWatchReward =
    engine::ComponentFields<AppleWatchReward>("AppleWatchReward");
static const AlertOpener s_opener(PagePaths::AppleWatchReward, [](const ItemMap& parameters) {
    AppleWatchReward::OpenAlert(parameters.Get<AppleWatchRewardModel>(Identifies::AlertModel));
});

}  // namespace game
