#include "store/page_paths.h"
#include "tests/heroes/hero_pages_fixture.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

class MarketPageTest : public HeroPagesFixture {
  protected:
    static std::string GetTitle() {
        BasePage* page = PageManager::GetPage(PagePaths::Market);
        const auto* title = page ? page->root()->Find<engine::Text>("content/ribbon/Text") : nullptr;
        return title ? title->GetText() : "no page";
    }
    static bool IsTabShown(const char* name) {
        BasePage* page = PageManager::GetPage(PagePaths::Market);
        const engine::Node* tab = page ? TransformExtension::FindDeepChild(*page->root(), name) : nullptr;
        return tab && tab->IsActive();
    }
};

// Buttons all over the game lead to a certain shop, also while the market is open already.
TEST_F(MarketPageTest, OpensAtTheShopThatIsAskedFor) {
    model().userLevel = 20;
    for (const auto& [index, title] : {std::pair(1, "Heroes"), std::pair(4, "Glory"), std::pair(0, "Gear")}) {
        ItemMap params;
        params.Set("MarketIndex", index);
        Door::Enter(Place::Market, params);
        engine.Frame(0.02);
        engine.Frame(0.02);
        EXPECT_EQ(GetTitle(), title);
    }
    EXPECT_TRUE(IsTabShown("item_6")) << "the guild's";
    EXPECT_FALSE(IsTabShown("item_7")) << "who hasn't been on a journey can't buy for it";
}

}  // namespace
}  // namespace game
