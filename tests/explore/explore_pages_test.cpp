#include "app/message_center.h"
#include "engine/input/pointer.h"
#include "engine/ui/text.h"
#include "explore/page_paths.h"
#include "tests/explore/explore_fixture.h"
#include "tests/ui/shipped_pages.h"
#include "ui/base_page.h"

namespace game {
namespace {

class ExplorePagesTest : public ExploreFixture {
  protected:
    void SetUp() override { m_pages.Open(); }
    void TearDown() override {
        m_pages.Close();
        SignOut();
        m_pages.PutAway();
    }

    void Open(const char* page, int32_t exploreId = 0) {
        UiParams parameters;
        parameters.Set("ExploreId", exploreId);
        PageManager::OpenPage(page, parameters);
        Rest();
    }
    void Rest() {
        for (int i = 0; i < 3; ++i) engine.Frame(0.02);
    }
    static engine::Node* Find(const char* page, const std::string& path) {
        BasePage* open = PageManager::GetPage(page);
        return open ? open->root()->Find(path) : nullptr;
    }
    static bool IsShown(const char* page, const std::string& path) {
        const engine::Node* node = Find(page, path);
        return node && node->IsActiveInTree();
    }
    static std::string Read(const char* page, const std::string& path) {
        engine::Node* node = Find(page, path);
        return node && node->Get<engine::Text>() ? node->Get<engine::Text>()->GetText() : "nothing";
    }
    void Tap(const char* page, const std::string& path) {
        engine::Node* node = Find(page, path);
        ASSERT_TRUE(node && node->IsActiveInTree()) << path;
        engine::PointerInput::Click(*node);
        Rest();
    }

  private:
    ShippedPages m_pages{engine, device};
};

constexpr const char* MAP = "content/tabview/TabBarViewController/Contents/content_1/";
constexpr const char* REQUIREMENTS = "content/content/bottom_panel/requireList/";

TEST_F(ExplorePagesTest, TheMapLeadsFromLandToLand) {
    const std::string map = MAP, about = map + "info/area/desc";
    const auto isLocked = [&](int area) {
        return IsShown(PagePaths::Adventure, fmt::format("{}map/area/area{}/lock", map, area));
    };
    Open(PagePaths::Adventure);
    EXPECT_THAT(Read(PagePaths::Adventure, about), testing::HasSubstr("open"));
    EXPECT_TRUE(IsShown(PagePaths::Adventure, map + "btns/unlock"));
    EXPECT_FALSE(isLocked(1)) << "its button stands there";
    EXPECT_TRUE(isLocked(2));

    journeys().UnlockExploreArea();
    MessageCenter::SendMessage(TypableMessage(MessageType::Explore_Task_Update));
    Rest();
    EXPECT_TRUE(IsShown(PagePaths::Adventure, map + "info/task")) << "the first journey is chosen";
    EXPECT_FALSE(isLocked(2));
    Tap(PagePaths::Adventure, map + "map/area/area3");
    EXPECT_EQ(Read(PagePaths::Adventure, about), "Nobody has found the way there yet.");
    Tap(PagePaths::Adventure, map + "map/area/area1");
    EXPECT_TRUE(IsShown(PagePaths::Adventure, map + "info/task"));
}

TEST_F(ExplorePagesTest, QuestsWaitForTheFirstLand) {
    Open(PagePaths::ExploreQuest);
    EXPECT_TRUE(IsShown(PagePaths::ExploreQuest, "content/noLand"));
    PageManager::ClosePage(PagePaths::ExploreQuest);
    journeys().UnlockExploreArea();
    Open(PagePaths::ExploreQuest);
    EXPECT_FALSE(IsShown(PagePaths::ExploreQuest, "content/noLand"));
}

// The journey asks for levels, then for two heroes of level 40 and one with six stars.
TEST_F(ExplorePagesTest, ATeamSeesWhatItEarnsBeforeItGoes) {
    journeys().UnlockExploreArea();
    const ExploreTaskModel& journey = Journey(101);
    Open(PagePaths::ExploreTeam, 101);
    const auto isMet = [](const std::string& condition) {
        return IsShown(PagePaths::ExploreTeam, REQUIREMENTS + condition + "/check");
    };
    const auto choose = [this](std::initializer_list<int32_t> heroes) {
        MessageCenter::SendMessage(
            TypableMessage(MessageType::Explore_Task_Hero_Select).Add("HeroList", Team(heroes)));
        Rest();
    };
    choose({11, 12});
    EXPECT_FALSE(isMet("item_0/conditionList/item_0"));
    Tap(PagePaths::ExploreTeam, "content/content/bottom_panel/btns/goBtn");
    EXPECT_TRUE(journey.IsWaiting());

    choose({15, 16});
    EXPECT_TRUE(isMet("item_0/conditionList/item_0"));
    EXPECT_EQ(Read(PagePaths::ExploreTeam, REQUIREMENTS + std::string("item_1/conditionList/item_0/value")),
              "2/2");
    EXPECT_TRUE(isMet("item_1/conditionList/item_1"));
    Tap(PagePaths::ExploreTeam, "content/content/bottom_panel/btns/goBtn");
    EXPECT_TRUE(journey.IsExploring());
    EXPECT_FALSE(PageManager::IsPageOpened(PagePaths::ExploreTeam));

    // Who is looked after is away; when they are back, there is nobody to look after.
    Open(PagePaths::ExploreTaskDetail, 101);
    EXPECT_TRUE(IsShown(PagePaths::ExploreTaskDetail, "content/heroList/hero_1"));
    EXPECT_FALSE(IsShown(PagePaths::ExploreTaskDetail, "content/heroList/hero_2"));
    Play(3600);
    Rest();
    EXPECT_FALSE(PageManager::IsPageOpened(PagePaths::ExploreTaskDetail));
}

}  // namespace
}  // namespace game
