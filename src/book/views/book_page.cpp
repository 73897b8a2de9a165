/*
 * Runs the collection book: an index with three buttons, and behind it books with tabs, page
 * numbers and a view of the collection's level. The parts talk by messages. TurnBookTo names a
 * book, the page shows its node and sends the ClassId of the selected tab, the content view
 * answers with its total, and the page numbers built from that send a PageIndex. The methods that
 * open a book switch the nodes first and send the ClassId afterwards, since content views begin to
 * listen in OnActivate. The title follows from the open book and the selected tab.
 */
#include "app/badge_rule.h"
#include "app/enum_extension.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "book/book_controller.h"
#include "book/page_paths.h"
#include "book/views/book_badge.h"
#include "book/views/book_content_view.h"
#include "book/views/book_currencies.h"
#include "book/views/book_tabs.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "home/door.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"
#include "ui/pager/page_container_view.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

// The nodes of all contents, by BookPageType.
constexpr const char* CONTENTS[] = {"indexBook",   "heroBook", "gearBook",
                                    "gearSetBook", "petBook",  "petFetterBook"};
// These stand in the order of BOOKS in OnActivate, which pairs button and book by index.
constexpr const char* INDEX_BUTTONS[] = {"heroBtn", "gearBtn", "petBtn"};
// The wall behind the book moves as it is opened.
constexpr float WALL_SHIFT = 335;
// NO_TAB serves both as a tab index that matches no tab and as the ClassId of a book without
// classes.
constexpr int NUMBERS_IN_ROW = 6, NO_TAB = -1;

}  // namespace

// Where the player opens one of the three books.
class IndexBookContentView : public BaseView {
  public:
    void OnActivate() override {
        BaseView::OnActivate();
        constexpr BookPageType BOOKS[] = {BookPageType::Hero, BookPageType::Gear, BookPageType::Pet};
        // The action keeps its own copy of the book, because the local array is gone by the time a
        // button is pressed.
        for (size_t i = 0; i < std::size(BOOKS); ++i)
            BindClick(INDEX_BUTTONS[i], [book = BOOKS[i]] { TurnBookTo(book); });
        // Done on each activation of the index, so that its badges are asked again after the
        // player was in a book.
        for (const BadgeType badge :
             {BadgeType::Book_Index_Hero, BadgeType::Book_Index_Pet, BadgeType::Book_Index_Gear})
            BadgeRule::Refresh(badge);
    }
};

// How far the player has come as a collector of what is shown, and the way to all about that.
class BookCollectionInfoView : public BaseView {
  public:
    // Keeps the type, since a change of points and a click on the view both come without one.
    void UpdateContent(int32_t collectionType) {
        m_collectionType = collectionType;
        const BookController& book = player<BookController>();
        const int32_t level = book.GetCurrentCollectionId(collectionType);
        if (auto* icon = GetNode().Find<engine::Image>("icon"))
            icon->SetSprite(SpriteCache::GetSprite(book.GetCollectionIconName(level, collectionType)));
        // A level of 0 means that none is reached yet, and an inviting text takes its place.
        SetText("level",
                level > 0 ? BookController::GetCollectionLevelText(level) : GetText("book.infoView.start"));
        SetText("text", GetTitle(collectionType));
        ShowBookBadge(GetNode(), "badge", BadgeType::Book_Collection_Detail, Identifies::BOOK_COLLECTION_TYPE,
                      collectionType);
    }
    static std::string GetTitle(int32_t collectionType) {
        switch (collectionType) {
            case BookCollectionType::HERO:
                return GetText("book.infoView.title.hero");
            case BookCollectionType::PET:
                return GetText("book.infoView.title.pet");
            case BookCollectionType::GEAR:
                return GetText("book.infoView.title.gear");
            default:
                return "";
        }
    }

    void OnActivate() override {
        BaseView::OnActivate();
        Listen<&BookCollectionInfoView::OnPointsChanged>(MessageType::Book_Collection_Point_Update);
        BindClick([this] { OnDetailBtnClick(); });
    }

  private:
    // Nothing is read from the message: the view is drawn again for its own collection, whichever
    // one gained points.
    void OnPointsChanged(Message&) { UpdateContent(m_collectionType); }
    void OnDetailBtnClick() const {
        ItemMap params;
        // BookOverviewPage::SetParams reads the type under this same name, so the two have to
        // change together.
        params.Set("Type", m_collectionType);
        PageManager::OpenPage(PagePaths::BookOverview, params);
    }

    int32_t m_collectionType = 0;
};

// The collection book: an index, and behind it the books of heroes, gear and pets. The page has the tabs and
// the page numbers; the contents fill themselves (BookContentView).
class BookPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::Book; }
    // Whatever the parameters are, the page starts at the index, even if a book was open in it
    // before.
    void SetParams(const UiParams&) override { ShowIndex(); }
    // Out of a book back to the index first.
    void ClosePage() override {
        if (m_pageType != BookPageType::Index) return ShowIndex();
        PageManager::ClosePage(PagePaths::Book);
        MessageCenter::SendMessage(TypableMessage(MessageType::View_Back_To_Map, this));
    }

    void OnStart() override { ShowBookCurrencies(*root()); }
    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Listen<&BookPage::OnBookPageTypeChange>(MessageType::Book_Page_Type_Change);
        Listen<&BookPage::OnBookPageIndexReload>(MessageType::Book_Page_Index_Reload);
    }

  private:
    using Tabs = std::vector<BookTabCellViewModel>;

    // --- what is open
    void ShowIndex() {
        ShowBookType(BookPageType::Index);
        SetTabs({});
        RefreshTitle();
    }
    // For the books that stand for a collection of their own. The gear sets and the friendships
    // call ShowBookType alone, so the info view keeps the collection it showed last.
    void ShowBook(BookPageType type, int32_t collectionType) {
        ShowBookType(type);
        if (auto* info = FindPart<BookCollectionInfoView>("content/CollectionInfo"))
            info->UpdateContent(collectionType);
    }
    void ShowHeroBook() {
        ShowBook(BookPageType::Hero, BookCollectionType::HERO);
        SetTabs(ListHeroBookTabs());
        ShowTab();
    }
    void ShowGearBook() {
        ShowBook(BookPageType::Gear, BookCollectionType::GEAR);
        SetTabs(ListGearBookTabs());
        ShowTab();
    }
    // Sets no tabs: those already there stay with their selection, and ShowTab sends the selected
    // class again, now to the list of sets.
    void ShowGearSetBook() {
        ShowBookType(BookPageType::GearSet);
        ShowTab();
    }
    void ShowPetBook(bool reset) {
        ShowBook(BookPageType::Pet, BookCollectionType::PET);
        // Without a reset the tabs and the selection stay, so ShowTab sends the class that was
        // chosen last.
        if (reset) SetTabs(ListPetBookTabs());
        ShowTab();
    }
    // Friendships belong to no class of pets.
    void ShowPetFetterBook() {
        ShowBookType(BookPageType::PetFetter);
        // Takes the selection off the tabs. No class is sent for NO_TAB on that way, and the call
        // does nothing when no tab was selected anyway, so the ClassId and the title follow here
        // by hand.
        OnClickTabButton(NO_TAB);
        SendContentChange("ClassId", NO_TAB);
        RefreshTitle();
    }
    void ShowBookType(BookPageType type);
    void OnBookPageTypeChange(Message& message);

    // --- tabs
    void SetTabs(Tabs tabs) {
        m_tabModels = std::move(tabs);
        // The first tab counts as selected without its action being run. Callers that want its
        // contents have to call ShowTab afterwards.
        m_selectedTabIndex = 0;
        for (BookTabCellViewModel& tab : m_tabModels)
            tab.clickedAction = [this](int index) { OnClickTabButton(index); };
        DrawTabs();
    }
    void DrawTabs() {
        if (engine::Node* row = FindPart("content/tabView"))
            ShowCells<BookTabCellView>(*row, "BookTabCell", m_tabModels);
    }
    void OnClickTabButton(int index);
    void ShowTab() {
        RefreshTabSelect();
        RefreshTitle();
    }
    void RefreshTabSelect() {
        // Sends nothing for NO_TAB or for an empty list of tabs, as the index has it.
        if (m_selectedTabIndex >= 0 && size_t(m_selectedTabIndex) < m_tabModels.size())
            SendContentChange("ClassId", m_tabModels[size_t(m_selectedTabIndex)].classID);
    }
    void RefreshTitle() { SetText("content/title/Text", GetTitle()); }
    std::string GetTitle() const;

    // --- page numbers
    void OnBookPageIndexReload(Message& message) {
        const auto entriesOnPage = message.Get<int32_t>("DataPerPage");
        const auto count = message.Get<int32_t>("TotalCount");
        // A total of 0 passes, so that an empty class also replaces the old numbers. A page size
        // below 1 is dropped.
        if (entriesOnPage > 0 && count >= 0) SetupPageViewModels(count, entriesOnPage);
    }
    void SetupPageViewModels(int totalCount, int dataPerPage);
    // Each message carries one item, and its name decides what the content view does: ClassId
    // lists anew from the first page, PageIndex moves within the list.
    static void SendContentChange(const char* item, int32_t value) {
        MessageCenter::SendMessage(TypableMessage(MessageType::Book_Page_Content_Change).Add(item, value));
    }

    BookPageType m_pageType = BookPageType::Index;
    Tabs m_tabModels;
    int m_selectedTabIndex = 0;
    engine::Ref<PageContainerView> m_pageContainer;
};

// Switches the nodes and nothing more; tabs, class and title are left to the callers.
void BookPage::ShowBookType(BookPageType type) {
    m_pageType = type;
    const bool isIndex = type == BookPageType::Index;
    if (engine::Node* wall = FindPart("background"))
        wall->SetLocalPosition({isIndex ? WALL_SHIFT : -WALL_SHIFT, 0});
    // A book that has no list leaves no numbers of another one behind.
    if (!isIndex) SetupPageViewModels(0, 1);
    for (const char* part : {"content/PageContainer", "content/CollectionInfo"}) ShowPart(part, !isIndex);
    // The position in CONTENTS is cast to the type, so 3 shows gearSetBook for GearSet. A new type
    // needs its node at the same position in the array.
    for (size_t i = 0; i < std::size(CONTENTS); ++i)
        ShowPart(std::string("content/") + CONTENTS[i], BookPageType(i) == type);
}

void BookPage::OnBookPageTypeChange(Message& message) {
    BookPageType type;
    // An unknown name leaves the open book as it is; type has no value until the parsing succeeds.
    if (!EnumExtension::TryParse(message.Get<std::string>("Type"), type)) return;
    switch (type) {
        case BookPageType::Hero:
            return ShowHeroBook();
        case BookPageType::Gear:
            return ShowGearBook();
        case BookPageType::GearSet:
            return ShowGearSetBook();
        case BookPageType::Pet:
            // A message that does not mention Reset counts as a reset.
            return ShowPetBook(!message.Has("Reset") || message.Get<bool>("Reset"));
        case BookPageType::PetFetter:
            return ShowPetFetterBook();
        // The index is not opened by message but through ShowIndex, from SetParams or ClosePage.
        case BookPageType::Index:
            return;
    }
}

void BookPage::OnClickTabButton(int index) {
    // Sending the same class again would throw the player back to its first page.
    if (index == m_selectedTabIndex) return;
    m_selectedTabIndex = index;
    // Cells are drawn from the models, so all of them are brought up to date before DrawTabs.
    // NO_TAB leaves every tab unselected, as long as their indexes start at 0.
    for (BookTabCellViewModel& tab : m_tabModels) {
        tab.selected = tab.index == index;
        tab.bg = tab.selected ? tab.selectedClassBg
                              : SpriteCache::GetButtonIconSprite(ViewItemType::Class_UnHit_BG);
    }
    DrawTabs();
    ShowTab();
}

// Heroes, gear sets and pets have a title for each tab, with its index in the key: the third hero
// tab reads "book.hero.title.2". A further tab there needs a text of its own.
std::string BookPage::GetTitle() const {
    switch (m_pageType) {
        case BookPageType::Index:
            return GetText("book.index.title");
        case BookPageType::Hero:
            return GetText(fmt::format("book.hero.title.{}", m_selectedTabIndex));
        case BookPageType::Gear:
            return GetText("book.gear.title");
        case BookPageType::GearSet:
            return GetText(fmt::format("book.gearSet.title.{}", m_selectedTabIndex));
        case BookPageType::Pet:
            return GetText(fmt::format("book.pet.title.{}", m_selectedTabIndex));
        case BookPageType::PetFetter:
            return GetText("book.petFetter.title");
    }
    return "";
}

void BookPage::SetupPageViewModels(int totalCount, int dataPerPage) {
    // Looked up and set up at the first use, then kept. If it is not found, the next call tries
    // again.
    if (!m_pageContainer) {
        m_pageContainer = FindPart<PageContainerView>("content/PageContainer");
        if (!m_pageContainer) return;
        m_pageContainer->Init();
    }
    m_pageContainer->Reset();
    m_pageContainer->ReloadPages({.totalDataCount = totalCount,
                                  .dataInOnePage = dataPerPage,
                                  .numInOnePage = NUMBERS_IN_ROW,
                                  .selectedColor = "#E2651F",
                                  .unselectedColor = "#8C5C33",
                                  .onPageChanged = [](const PageNumberModel& page) {
                                      // Page numbers count from 1 and the content views from 0, so
                                      // number 3 sends the PageIndex 2.
                                      SendContentChange("PageIndex", page.pageNum - 1);
                                  }});
}

// The constructors of these static objects register the components by name, without a call from
// elsewhere.
static const engine::RegisterComponent s_indexBookContentView =
    engine::ComponentFields<IndexBookContentView>("IndexBookContentView");
static const engine::RegisterComponent s_bookCollectionInfoView =
    engine::ComponentFields<BookCollectionInfoView>("BookCollectionInfoView");
static const engine::RegisterComponent s_bookPage = engine::ComponentFields<BookPage>("BookPage");
// Opens the book for Place::Book. Empty parameters are enough, as SetParams uses none.
static const Door s_bookPageDoor(Place::Book, [] { PageManager::OpenPage(PagePaths::Book, UiParams()); });

}  // namespace game
