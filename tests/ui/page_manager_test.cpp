/*
 * Checks how the page manager stacks, hides, reuses and closes pages. One page path is opened
 * under several tags, each tag standing for a page of its own, and the results are read from
 * canvas sorting orders, the topmost page and the recorded open and close messages. In these cases
 * ordinary pages start at order 14 and a further opening adds 4, so an expected number tells how
 * many openings came before it.
 */
#include "ui/page_manager.h"

#include "app/identifies.h"
#include "engine/base/log.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "tests/ui/page_fixture.h"
#include "ui/page_paths.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

using testing::ElementsAre;

// The cases rely on the canvas, because OrderOf reads the sorting order from it.
constexpr const char* PAGE = PagePaths::WaitForResponse;  // any page with a canvas of its own

// Records open and close messages as text in the order they arrive. The listeners are added after
// the base SetUp, which initialises the MessageCenter. They hold this, and the base TearDown still
// closes pages before it removes them, so messages may grow until then.
class PageManagerTest : public PagesTest {
  protected:
    void SetUp() override {
        PagesTest::SetUp();
        MessageCenter::AddListener(MessageType::View_OnOpenPage, [this](Message& message) {
            messages.push_back("open " + message.Get<std::string>(Identifies::OPEN_PAGE_TAG));
        });
        MessageCenter::AddListener(MessageType::View_OnClosePage, [this](Message& message) {
            messages.push_back("close " + message.Get<std::string>(Identifies::CLOSE_PAGE_TAG));
        });
    }
    static int OrderOf(BasePage* page) { return page->HandleCanvas()->GetSortingOrder(); }
    static BasePage* Open(const char* tag) { return PageManager::OpenPage(PAGE, nullptr, false, tag); }

    std::vector<std::string> messages;
};

TEST_F(PageManagerTest, EachOpeningComesToLieAboveTheOthers) {
    BasePage* first = Open("1");
    EXPECT_EQ(OrderOf(first), 14);
    BasePage* second = Open("2");
    EXPECT_EQ(OrderOf(second), 18);
    EXPECT_NE(first, second) << "two tags are two pages";
    // Opening a tag that is already open returns the same page but lifts it from 14 to 22, above
    // the second at 18, and is announced as an opening again.
    EXPECT_EQ(Open("1"), first);
    EXPECT_EQ(OrderOf(first), 22);
    EXPECT_TRUE(PageManager::IsPageTopest(PageManager::GetPagePath(PAGE, "1")));
    EXPECT_EQ(PageManager::OpenedPageCount(), 2);
    PageManager::ClosePage(PAGE, "1");
    // Closing the page at 22 doesn't free that number for the next one.
    EXPECT_EQ(OrderOf(Open("3")), 26) << "above the newest page that is left, with room";
    EXPECT_THAT(messages, ElementsAre("open 1", "open 2", "open 1", "close 1", "open 3"));
    PageManager::CloseAllPage();
    // With everything closed the orders start afresh, so they don't climb for as long as the game
    // runs.
    EXPECT_EQ(OrderOf(Open("4")), 14);
}

TEST_F(PageManagerTest, ClosingAllEndsAlsoWhereEachCloseOpensAnother) {
    Open("1");
    Open("2");
    int opened = 0;
    MessageCenter::AddListener(MessageType::View_OnClosePage, [&](Message&) {
        // The limit of 100 only keeps a failure from looping without end. Two openings mean that
        // two closes were announced, those of the pages open at the start, and that the new ones
        // weren't closed in turn.
        if (opened < 100) Open(("new " + std::to_string(++opened)).c_str());
    });
    PageManager::CloseAllPage();
    // The listener refers to the local counter, and TearDown closes all pages after this function
    // has returned, so it has to be removed here.
    MessageCenter::RemoveAllListeners();
    EXPECT_EQ(opened, 2);
    EXPECT_FALSE(PageManager::IsPageOpened(PAGE, "1") || PageManager::IsPageOpened(PAGE, "2"));
}

TEST_F(PageManagerTest, OverlaysKeepTheirOwnOrder) {
    // The third argument asks for an overlay, which gets 900. The next ordinary page still gets
    // 14, so overlays don't push up the ordinary count.
    BasePage* page = PageManager::OpenPage(PAGE, nullptr, true);
    EXPECT_EQ(OrderOf(page), 900);
    EXPECT_EQ(page->HandleCanvas()->GetMode(), engine::CanvasMode::Overlay);
    EXPECT_EQ(OrderOf(Open("normal")), 14);
    EXPECT_EQ(OrderOf(Open("above")), 18);
    // The page is already open as an ordinary one, so asking for an overlay now moves it on in the
    // ordinary count, from 14 past 18 to 22, and not to 900.
    EXPECT_EQ(OrderOf(PageManager::OpenPage(PAGE, nullptr, true, "normal")), 22)
        << "not below the newer page";
}

TEST_F(PageManagerTest, ASoftCloseOnlyHides) {
    BasePage* hidden = Open("1");
    BasePage* other = Open("2");
    // GetLayer gives an index while the camera keeps a bit mask, hence the shift. The bit must
    // last until the last visible page on the layer is hidden.
    const uint32_t layer = 1u << other->GetNode().GetLayer();
    PageManager::ClosePage(PAGE, "1", true);
    EXPECT_FALSE(PageManager::IsPageOpened(PAGE, "1"));
    EXPECT_FALSE(hidden->HandleCanvas()->IsEnabled());
    EXPECT_TRUE(PageManager::uiCamera()->GetLayers() & layer) << "the other page on the layer stays in sight";
    PageManager::ClosePage(PAGE, "2", true);
    EXPECT_FALSE(PageManager::uiCamera()->GetLayers() & layer);
    // A softly closed page no longer counts as opened but keeps its place in the stack, so it can
    // still be named as the topmost.
    EXPECT_EQ(PageManager::GetTopestPage(), PageManager::GetPagePath(PAGE, "2"));
    EXPECT_EQ(Open("1"), hidden);
    EXPECT_TRUE(hidden->HandleCanvas()->IsActive());
    EXPECT_TRUE(PageManager::uiCamera()->GetLayers() & layer);
}

// Closing an unknown tag still sends its close message, and sends it twice, so listeners must cope
// with a repeat and with a page they never saw open.
TEST_F(PageManagerTest, ClosingWhatIsntOpenIsToldTwice) {
    Open("1");
    messages.clear();
    PageManager::ClosePage(PAGE, "2");
    EXPECT_THAT(messages, ElementsAre("close 2", "close 2"));
    EXPECT_EQ(PageManager::OpenedPageCount(), 1);
}

TEST_F(PageManagerTest, APageThatWasDestroyedUnclosedIsNoLongerOnTop) {
    Open("1");
    Open("2")->GetNode().Destroy();
    // The destroyed page is skipped at once, before a frame has run.
    EXPECT_EQ(PageManager::GetTopestPage(), PageManager::GetPagePath(PAGE, "1"));
    RunFrames(1);
    PageManager::CloseTopestPage();
    // One close empties the count, so the destroyed page isn't left behind in it.
    EXPECT_EQ(PageManager::OpenedPageCount(), 0);
    EXPECT_EQ(OrderOf(Open("3")), 14);
}

TEST_F(PageManagerTest, ToastsAreNeverTheTopPage) {
    Open("1");
    TinyTipsPage::ShowTips("saved");
    TinyTipsPage::ShowTips("saved again");
    EXPECT_EQ(PageManager::GetTopestPage(), PageManager::GetPagePath(PAGE, "1"));
    PageManager::CloseTopestPage();
    EXPECT_EQ(PageManager::GetTopestPage(), "");
    PageManager::CloseTopestPage();
    // Both toasts are still open: closing the topmost page passes them over even when nothing else
    // is left, and CloseAllPage is what takes them away.
    EXPECT_EQ(PageManager::OpenedPageCount(), 2);
    PageManager::CloseAllPage();
    EXPECT_EQ(PageManager::OpenedPageCount(), 0);
}

TEST_F(PageManagerTest, APreloadedPageWaitsForItsFirstOpening) {
    ASSERT_TRUE(PageManager::SyncPreloadPage(PAGE));
    const engine::Node* waiting = PageManager::GetPreloadPageNode(PAGE);
    ASSERT_TRUE(PageManager::SyncPreloadPage(PAGE));
    EXPECT_EQ(PageManager::GetPreloadPageNode(PAGE), waiting) << "no second one is made";
    // The preload was made without a tag, yet the first opening takes it whatever its tag. The
    // second opening finds none waiting and gets a new node.
    EXPECT_EQ(&Open("1")->GetNode(), waiting);
    EXPECT_TRUE(waiting->IsActiveInTree());
    EXPECT_NE(&Open("2")->GetNode(), waiting);
}

TEST_F(PageManagerTest, AMissingPageChangesNothing) {
    // Drops whatever is logged while the bad paths are tried: an empty one, a bare folder and a
    // full path to a page that doesn't exist.
    engine::SetLogWriter([](engine::LogKind, std::string_view) {});
    for (const char* path :
         {"", "ab_ui/", "Assets/_MarchlitQuest/Res/AssetBundles_BuildIn/ab_ui/NoSuchPage.prefab"}) {
        EXPECT_EQ(PageManager::OpenPage(path), nullptr);
        EXPECT_FALSE(PageManager::SyncPreloadPage(path));
    }
    engine::SetLogWriter({});
    EXPECT_TRUE(messages.empty());
    // Still the first order, so the failed openings used up none.
    EXPECT_EQ(OrderOf(Open("1")), 14);
}

}  // namespace
}  // namespace game
