#include "assets/item_star_icon_with_background_view_model.h"
#include "engine/figure/figure.h"
#include "engine/input/pointer.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/text.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/user_level_controller.h"
#include "rewards/page_paths.h"
#include "rewards/views/collect_reward_page.h"
#include "rewards/views/get_reward_page.h"
#include "rewards/views/open_reward_page.h"
#include "rewards/views/shuffles_reward_page.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/common_alert.h"
#include "ui/alerts/common_rule_desc.h"
#include "ui/alerts/login_flow_alert.h"
#include "ui/alerts/message_boxes.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/currencies/currency_bar.h"
#include "ui/gallery/gallery_hero.h"
#include "ui/gallery/gallery_player.h"
#include "ui/icons/items_layout_view.h"
#include "ui/page_manager.h"
#include "ui/page_path.h"
#include "ui/stage/figure_stage.h"
#include "ui/tabs/tab_bar.h"
#include "ui/tips/currency_tool_tips.h"
#include "ui/tips/reward_tips_page.h"
#include "ui/tips/tiny_tips_page.h"
#include "ui/tips/wait_for_response_page.h"
#include "ui/widgets/cell_row.h"
#include "ui/widgets/hero_property_cell_view.h"
#include "ui/widgets/slot_view.h"

namespace game {
namespace {

constexpr const char* LONG_TEXT =
    "Your heroes have walked further than ever before, and the innkeeper of the last village before the "
    "mountains would like to know whether they stay for the night, whether they wish for a warm meal, and "
    "who is going to pay for it all.";

OrderedMap<int32_t, CustomDouble> SomeCurrencies() {
    OrderedMap<int32_t, CustomDouble> currencies;
    currencies[CurrencyType::GEM] = 50;
    currencies[CurrencyType::ENERGY] = 125'000;
    return currencies;
}

void CloseBox() { BaseAlert::CloseAlert(AlertTagIdentifies::MESSAGE_BOX); }

void OpenOneButton() {
    MessageBox_OneButtonModel box;
    box.desc = "The bag is full.";
    box.buttonText = "OK";
    box.clickedAction = &CloseBox;
    MessageBox_OneButton::OpenAlert("Oops", std::move(box));
}

void OpenTwoButtons() {
    MessageBox_TwoButtonModel box;
    box.desc = LONG_TEXT;
    box.leftText = "Not now";
    box.rightText = "Yes, all of it!";
    box.rightTipText = "Today only";
    box.leftAction = box.rightAction = &CloseBox;
    MessageBox_TwoButton::OpenAlert("A question of the innkeeper", std::move(box));
}

void OpenIcons() {
    MessageBox_TwoButton_MiddleIconModel box;
    box.desc = "Your stamina is used up. Refill it?";
    box.leftText = "Cancel";
    box.rightText = "Refill";
    box.currencies = SomeCurrencies();
    box.leftAction = box.rightAction = &CloseBox;
    MessageBox_TwoButton_MiddleIcon::OpenAlert("Stamina", std::move(box));
}

void OpenCommon() {
    CommonAlertModel alert;
    alert.title = "Sell";
    alert.desc = "Sell 3 things for <color=#e2651f>1.5K</color>?";
    alert.leftAction = alert.rightAction = [] { CommonAlert::CloseAlert("gallery"); };
    CommonAlert::OpenAlert(std::move(alert), "gallery");
}

void OpenRules() {
    std::string rules;
    for (int i = 1; i <= 12; ++i) rules += fmt::format("{}. {}\n\n", i, LONG_TEXT);
    AlertPageModel alert = CommonRuleDesc::GenAlertPageModel("Rules", "How it works", rules);
    alert.hasCurrencyBar = true;
    alert.boarderCallback = [](engine::Node& boarder) {
        if (AppState::CurrentUserContext())
            CurrencyBar::ShowAbove(boarder, {CurrencyType::GEM, CurrencyType::ENERGY});
    };
    BaseAlert::ShowAlert(std::move(alert), "gallery");
}

void OpenLoginFailed() {
    LoginFlowAlerts::ShowLoginFailedAlert("", [] { LoginFlowAlert::CloseAll(); });
}

void OpenRewards() {
    std::vector<CommonItemModel> rewards;
    for (const int32_t currency : {CurrencyType::GEM, CurrencyType::ENERGY, CurrencyType::STAMINA})
        rewards.push_back({RewardTypeIdentifies::CURRENCY_TYPE, currency, 125});
    for (const int32_t gear : {11000003, 21000003, 31000003, 41000003, 51000003})
        rewards.push_back({RewardTypeIdentifies::GEAR_TYPE, gear, 1});
    GetRewardPage::Open(std::move(rewards));
}

ShufflesRewardModel SomeStepChest(int cards) {
    ShufflesRewardModel chest{.lv = 1, .date = "2020-01-01", .rewards = {}};
    for (int i = 0; i < cards; ++i) {
        const int32_t currency = i % 2 == 0 ? CurrencyType::ENERGY : CurrencyType::COIN;
        chest.rewards.push_back({Reward::RewardType::Currency, currency, 100 * (i + 1)});
    }
    return chest;
}

void OpenCollect() {
    CollectRewardViewModel chest{.boxType = BoxType::Purple};
    chest.awards = CurrencyPriceModel(SomeCurrencies());
    for (const auto& [currency, amount] : SomeCurrencies())
        chest.rewards.push_back({Reward::RewardType::Currency, currency, amount});
    CollectRewardPage::Open(std::move(chest));
}

void OpenLevelUp() {
    UiParams uiParams;
    uiParams.Set(
        "ViewModel",
        LevelUpPopupViewModel{
            .oldLevel = 11, .level = 12, .currencys = SomeCurrencies(), .gears = {11000003, 21000003}});
    PageManager::OpenPage(PagePaths::LevelUpPopup, uiParams, true);
}

void OpenRewardTip(const engine::PointerEvent& event) {
    ItemsLayoutViewModel items{
        .itemWidth = 70, .itemHeight = 70, .itemFontSize = 16, .itemStarSize = 14, .itemBgMergeSize = 3};
    items.currencys = SomeCurrencies();
    RewardTipsPage::ShowTips("In this chest", std::move(items), event.position, true);
}

void OpenToast() { TinyTipsPage::ShowTips("The team has been saved"); }

void OpenTip(const engine::PointerEvent& event) {
    CurrencyToolTips::ShowSpendCurrencyToolTips(event, CurrencyType::STAMINA, false, false);
}

}  // namespace

// For developers: the grounds, texts, buttons and icons that all pages are made of, and every alert, toast
// and tip that they have in common.
class PieceGallery : public BasePage {
  public:
    std::string GetPagePath() const override { return PAGE_PATH("ab_startup/PieceGallery"); }

    void OnStart() override {
        m_player.SignIn();
        ShowPrice("price", CustomDouble(900));
        ShowPrice("poor", CustomDouble(4200));
        ShowItems();
        if (auto* bar = FindPart<CurrencyBar>("currencyBar"))
            bar->Init({.normalTypes = {CurrencyType::GEM, CurrencyType::ENERGY, CurrencyType::STAMINA},
                       .normalButtonTypes = {CurrencyBarViewModel::ButtonType::Add,
                                             CurrencyBarViewModel::ButtonType::Get,
                                             CurrencyBarViewModel::ButtonType::Add}});
        Add("oneButton", "Notice", &OpenOneButton);
        Add("twoButtons", "Question", &OpenTwoButtons);
        Add("icons", "Currencies", &OpenIcons);
        Add("common", "Alert", &OpenCommon);
        Add("rules", "Rules", &OpenRules);
        Add("loginFailed", "No server", &OpenLoginFailed);
        Add("toast", "Toast", &OpenToast);
        Add("wait", "Waiting", [] { WaitForResponsePage::Open(); });
        Add("rewards", "Rewards", &OpenRewards);
        Add("prize", "Prize", [] {
            OpenRewardPage::OpenReward_Common(RewardTypeIdentifies::CURRENCY_TYPE, CurrencyType::GEM, 250,
                                              nullptr);
        });
        Add("chest", "Chest", [] { OpenRewardPage::OpenReward_PetFragment(3001, 15); });
        Add("steps", "Cards", [] { ShufflesRewardPage::Open(SomeStepChest(4)); });
        Add("oneStep", "One card", [] { ShufflesRewardPage::Open(SomeStepChest(1)); });
        Add("collect", "All of it", &OpenCollect);
        Add("levelUp", "Level up", &OpenLevelUp);
        if (ButtonCom* button = Add("rewardTip", "Hold me", nullptr)) {
            button->onPointDown().Add([](engine::PointerEvent& event) { OpenRewardTip(event); });
            button->onPointUp().Add([](engine::PointerEvent&) { RewardTipsPage::Close(); });
        }
        for (const char* corner : {"tipLeft", "tipRight"})
            if (ButtonCom* button = Add(corner, "Hold me", nullptr)) {
                button->onPointDown().Add([](engine::PointerEvent& event) { OpenTip(event); });
                button->onPointUp().Add([](engine::PointerEvent&) { ToolTipsPage::Close(); });
            }
        ShowPeople();
        OpenFirstTab();
    }

  private:
    void OpenFirstTab() {
        auto* tabs = FindPart<TabBar>("TabBar");
        if (!tabs) return;
        int number = 0;
        for (const char* title : {"Pieces", "People", "Pop-ups"})
            tabs->tabBarItems()[size_t(number++)]->titleText()->SetText(title);
        tabs->Choose(0);
    }

    // A hero on his stage, three slots in their states, and what he is worth.
    void ShowPeople() {
        const std::string people = "Contents/content_people/";
        auto* stage = FindPart<FigureStage>(people + "stage");
        engine::Node* attributes = FindPart(people + "attributes");
        auto* upgrade = FindPart<ButtonCom>(people + "upgrade");
        if (!stage || !attributes || !upgrade) return;
        ShowGalleryHero(*stage);
        stage->ShowStars(4);
        int number = 0;
        for (const SlotState state : {SlotState::Filled, SlotState::Empty, SlotState::Locked})
            if (auto* slot = stage->GetNode().Find<SlotView>(fmt::format("slot_{}", number++)))
                slot->ShowSlot(state, state == SlotState::Empty);
        ShowCells<HeroPropertyCellView>(*attributes, "HeroPropertyCellView",
                                        std::vector{MakeAttributeCell("hero_attack", 9610, 1),
                                                    MakeAttributeCell("hero_crit_damage", 1284, 2),
                                                    MakeAttributeCell("hero_defence", 742, 3)});
        upgrade->GetNode().Find<engine::Text>("Text")->SetText("Level up");
        upgrade->GetOnClick().Add([stage] { stage->PlayEffect(); });
    }

    ButtonCom* Add(const std::string& name, const char* label, engine::Delegate<void()> open) {
        auto* button = FindPart<ButtonCom>("Contents/content_popups/" + name);
        if (!button) return nullptr;
        button->GetNode().Find<engine::Text>("Text")->SetText(label);
        if (open) button->GetOnClick().Add(std::move(open));
        return button;
    }

    void ShowPrice(const std::string& name, CustomDouble energy) {
        auto* button = FindPart<CommonButton>("Contents/content_pieces/" + name);
        if (!button) return;
        CurrencyPriceModel price;
        price.Set(CurrencyType::ENERGY, energy);
        button->Init({.isAvailable = true, .isGreenBackgound = true});
        button->SetTitle("Level up");
        button->SetPrice(price, "FFFFFFFF", "FF9F7AFF");
    }

    void ShowItems() {
        engine::Node* row = FindPart("Contents/content_pieces/items");
        auto* assets = engine::Engine::Current().GetAssets();
        if (!row || !assets) return;
        ItemsLayoutView::ItemModels items;
        const auto add = [&](const char* ground, const char* frame, const char* icon, int star) {
            items.push_back({.bg = assets->FindSprite(ground),
                             .frame = assets->FindSprite(frame),
                             .Icon = assets->FindSprite(icon),
                             .star = star});
        };
        add("bg_frame_lock_bottom", "bg_frame_weapon_gray", "gear_boots_1", 1);
        add("bg_frame_suit_bottom", "bg_frame_suit", "gear_mail_2", 2);
        add("bg_frame_weapon_bottom", "bg_frame_weapon", "gear_ring_2", 3);
        add("bg_frame_weapon_bottom_purple", "bg_frame_weapon_purple", "gear_helm_3", 4);
        add("bg_frame_weapon_bottom_gold", "bg_frame_weapon_gold", "gear_sword_3", 5);
        row->GetOrAdd<ItemsLayoutView>()->UpdateLayoutContent(items, {120, 120, 24, 24, 5, 12});
    }

    GalleryPlayer m_player;
};

static const engine::RegisterComponent s_pieceGallery = engine::ComponentFields<PieceGallery>("PieceGallery");

}  // namespace game
