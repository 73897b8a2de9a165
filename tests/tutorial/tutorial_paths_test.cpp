#include "tutorial/tutorial_paths.h"

#include "engine/base/text_values.h"
#include "engine/scene/template.h"
#include "tests/ui/page_fixture.h"

namespace game {
namespace {

using TutorialPathsTest = PagesTest;

// What lists and price buttons make by themselves, when they are filled.
bool IsMadeByCode(std::string_view name) {
    return name.starts_with("Cell_") || name.starts_with("button_") || name.starts_with("icon_") ||
           name == "item_0" || name == "PriceContent";
}

// A page that isn't built yet is missed by nobody.
TEST_F(TutorialPathsTest, EveryPageHasWhatTheFingerPointsAt) {
    int found = 0;
    for (const char* path : TutorialPaths::ALL) {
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
                if (!source) break;
                next = source->Instantiate(node);
                ++found;
            }
            ASSERT_TRUE(next) << path << " has no " << name;
            node = next;
        }
    }
    EXPECT_GT(found, 0);
}

}  // namespace
}  // namespace game
