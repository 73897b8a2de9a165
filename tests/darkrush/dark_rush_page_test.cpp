#include "app/identifies.h"
#include "darkrush/dark_rush_controller.h"
#include "darkrush/page_paths.h"
#include "engine/input/pointer.h"
#include "engine/ui/text.h"
#include "home/door.h"
#include "packer/work.h"
#include "proto/darkrush_config.pb.h"
#include "storage/config_access.h"
#include "tests/player/player_fixture.h"
#include "tests/ui/shipped_pages.h"
#include "ui/base_page.h"

namespace game {
namespace {

// Three stages, of which the second one is open.
class DarkRushPageTest : public PlayerFixture {
  protected:
    DarkRushPageTest() {
        tables.Write("PBBlackStageConfig", packer::ReadWhole("content/tables/PBBlackStageConfig.csv"));
        device.facts.timeZone = "Europe/Berlin";
    }
    void SetUp() override {
        SignIn();
        m_pages.Open();
        for (const int32_t id : {1, 2, 3})
            stages.push_back({.stageID = id,
                              .openDays = {DayOfWeek::Monday, DayOfWeek::Wednesday},
                              .refreshTime = "13:30",
                              .stageConfig = GetConfig<Torvane::Game::PBBlackStageConfig>(id),
                              .isOpen = id == 2});
    }
    void TearDown() override {
        m_pages.Close();
        SignOut();
        m_pages.PutAway();
    }

    void Open() {
        ItemMap parameters;
        parameters.Set(Identifies::DARK_RUSH_DATA, stages);
        Door::Enter(Place::DarkRush, parameters);
        engine.Frame(0.02);
    }
    static engine::Node* Find(const std::string& path) {
        return PageManager::GetPage(PagePaths::DarkRush)->root()->Find("content/DarkRushDetail/" + path);
    }
    static bool IsShown(const std::string& path) { return Find(path) && Find(path)->IsActiveInTree(); }
    static std::string Read(const std::string& path) {
        engine::Node* node = Find(path);
        return node && node->Get<engine::Text>() ? node->Get<engine::Text>()->GetText() : "nothing";
    }
    void TurnTo(const char* arrow) {
        engine::PointerInput::Click(*Find(arrow));
        engine::PointerInput::Click(*Find(arrow));  // while the stages move
        for (int frame = 0; frame < 40; ++frame) engine.Frame(0.02);
    }

    std::vector<DarkRushStageModel> stages;

  private:
    ShippedPages m_pages{engine, device};
};

TEST_F(DarkRushPageTest, BeginsWithTheStageOfTheDay) {
    Open();
    EXPECT_EQ(Read("stageTitle/title/Text"), "Monday blues");
    EXPECT_TRUE(IsShown("buttonInfo/open"));
    TurnTo("buttonRight");
    EXPECT_EQ(Read("stageTitle/title/Text"), "Tuesday sting");
    EXPECT_FALSE(IsShown("buttonRight"));
    EXPECT_FALSE(IsShown("buttonInfo/open"));
    EXPECT_EQ(Read("buttonInfo/openTime/Text"), "Open on Monday 14:30 , Wednesday 14:30")
        << "in his own time";
    TurnTo("buttonLeft");
    EXPECT_EQ(Read("stageTitle/title/Text"), "Monday blues") << "one step at a time";
}

}  // namespace
}  // namespace game
