#include "battle/page_paths.h"
#include "battles/tables.h"
#include "engine/base/log.h"
#include "tests/ui/page_fixture.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

constexpr const char* TEST_PAGE = PAGE_PATH("ab_startup/BattleTest");

// Battles of test teams on their pages: all that players see, but without a player.
class BattlePagesTest : public PagesTest {
  protected:
    void SetUp() override {
        PagesTest::SetUp();
        battles::UseTables("content/tables");
        logWriter = engine::SetLogWriter([](engine::LogKind kind, std::string_view line) {
            if (kind != engine::LogKind::Info) complaints += std::string(line) + "\n";
        });
        complaints.clear();
    }
    void TearDown() override {
        engine::SetLogWriter(logWriter);
        PagesTest::TearDown();
    }
    // To its end, when the pages close. False when it takes longer than any battle may.
    bool Fight() {
        BasePage* page = PageManager::OpenPage(TEST_PAGE);
        RunFrames(2);
        Click(Part<ButtonCom>(page, "begin"));
        const auto isOpen = [] { return PageManager::IsPageOpened(PagePaths::PVEBattleLevel); };
        for (int frame = 0; frame < 20 * 60 * 10 && isOpen(); ++frame) engine.Frame(0.05);
        const bool isOver = !isOpen();
        PageManager::ClosePage(TEST_PAGE);
        RunFrames(2);
        return isOver;
    }
    size_t CountComponents() {
        std::vector<engine::Component*> found;
        for (const auto& root : engine.GetScene().GetRoots()) root->CollectBelow(found, true);
        return found.size();
    }

    static inline std::string complaints;
    engine::LogWriter logWriter;
};

// More of them behind a switch: BATTLES=100
TEST_F(BattlePagesTest, ComeToTheirEndAndLeaveNothingBehind) {
    const char* wanted = getenv("BATTLES");
    ASSERT_TRUE(Fight());
    const size_t before = CountComponents();
    for (int i = 1; i < (wanted ? atoi(wanted) : 3); ++i) {
        ASSERT_TRUE(Fight());
        ASSERT_EQ(CountComponents(), before);
    }
    EXPECT_EQ(complaints, "");
}

}  // namespace
}  // namespace game
