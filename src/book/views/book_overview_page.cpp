/*
 * Shows how far one collection has come: its level, name and icon, the points towards the next
 * level, and two tabs with privileges and quests. SetParams takes the collection type first, since
 * the profile, the badges, the tabs and the detail button all read it. A change of points redraws
 * the profile alone, and a tab's contents are filled when that tab is chosen. The points that
 * levels need come from their config rows, the points reached from BookController.
 */
#include "app/identifies.h"
#include "assets/sprite_cache.h"
#include "book/book_controller.h"
#include "book/page_paths.h"
#include "book/views/book_badge.h"
#include "book/views/book_currencies.h"
#include "book/views/book_privilege_content_view.h"
#include "book/views/book_quest_list_view.h"
#include "book/views/privilege_overview_com.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "proto/book_config.pb.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

using Torvane::Game::PBCollectionConfig;

constexpr const char *BOOKS = "content/tabview/TabBarViewController", *DETAIL = "content/profile/detail",
                     *PROFILE = "content/profile/";
// Index of the tab with the privileges; any other index is treated as the quests.
constexpr size_t PRIVILEGES = 0;

}  // namespace

// How far the player has come as a collector of heroes, pets or gear: what each level grants, and the quests
// that bring him on.
class BookOverviewPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::BookOverview; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::BookOverview); }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        m_collectionType = uiParams.Get<int32_t>("Type");
        UpdatePrivilegeInfo();
        const auto showBadge = [this](const char* tab, BadgeType type) {
            ShowBookBadge(*root(), (std::string(BOOKS) + tab).c_str(), type, Identifies::BOOK_COLLECTION_TYPE,
                          m_collectionType);
        };
        showBadge("/TabBar/item_1/badge", BadgeType::Book_Privilege_Rewards);
        showBadge("/TabBar/item_2/badge", BadgeType::Book_Collection_Quest);
        if (TabBar* bar = GetTabBar()) bar->Choose(PRIVILEGES);
    }

    void OnStart() override { ShowBookCurrencies(*root()); }
    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Listen<&BookOverviewPage::UpdatePrivilegeInfo>(MessageType::Book_Collection_Point_Update);
        if (TabBar* bar = GetTabBar()) Listen<&BookOverviewPage::OnTabBarSelect>(bar->onSelect());
        // The type is read when the button is pressed, so the alert matches what SetParams set
        // last.
        BindClick(DETAIL, [this] {
            BaseAlert::ShowAlert(MakePrivilegeOverview(m_collectionType), "PRIVILEGE_OVERVIEW");
        });
    }

  private:
    TabBar* GetTabBar() {
        auto* tabs = FindPart<TabBarViewController>(BOOKS);
        return tabs ? tabs->tabBar() : nullptr;
    }
    // Takes a part below the profile, so "title" becomes "content/profile/title". It hides the
    // inherited method of the same name, which is why the call inside names BasePage.
    void SetText(const char* part, const std::string& text) {
        BasePage::SetText(std::string(PROFILE) + part, text);
    }
    void SetIcon(const char* part, const std::string& sprite) {
        if (auto* image = FindPart<engine::Image>(std::string(PROFILE) + part))
            image->SetSprite(SpriteCache::GetSprite(sprite));
    }

    void UpdatePrivilegeInfo();
    void ShowProgress(float share, const std::string& text) {
        if (auto* bar = FindPart<engine::Slider>("content/profile/progress/Slider")) bar->SetValue(share);
        SetText("progress/progressText", text);
    }

    void OnTabBarSelect(TabBar& bar, TabBarItem& item) {
        const std::string contents = std::string(BOOKS) + "/Contents/";
        if (bar.IndexOf(item) == PRIVILEGES) {
            if (auto* view = FindPart<BookPrivilegeContentView>(contents + "content_1/privilegeInfo"))
                view->UpdateContent(m_collectionType);
        } else if (auto* view = FindPart<BookQuestContentView>(contents + "content_2/quest")) {
            view->UpdateContent(m_collectionType);
        }
    }

    int32_t m_collectionType = 0;
};

void BookOverviewPage::UpdatePrivilegeInfo() {
    const BookController& book = player<BookController>();
    const int32_t id = book.GetCurrentCollectionId(m_collectionType);
    SetIcon("icon", book.GetCollectionIconName(id, m_collectionType));
    SetText("icon/level", BookController::GetCollectionLevelText(id));
    SetText("title", BookController::GetCollectionName(id, m_collectionType));
    SetIcon("progress/icon", BookController::GetPointIconName(m_collectionType));

    const auto* next = BookController::GetNextCollectionConfig(id, m_collectionType);
    // Without a next level the end is reached: the bar is full and no numbers stand beside it.
    if (!next) return ShowProgress(1, "");
    const auto* present = GetConfig<PBCollectionConfig>(id);
    // Without a row for the present id the count starts from 0 points.
    const int32_t base = present ? present->bookpoint() : 0;
    const int32_t needed = next->bookpoint() - base;
    const CustomDouble reached = book.GetCollectionPoint(m_collectionType) - CustomDouble(base);
    // Progress counts from the present level on: with levels at 100 and 250 points and 160
    // collected, the text is 60/150 and the bar stands at 0.4. Where the next level needs no more
    // points than the present one, the bar is full, which also avoids a division by 0.
    ShowProgress(needed > 0 ? float(double(reached) / needed) : 1,
                 fmt::format("{}/{}", reached.ToString(), needed));
}

static const engine::RegisterComponent s_bookOverviewPage =
    engine::ComponentFields<BookOverviewPage>("BookOverviewPage");

}  // namespace game
