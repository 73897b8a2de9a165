#include "rewards/views/collect_reward_page.h"

#include "app/badge_rule.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/item_icons.h"
#include "assets/item_star_icon_with_background_view_model.h"
#include "engine/scene/component_type.h"
#include "home/page_paths.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/wallet.h"
#include "rewards/views/chest_view.h"
#include "steps/step_chests.h"
#include "storage/save_scope.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/back_key.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/icons/items_layout_view.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr const char* ITEMS = "content/icons";
constexpr const char* GET = "content/Bottom/Get";
constexpr const char* REFRESH = "content/Bottom/Refresh";

ItemStarIconWithBackgroundViewModel MakeIcon(const Reward& reward) {
    return reward.type == Reward::RewardType::Currency
               ? ItemIcons::GenerateItemStarIcon_Currency(reward.id, reward.count)
           : reward.type == Reward::RewardType::Skin ? ItemIcons::GenerateItemStarIcon_Skins(reward.id)
                                                     : ItemIcons::GenerateItemStarIcon_Gear(reward.id);
}

}  // namespace

void CollectRewardPage::Open(CollectRewardViewModel viewModel) {
    UiParams uiParams;
    uiParams.Set("ViewModel", std::make_shared<CollectRewardViewModel>(std::move(viewModel)));
    PageManager::OpenPage(PagePaths::CollectReward, uiParams);
}

std::string CollectRewardPage::GetPagePath() const { return PagePaths::CollectReward; }

ButtonCom* CollectRewardPage::closeButton() { return root()->Find<ButtonCom>("content/close"); }

// What is shown is his already, but he shouldn't miss it.
static const BackKey s_backKey(PagePaths::CollectReward, [] {});

void CollectRewardPage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    m_viewModel = uiParams.Get<std::shared_ptr<CollectRewardViewModel>>("ViewModel");
    UpdateContents();
}

void CollectRewardPage::OnActivate() {
    BaseClosablePage::OnActivate();
    if (auto* background = FindPart<PointerCloseEventCom>("background"))
        background->closeEvent = [this] { ClosePage(); };
    BindClick(GET, [this] { OnGetButtonClicked(); });
}

void CollectRewardPage::UpdateContents() {
    SetText(GET, GetText("get"));
    ShowRefresh();
    auto* items = FindPart<ItemsLayoutView>(ITEMS);
    auto* chest = FindPart<ChestView>("content/box_animation");
    if (!items || !chest || !m_viewModel) return;
    ItemsLayoutView::ItemModels icons;
    for (const Reward& reward : m_viewModel->rewards) icons.push_back(MakeIcon(reward));
    items->UpdateLayoutContent(icons, {122, 122, 20, 24, 4, 10});
    items->GetNode().SetActive(false);
    chest->Open(ChestView::PickAnimationName(m_viewModel->boxType),
                [chest, items = engine::Ref(&items->GetNode())] {
                    if (items) chest->Run(chest->LetOut(*items));
                });
}

void CollectRewardPage::ShowRefresh() {
    auto* refresh = FindPart<CommonButton>(REFRESH);
    if (!refresh) return;
    const bool isShown = m_viewModel && m_viewModel->showRefresh;
    refresh->GetNode().SetActive(isShown);
    if (isShown) ShowPriceButton(*refresh, {.title = GetText("refresh"), .price = m_viewModel->refreshPrice});
}

void CollectRewardPage::OnGetButtonClicked() {
    // Pressed again before the page has gone, it has nothing more to give.
    const auto reward = std::exchange(m_viewModel, nullptr);
    if (reward && !reward->rewards.empty()) {
        const SaveScope scope(AppState::CurrentUserContext()->UserId());
        player<Wallet>().EarnCurrency(reward->awards, true);
        if (const auto* items = FindPart<ItemsLayoutView>(ITEMS)) items->LetCurrenciesFly();
        if (!reward->date.empty()) player<StepChests>().CollectStepActivityReward(reward->date, reward->lv);
    }
    MessageCenter::SendMessage(TypableMessage(MessageType::StepPhaseCollectReward, this));
    BadgeRule::RefreshHome(BadgeID::HomeButton_History_New);
    ClosePage();
}

static const engine::RegisterComponent s_collectRewardPage =
    engine::ComponentFields<CollectRewardPage>("CollectRewardPage");

}  // namespace game
