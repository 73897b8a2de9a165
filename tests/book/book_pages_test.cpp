#include "book/page_paths.h"
#include "engine/ui/image.h"
#include "tests/heroes/hero_pages_fixture.h"

namespace game {
namespace {

class BookPagesTest : public HeroPagesFixture {
  protected:
    BookPagesTest() {
        for (const char* name :
             {"PBBookQuestConfig", "PBCollectionConfig", "PBPrivilegeConfig", "PBHeroBookConfig",
              "PBGearBookConfig", "PBPetBookConfig", "PBPetBandConfig", "PBPetConfig"})
            tables.Write(name, packer::ReadWhole(std::string("content/tables/") + name + ".csv"));
    }
    void SetUp() override {
        HeroPagesFixture::SetUp();
        Door::Enter(Place::Book);
        Rest();
    }
    void Rest(int frames = 3) {
        for (int i = 0; i < frames; ++i) engine.Frame(0.02);
    }
    static engine::Node* Find(const std::string& path, const char* page = PagePaths::Book) {
        BasePage* open = PageManager::GetPage(page);
        return open ? open->root()->Find(path) : nullptr;
    }
    static bool IsShown(const std::string& path, const char* page = PagePaths::Book) {
        const engine::Node* node = Find(path, page);
        return node && node->IsActiveInTree();
    }
    static std::string Read(const std::string& path, const char* page = PagePaths::Book) {
        engine::Node* node = Find(path, page);
        return node && node->Get<engine::Text>() ? node->Get<engine::Text>()->GetText() : "nothing";
    }
    static std::string ReadTitle() { return Read("content/title/Text"); }
    void Tap(const std::string& path, const char* page = PagePaths::Book) {
        engine::Node* node = Find(path, page);
        ASSERT_TRUE(node && node->IsActiveInTree()) << path;
        engine::PointerInput::Click(*node);
        Rest();
    }
    static int CountCells(const std::string& grid) {
        int count = 0;
        while (IsShown(fmt::format("{}/item_{}", grid, count))) ++count;
        return count;
    }
};

TEST_F(BookPagesTest, LeadsFromTheIndexIntoTheBooksAndBack) {
    EXPECT_EQ(ReadTitle(), "Collection book");
    EXPECT_TRUE(IsShown("content/indexBook"));
    EXPECT_EQ(CountCells("content/tabView"), 0);
    Tap("content/indexBook/gearBtn");
    EXPECT_TRUE(IsShown("content/gearBook"));

    // Sets stand in a book of their own, behind the same tabs.
    Tap("content/tabView/item_2");
    EXPECT_TRUE(IsShown("content/gearSetBook"));
    EXPECT_FALSE(IsShown("content/gearBook"));
    EXPECT_EQ(ReadTitle(), "Sets for guardians");
    EXPECT_EQ(CountCells("content/gearSetBook/Content/Grid"), 1);
    Tap("content/tabView/item_0");
    EXPECT_TRUE(IsShown("content/gearBook"));
    EXPECT_EQ(CountCells("content/gearBook/Content/Grid"), 16);

    Tap("close");
    EXPECT_TRUE(IsShown("content/indexBook"));
    Tap("close");
    EXPECT_FALSE(PageManager::IsPageOpened(PagePaths::Book));
}

TEST_F(BookPagesTest, FriendshipsBelongToNoTab) {
    Tap("content/indexBook/petBtn");
    Tap("content/petBook/FetterBtn");
    EXPECT_EQ(ReadTitle(), "Pet friendships");
    EXPECT_EQ(CountCells("content/petFetterBook/Content/Grid"), 2);
    Tap("content/tabView/item_1");
    EXPECT_TRUE(IsShown("content/petBook"));
    EXPECT_EQ(ReadTitle(), "Common pets");
}

TEST_F(BookPagesTest, TurnsThePagesOfAClass) {
    const std::string grid = "content/heroBook/Content/Grid";
    player<HeroController>().ObtainHeroModel(11);
    Tap("content/indexBook/heroBtn");
    EXPECT_EQ(CountCells(grid), 9);
    EXPECT_FALSE(Find(grid + "/item_0/avatar")->Get<engine::Image>()->IsGrey());
    Tap("content/PageContainer/Root/Pages/Right");
    EXPECT_EQ(CountCells(grid), 9);
    EXPECT_TRUE(Find(grid + "/item_0/avatar")->Get<engine::Image>()->IsGrey()) << "the tenth, whom he lacks";
    Tap("content/tabView/item_3");
    EXPECT_EQ(CountCells(grid), 3) << "archers, from their first page on";

    // The arrows of a hero's page lead through the archers alone.
    Tap(grid + "/item_0");
    const char* page = PagePaths::HeroBookDetail;
    EXPECT_EQ(Read("content/profile/own", page), "Yours");
    EXPECT_FALSE(IsShown("content/leftButton", page));
    Tap("content/rightButton", page);
    EXPECT_EQ(Read("content/profile/own", page), "Not met yet");
    Tap("content/rightButton", page);
    EXPECT_FALSE(IsShown("content/rightButton", page));
}

TEST_F(BookPagesTest, AClaimedQuestMakesRoomForTheNextOfItsChain) {
    const std::string tabs = "content/tabview/TabBarViewController/";
    const std::string rows = tabs + "Contents/content_2/heroQuest/CollectionView/Viewport/Content/";
    const char* page = PagePaths::HeroBookDetail;
    const auto read = [&](int row) { return Read(fmt::format("{}Cell_{}/desc/Text", rows, row), page); };
    player<HeroController>().ObtainHeroModel(11);
    Tap("content/indexBook/heroBtn");
    Tap("content/heroBook/Content/Grid/item_0");
    Tap(tabs + "TabBar/item_2", page);
    const std::string met = read(1);
    Tap(rows + "Cell_1/info/state/completeButton", page);
    EXPECT_NE(read(1), met);
    EXPECT_EQ(read(4), met) << "behind those that are still to be done";
}

TEST_F(BookPagesTest, ALevelPaysOnceAndTheRowRollsOn) {
    const std::string info = "content/tabview/TabBarViewController/Contents/content_1/privilegeInfo/";
    const char* page = PagePaths::BookOverview;
    player<Wallet>().EarnCurrency(CurrencyType::HERO_COLLECT_POINT, 200, true);
    Tap("content/indexBook/heroBtn");
    Tap("content/CollectionInfo");
    EXPECT_EQ(Read("content/profile/progress/progressText", page), "50/210") << "from the first level on";
    EXPECT_FALSE(IsShown(info + "leftButton", page));
    Tap(info + "info/getBtn", page);
    EXPECT_FALSE(IsShown(info + "info/getBtn", page));

    Tap(info + "rightButton", page);
    Tap(info + "rightButton", page);  // while it rolls
    Rest(40);
    EXPECT_EQ(Read(info + "title/Text", page), "Hero collector - Level 2");
    EXPECT_TRUE(IsShown(info + "leftButton", page));
    EXPECT_FALSE(IsShown(info + "info/getBtn", page)) << "not reached yet";
}

}  // namespace
}  // namespace game
