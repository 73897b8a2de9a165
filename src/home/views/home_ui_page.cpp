#include "home/views/home_ui_page.h"

#include "app/badge_rule.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "home/door.h"
#include "home/page_paths.h"
#include "home/views/home_top_right_content_view.h"
#include "player/currency_bar_view_model.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "quests/newcomer_rewards.h"
#include "tutorial/tutorial_condition_controller.h"
#include "ui/back_key.h"
#include "ui/currencies/currency_bar.h"
#include "ui/page_controller.h"
#include "ui/page_manager.h"
#include "ui/render_layers.h"
#include "ui/widgets/avatar_bar.h"

namespace game {
namespace {

constexpr const char *AVATAR = "avatarbar", *CURRENCIES = "currencybar", *ON_LEVEL_MAP = "content";
constexpr const char *HOW_TO_PLAY = "topbar/faq", *GIFTS = "topbar/newbee", *RIGHT = "top_rightbar";
constexpr float BESIDE_THE_SCREEN = -100000;
constexpr double OFTEN = 2000;  // milliseconds

using Mark = CurrencyBarViewModel::ButtonType;

CurrencyBarViewModel MakeCurrencies(bool inAdventure) {
    CurrencyBarViewModel model;
    model.normalTypes = {CurrencyType::GEM};
    model.normalButtonTypes = {Mark::None};
    const auto add = [&model](int32_t type, Mark mark) {
        model.normalTypes.push_back(type);
        model.normalButtonTypes.push_back(mark);
    };
    if (inAdventure) {
        add(CurrencyType::STAMINA, Mark::Add);
    } else {
        add(CurrencyType::ENERGY, Mark::Get);
        add(CurrencyType::COIN, Mark::Get);
    }
    return player<FeatureGates>().GenerateCurrencyBarModelByFunction(model);
}

}  // namespace

std::string HomeUIPage::GetPagePath() const { return PagePaths::HomeUI; }

// The bars are opened anew above the pages that leave them in sight.
static BaseClosablePage* FindPageBelowBars() {
    const std::vector<PageMeta>& opened = PageManager::openedPages();
    for (auto page = opened.rbegin(); page != opened.rend(); ++page) {
        const std::string& key = page->pageSpecialPath;
        const bool isBar = key == PagePaths::HomeUI || key == PagePaths::CommonUI;
        if (isBar || page->isSoftClosed || PageManager::IsTinyTipsPage(key)) continue;
        return dynamic_cast<BaseClosablePage*>(PageManager::GetPage(key));
    }
    return nullptr;
}

// The back key closes what lies below the bars. From other maps it leads home, and from there out of the
// game.
static void GoBack() {
    if (BaseClosablePage* page = FindPageBelowBars()) return page->ClosePage();
    if (PageManager::IsPageOpened(PagePaths::HomeMap)) return PageController::OnPressedBackButton_HomeMap();
    MessageCenter::SendMessage(TypableMessage(MessageType::View_HomeMap_Clicked));
}
static const BackKey s_backKey(PagePaths::HomeUI, &GoBack), s_backKeyOfBar(PagePaths::CommonUI, &GoBack);

// ---------------------------------------------------------------------------------------------------- hooks

void HomeUIPage::OnActivate() {
    BasePage::OnActivate();
    AddListeners();
    if (auto* avatar = FindPart<AvatarBar>(AVATAR))
        Bind(avatar->onClick(), [] { Door::Enter(Place::Settings); });
    BindClick(HOW_TO_PLAY, [] { Door::Enter(Place::HowToPlay); });
    BindClick(GIFTS, [] { Door::Enter(Place::NewcomerGifts); });
    ShowLabels();
}

void HomeUIPage::AddListeners() {
    Listen<&HomeUIPage::OnLevelUp>(MessageType::Model_User_LevelUp);
    Listen<&HomeUIPage::UpdateAvatarBar>(MessageType::Model_User_ExpChanged,
                                         MessageType::Model_User_NameChanged,
                                         MessageType::Model_Player_Avata_Change);
    Listen<&HomeUIPage::OnButtonsChanged>(MessageType::View_NewbeeReward_Collected,
                                          MessageType::View_Select_Language);
    Listen<&HomeUIPage::OnFightPrepare>(MessageType::Battle_FightPrepare);
    Listen<&HomeUIPage::OnFightComplete>(MessageType::Battle_FightComplete);
    Listen<&HomeUIPage::OnLevelMapClicked>(MessageType::View_LevelMap_Clicked);
    Listen<&HomeUIPage::OnHomeMapClicked>(MessageType::View_HomeMap_Clicked);
    Listen<&HomeUIPage::OnEventTold>(MessageType::Model_RequestEventConfig_Success);
    Repeat<&HomeUIPage::UpdateGiftBadge>(OFTEN);
}

void HomeUIPage::OnStart() {
    if (auto* avatar = FindPart<AvatarBar>(AVATAR)) {
        avatar->Init();
        UpdateAvatarBar();
        avatar->GetNode().SetLayerOfTree(int(RenderLayer::UI));
        if (avatar->Bg()) avatar->Bg()->SetActive(false);
    }
    UpdateCurrencyBar(false);
    if (auto* right = FindPart<HomeTopRightContentView>(RIGHT)) right->InitContents();
    player<TutorialConditionController>().BeginToturial(true);
    AppState::CurrentUserContext()->InitializeEnterScene();
    UpdateButtonContent();
}

// The server has told what the dark rush has open: its page shows that, whoever has asked.
void HomeUIPage::OnEventTold(Message& message) { Door::Enter(Place::DarkRush, message); }

// ------------------------------------------------------------------------------------------------- contents

void HomeUIPage::UpdateAvatarBar() {
    if (auto* avatar = FindPart<AvatarBar>(AVATAR)) avatar->ShowPlayer();
}

void HomeUIPage::UpdateCurrencyBar(bool inAdventure) {
    if (std::exchange(currencyBarState, int(inAdventure)) == int(inAdventure)) return;
    if (auto* bar = FindPart<CurrencyBar>(CURRENCIES)) {
        bar->Init(MakeCurrencies(inAdventure));
        if (bar->Bg()) bar->Bg()->SetActive(false);
        bar->GetNode().SetLayerOfTree(int(RenderLayer::UI));
    }
    ShowPart(ON_LEVEL_MAP, inAdventure);
}

void HomeUIPage::UpdateButtonContent() {
    ShowPart(GIFTS, player<NewcomerRewards>().CheckNeweeRewardAwableState());
    ShowPart(HOW_TO_PLAY, player<FeatureGates>().IsFuctionOpen_FAQ());
}

// The next day's gift opens by the clock, also while the player is away.
void HomeUIPage::UpdateGiftBadge() { BadgeRule::Refresh(BadgeType::Newbee_Has_Reward); }

void HomeUIPage::ShowLabels() {
    const auto show = [this](const char* path, const char* key) {
        SetText(std::string(path) + "/back/Text", GetText(key));
    };
    show(HOW_TO_PLAY, "home.button.tutorial");
    show(GIFTS, "home.button.startergift");
}

// ----------------------------------------------------------------------------------------- what has happened

void HomeUIPage::OnLevelUp(Message&) {
    UpdateButtonContent();
    UpdateAvatarBar();
}

void HomeUIPage::OnButtonsChanged(Message&) {
    UpdateButtonContent();
    ShowLabels();
}

// Its height is up to the shape of the screen, which may change during a battle.
void HomeUIPage::MoveAside(float x) { root()->SetAnchoredPosition({x, root()->GetAnchoredPosition().y}); }

void HomeUIPage::OnFightPrepare(Message&) { MoveAside(BESIDE_THE_SCREEN); }

void HomeUIPage::OnFightComplete(Message&) {
    MoveAside(0);
    UpdateButtonContent();
}

static const engine::RegisterComponent s_homeUIPage = engine::ComponentFields<HomeUIPage>("HomeUIPage");

}  // namespace game
