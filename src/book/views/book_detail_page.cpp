/*
 * Shows one hero or pet out of a list, with a profile, two tabs and arrows to its neighbours.
 * Subclasses supply the profile and fill the tabs, while the state is kept here: the list of ids,
 * the present id and which tab is open. SetParams sets the ids, GoTo and OnTabBarSelect change
 * what is shown, and a new id is drawn through UpdateContent.
 */
#include "book/views/book_detail_page.h"

#include <algorithm>

#include "app/color_util.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "book/views/book_currencies.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_texts.h"
#include "ui/icons/icon_with_background_view.h"
#include "ui/page_manager.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

constexpr const char *TABS = "content/tabview/TabBarViewController", *LEFT = "content/leftButton",
                     *RIGHT = "content/rightButton";
constexpr float ICON_SIZE = 104, BRIGHTNESS_BEFORE_MEETING = 0.55f;

}  // namespace

void BookDetailPage::SetParams(const UiParams& uiParams) {
    BaseClosablePage::SetParams(uiParams);
    m_ids = uiParams.Get<std::vector<int32_t>>(m_names.list);
    m_id = uiParams.Get<int32_t>(m_names.id);
    if (TabBar* bar = GetTabBar()) bar->Choose(0);
    UpdateContent();
}

void BookDetailPage::ClosePage() { PageManager::ClosePage(GetPagePath()); }

void BookDetailPage::OnStart() { ShowBookCurrencies(*root()); }

void BookDetailPage::OnActivate() {
    BaseClosablePage::OnActivate();
    if (TabBar* bar = GetTabBar()) Listen<&BookDetailPage::OnTabBarSelect>(bar->onSelect());
    BindClick(LEFT, [this] { GoTo(-1); });
    BindClick(RIGHT, [this] { GoTo(1); });
}

TabBar* BookDetailPage::GetTabBar() {
    auto* tabs = FindPart<TabBarViewController>(TABS);
    return tabs ? tabs->tabBar() : nullptr;
}

// An id that is not in the list gets the list's size as its place, which UpdateContent takes as
// nothing to draw. An empty list ends the same way, with place 0 behind a last place of -1.
int BookDetailPage::GetPlace() const { return int(std::ranges::find(m_ids, m_id) - m_ids.begin()); }

void BookDetailPage::UpdateContent() {
    const int last = int(m_ids.size()) - 1;
    if (GetPlace() > last) return;
    ShowPart(LEFT, GetPlace() > 0);
    ShowPart(RIGHT, GetPlace() < last);
    UpdateProfile();
    UpdateTabContents();
    MessageCenter::SendMessage(TypableMessage(MessageType::View_UpdateBadge)
                                   .Add(Identifies::BADGE_TYPE, m_names.questBadge)
                                   .Add(m_names.id, m_id));
}

void BookDetailPage::UpdateProfile() {
    const Profile profile = GetProfile(m_id);
    const auto setText = [this](const char* part, const std::string& text) {
        auto* label = FindPart<engine::Text>(std::string("content/profile/") + part);
        if (label) label->SetText(text);
        return label;
    };
    setText("name", profile.name);
    // One that is not owned has no level of its own, so it is shown at its highest.
    setText("level", HeroTexts::GetHeroLevelString(profile.isOwned ? profile.level : profile.maxLevel,
                                                   profile.maxLevel));
    if (auto* own = setText("own", GetText(profile.isOwned ? "book.label.owned" : "book.label.notOwned")))
        own->SetColor(ColorUtil::HexColor(profile.isOwned ? "#a8a8ff" : "#666bc3"));

    auto* icon = FindPart<IconWithBackgroundView>("content/profile/icon");
    if (!icon) return;
    if (!icon->IsInited()) icon->Init(ICON_SIZE, ICON_SIZE, {0, 0, 0, 0}, {2, 2, 2, 2});
    icon->UpdateContents(SpriteCache::GetButtonIconSprite(ViewItemType::Equipment_Icon_BG), profile.icon,
                         profile.frame, IconSuperscriptType::None);
    if (icon->icon()) icon->icon()->SetBrightness(profile.isOwned ? 1 : BRIGHTNESS_BEFORE_MEETING);
}

void BookDetailPage::UpdateTabContents() {
    engine::Node* contents = FindPart(std::string(TABS) + "/Contents");
    // The id is 0 until SetParams has run, so a tab chosen before that draws nothing.
    if (!contents || m_id == 0) return;
    if (m_showsQuests)
        ShowQuests(*contents, m_id);
    else
        ShowInformation(*contents, m_id);
}

void BookDetailPage::GoTo(int step) {
    // std::clamp needs a lower bound that is not above the upper one, and an empty list would make
    // the upper one -1.
    if (m_ids.empty()) return;
    // Steps stop at the ends: with 3 ids, a step right from place 2 gives 3 and is brought back to
    // 2.
    m_id = m_ids[size_t(std::clamp(GetPlace() + step, 0, int(m_ids.size()) - 1))];
    UpdateContent();
}

void BookDetailPage::OnTabBarSelect(TabBar& bar, TabBarItem& item) {
    // Index 0 is the information, and a higher one the quests.
    m_showsQuests = bar.IndexOf(item) > 0;
    UpdateTabContents();
}

}  // namespace game
