#include "app/message_center.h"
#include "explore/page_paths.h"
#include "tests/explore/explore_fixture.h"
#include "tests/heard.h"
#include "tests/ui/pages_fixture.h"

namespace game {
namespace {

class ExplorePagesTest : public PagesFixture<ExploreFixture> {
  protected:
    static void OpenJourney(const PageOnScreen& page, int32_t exploreId) {
        UiParams parameters;
        parameters.Set("ExploreId", exploreId);
        page.Open(parameters);
    }

    const PageOnScreen lands{engine, PagePaths::Adventure}, quests{engine, PagePaths::ExploreQuest},
        team{engine, PagePaths::ExploreTeam}, edit{engine, PagePaths::ExploreHeroEdit},
        choice{engine, PagePaths::ExploreHeroSelect}, detail{engine, PagePaths::ExploreTaskDetail};
};

constexpr const char* MAP = "content/tabview/TabBarViewController/Contents/content_1/";
constexpr const char* REQUIREMENTS = "content/content/bottom_panel/requireList/";

TEST_F(ExplorePagesTest, TheMapLeadsFromLandToLand) {
    const std::string map = MAP, about = map + "info/area/desc";
    const auto isLocked = [&](int area) {
        return lands.IsShown(fmt::format("{}map/area/area{}/lock", map, area));
    };
    lands.Open();
    EXPECT_THAT(lands.Read(about), testing::HasSubstr("open"));
    EXPECT_TRUE(lands.IsShown(map + "btns/unlock"));
    EXPECT_FALSE(isLocked(1)) << "its button stands there";
    EXPECT_TRUE(isLocked(2));

    journeys().UnlockExploreArea();
    MessageCenter::SendMessage(TypableMessage(MessageType::Explore_Task_Update));
    lands.Rest();
    EXPECT_TRUE(lands.IsShown(map + "info/task")) << "the first journey is chosen";
    EXPECT_FALSE(isLocked(2));
    lands.Tap(map + "map/area/area3");
    EXPECT_EQ(lands.Read(about), "Nobody has found the way there yet.");
    lands.Tap(map + "map/area/area1");
    EXPECT_TRUE(lands.IsShown(map + "info/task"));
}

TEST_F(ExplorePagesTest, QuestsWaitForTheFirstLand) {
    quests.Open();
    EXPECT_TRUE(quests.IsShown("content/noLand"));
    PageManager::ClosePage(PagePaths::ExploreQuest);
    journeys().UnlockExploreArea();
    quests.Open();
    EXPECT_FALSE(quests.IsShown("content/noLand"));
}

// The journey asks for levels, then for two heroes of level 40 and one with six stars.
TEST_F(ExplorePagesTest, ATeamSeesWhatItEarnsBeforeItGoes) {
    journeys().UnlockExploreArea();
    const ExploreTaskModel& journey = Journey(101);
    OpenJourney(team, 101);
    const auto isMet = [this](const std::string& condition) {
        return team.IsShown(REQUIREMENTS + condition + "/check");
    };
    const auto choose = [this](std::initializer_list<int32_t> heroes) {
        MessageCenter::SendMessage(
            TypableMessage(MessageType::Explore_Task_Hero_Select).Add("HeroList", Team(heroes)));
        team.Rest();
    };
    choose({11, 12});
    EXPECT_FALSE(isMet("item_0/conditionList/item_0"));
    team.Tap("content/content/bottom_panel/btns/goBtn");
    EXPECT_TRUE(journey.IsWaiting());

    choose({15, 16});
    EXPECT_TRUE(isMet("item_0/conditionList/item_0"));
    EXPECT_EQ(team.Read(REQUIREMENTS + std::string("item_1/conditionList/item_0/value")), "2/2");
    EXPECT_TRUE(isMet("item_1/conditionList/item_1"));
    team.Tap("content/content/bottom_panel/btns/goBtn");
    EXPECT_TRUE(journey.IsExploring());
    EXPECT_FALSE(team.IsOpen());

    // Who is looked after is away; when they are back, there is nobody to look after.
    OpenJourney(detail, 101);
    EXPECT_TRUE(detail.IsShown("content/heroList/hero_1"));
    EXPECT_FALSE(detail.IsShown("content/heroList/hero_2"));
    Play(3600);
    team.Rest();
    EXPECT_FALSE(detail.IsOpen());
}

TEST_F(ExplorePagesTest, TheTouchedPlaceGetsTheNextHero) {
    const Heard heard{MessageType::Explore_Task_Hero_Select};
    Journey(101);
    OpenJourney(team, 101);
    for (const auto& [touched, sent] :
         {std::pair(0, Team({16, 12})), {1, Team({11, 16})}, {3, Team({11, 12, 16})}}) {
        MessageCenter::SendMessage(
            TypableMessage(MessageType::Explore_Task_Hero_Select).Add("HeroList", Team({11, 12})));
        const std::string place = fmt::format("top_panel/heroList/icon_{}", touched);
        team.Tap("content/content/" + place);
        choice.Tap("content/right_panel/hero_CollectionView/Viewport/Content/Cell_1");
        EXPECT_TRUE(edit.IsShown("content/" + place + "/remove_btn")) << touched;
        edit.Tap("content/top_panel/okBtn");
        EXPECT_EQ(heard.Find(MessageType::Explore_Task_Hero_Select)->Get<ExploreTeams::Uuids>("HeroList"),
                  sent)
            << touched;
    }
}

}  // namespace
}  // namespace game
