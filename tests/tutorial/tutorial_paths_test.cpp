#include "tutorial/tutorial_paths.h"

#include <set>

#include "engine/base/text_values.h"
#include "engine/scene/template.h"
#include "proto/tutorial_config.pb.h"
#include "storage/config_access.h"
#include "tests/ui/page_fixture.h"
#include "tutorial/guide_targets.h"

namespace game {
namespace {

class TutorialPathsTest : public PagesTest {
  protected:
    TutorialPathsTest() { ConfigTables::SetReader({}); }
    ~TutorialPathsTest() override { ConfigTables::SetReader({}); }

    // Of all steps in the game's own table.
    static std::set<std::string> GetPaths() {
        std::set<std::string> paths;
        for (const auto& guide : GetAllConfigs<Torvane::Game::PBGuideConfig>())
            paths.insert(GuideTargets::GetHeroToChoose(guide.guideid())
                             ? TutorialPaths::PVE_TEAM_SELECT_CONTENT_PATH
                             : GuideTargets::GetPath(guide.guideid()));
        paths.erase("");
        return paths;
    }
    // What lists and price buttons make by themselves, when they are filled.
    static bool IsMadeByCode(std::string_view name) {
        return name.starts_with("Cell_") || name.starts_with("button_") || name.starts_with("icon_") ||
               name == "item_0" || name == "PriceContent";
    }
};

TEST_F(TutorialPathsTest, EveryPageHasWhatTheFingerPointsAt) {
    const std::set<std::string> paths = GetPaths();
    EXPECT_GT(paths.size(), 40u);
    for (const std::string& path : paths) {
        engine::Node* node = engine::Node::Create("stage");
        node->SetActive(false);
        std::string_view template_;
        for (const std::string_view name : engine::Split(path, '/')) {
            if (IsMadeByCode(name)) break;
            engine::Node* next = node->Find(name);
            // A page, or what an alert shows.
            if (!next && (template_.empty() || name.ends_with("(Clone)"))) {
                template_ = name.substr(0, name.find('('));
                const auto source = assets.FindTemplate(template_);
                ASSERT_TRUE(source) << template_;
                next = source->Instantiate(node);
            }
            ASSERT_TRUE(next) << path << " has no " << name;
            node = next;
        }
    }
}

}  // namespace
}  // namespace game
