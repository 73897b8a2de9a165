#include "home/views/common_ui_page.h"

#include "analytics/analytics_manager.h"
#include "app/badge_rule.h"
#include "app/message_center.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "health/page_paths.h"
#include "home/door.h"
#include "home/page_paths.h"
#include "home/views/home_bottom_content_view.h"
#include "levelmap/page_paths.h"
#include "player/dialogs.h"
#include "player/feature_gates.h"
#include "ui/page_manager.h"
#include "ui/page_paths.h"

namespace game {
namespace {

constexpr const char* BAR = "bottombar";
constexpr const char *ITEMS = "itemsBar", *ITEMS_BUTTON = "otherButton", *ITEMS_ICON = "otherButton/Image";
constexpr float OUT_OF_SIGHT = -100000;

// What the items bar offers.
struct Item {
    const char* path;
    Place place;
};
constexpr Item OTHER_ITEMS[] = {{"itemsBar/content/btn_setting", Place::Settings},
                                {"itemsBar/content/btn_forum", Place::Forum},
                                {"itemsBar/content/btn_recommend", Place::InviteCode}};

void Send(MessageType type, const void* sender = nullptr) {
    MessageCenter::SendMessage(TypableMessage(type, sender));
}

}  // namespace

std::string CommonUIPage::GetPagePath() const { return PagePaths::CommonUI; }

// ---------------------------------------------------------------------------------------------------- hooks

void CommonUIPage::OnActivate() {
    BasePage::OnActivate();
    Listen<&CommonUIPage::OnFightPrepare>(MessageType::Battle_FightPrepare);
    Listen<&CommonUIPage::OnFightComplete>(MessageType::Battle_FightComplete);
    Listen<&CommonUIPage::OnHomeMapClicked>(MessageType::View_HomeMap_Clicked);
    Listen<&CommonUIPage::UpdateFunctionOpenButton>(MessageType::Model_User_LevelUp,
                                                    MessageType::Model_Hero_Starup_Success,
                                                    MessageType::Model_Pet_Obtain_News);
    Listen<&CommonUIPage::OnHeroButtonClicked>(MessageType::Model_Open_Hero_Page);
    Listen<&CommonUIPage::OnPetButtonClicked>(MessageType::Model_Open_Pet_Page);
    BindClick(ITEMS_BUTTON, engine::Delegate<void()>::To<&CommonUIPage::OnClickedOtherButton>(this));
    for (const Item& item : OTHER_ITEMS) BindClick(item.path, [place = item.place] { Door::Enter(place); });
}

void CommonUIPage::OnStart() {
    if (HomeBottomContentView* bar = GetBar())
        bar->InitContent(HomeBottomContentView::ClickHandler::To<&CommonUIPage::OnBottomViewClicked>(this));
    UpdateFunctionOpenButton();
    ChangeItemBarOpenState(false);
}

HomeBottomContentView* CommonUIPage::GetBar() { return FindPart<HomeBottomContentView>(BAR); }

// Pages open and close in many ways: whatever lies behind the bars and pop-ups decides.
ViewItemType CommonUIPage::GetShownMap() {
    const std::vector<PageMeta>& pages = PageManager::openedPages();
    for (auto page = pages.rbegin(); page != pages.rend(); ++page) {
        const std::string& key = page->pageSpecialPath;
        if (key == PagePaths::HomeMap && !page->isSoftClosed) return ViewItemType::Home;
        if (key == PagePaths::LevelMap && !page->isSoftClosed) return ViewItemType::Adventure;
        const bool isFullPage =
            dynamic_cast<BaseClosablePage*>(PageManager::GetPage(key)) && !key.starts_with(PagePaths::Alert);
        if (isFullPage && !page->isSoftClosed) return ViewItemType::None;
    }
    return ViewItemType::None;
}

void CommonUIPage::UpdateMe() {
    const ViewItemType shown = GetShownMap();
    HomeBottomContentView* bar = shown == m_selected ? nullptr : GetBar();
    if (!bar) return;
    m_selected = shown;
    bar->UpdateBottomButtonsSelectState(shown);
}

void CommonUIPage::UpdateFunctionOpenButton() {
    if (HomeBottomContentView* bar = GetBar())
        bar->UpdateBottomButtonOpenState(ViewItemType::Pet, player<FeatureGates>().IsFunctionOpen_Pet());
}

// ----------------------------------------------------------------------------------------------------- taps

void CommonUIPage::OnBottomViewClicked(ViewItemType type) {
    switch (type) {
        case ViewItemType::Task:
            Door::Enter(Place::Quests);
            return;
        case ViewItemType::Hero:
            return OnHeroButtonClicked();
        case ViewItemType::Home:
            return OnHomeUIButtonClicked();
        case ViewItemType::Adventure:
            return OnAdventureButtonClicked();
        case ViewItemType::Pet:
            return OnPetButtonClicked();
        default:
            return ShowTips("tips.comimgsoon");
    }
}

void CommonUIPage::OnHeroButtonClicked() {
    if (!player<FeatureGates>().IsFunctionOpen_Hero()) return ShowTips("tips.function.open.hero");
    Door::Enter(Place::Heroes);
}

void CommonUIPage::OnPetButtonClicked() {
    if (!player<FeatureGates>().IsFunctionOpen_Pet()) return ShowTips("tips.function.open.pet");
    Door::Enter(Place::Pets);
}

void CommonUIPage::OnHomeUIButtonClicked() {
    Send(MessageType::View_HomeMap_Clicked, this);
    AnalyticsManager::LogFTUEOperationEvent(AnalyticsFlags::FTUE_1st_home_clicked);
}

// --------------------------------------------------------------------------------------------- the two maps

void CommonUIPage::OnAdventureButtonClicked() {
    if (!PageManager::IsPageOpened(PagePaths::LevelMap) && !PageManager::GetPage(PagePaths::LevelMap) &&
        !PageManager::SyncPreloadPage(PagePaths::LevelMap))
        return ShowTips("tips.comimgsoon");
    PageManager::ClosePage(PagePaths::HomeMap, {}, true);
    PageManager::OpenPage(PagePaths::LevelMap, UiParams());
    PageManager::OpenPage(PagePaths::LevelMapUI);
    PageManager::OpenPage(PagePaths::CommonUI);
    PageManager::OpenPage(PagePaths::HomeUI);
    Send(MessageType::View_HomeMap_Closed);
    Send(MessageType::View_LevelMap_Clicked);
}

void CommonUIPage::OnHomeMapClicked(Message&) {
    for (const char* page : {PagePaths::LevelMapUI, PagePaths::LevelMap})
        if (PageManager::IsPageOpened(page)) PageManager::ClosePage(page, {}, true);
    if (PageManager::IsPageOpened(PagePaths::HealthMap))
        for (const char* page : {PagePaths::HealthMap, PagePaths::HealthMapUI}) PageManager::ClosePage(page);
    PageManager::OpenPage(PagePaths::HomeMap, nullptr, true);
    PageManager::OpenPage(PagePaths::HomeUI);
}

// --------------------------------------------------------------------------------------------------- battle

// Its height is up to the shape of the screen, which may change during a battle.
void CommonUIPage::MoveAside(float x) { root()->SetAnchoredPosition({x, root()->GetAnchoredPosition().y}); }

void CommonUIPage::OnFightPrepare(Message&) { MoveAside(OUT_OF_SIGHT); }

void CommonUIPage::OnFightComplete(Message&) {
    MoveAside(0);
    BadgeRule::Refresh(BadgeType::Home_Button_Village);
}

// ------------------------------------------------------------------------------------------------ items bar

void CommonUIPage::OnClickedOtherButton() {
    const engine::Node* items = FindPart(ITEMS);
    ChangeItemBarOpenState(items && !items->IsActive());
}

void CommonUIPage::ChangeItemBarOpenState(bool active) {
    ShowPart(ITEMS, active);
    if (auto* icon = FindPart<engine::Image>(ITEMS_ICON))
        icon->SetSprite(SpriteCache::GetButtonIconSprite(active ? ViewItemType::ItemBar_Open
                                                                : ViewItemType::ItemBar_Close));
}

static const engine::RegisterComponent s_commonUIPage = engine::ComponentFields<CommonUIPage>("CommonUIPage");

}  // namespace game
