#include "home/door.h"
#include "store/page_paths.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/ui/pages_fixture.h"

namespace game {
namespace {

class MarketPageTest : public PagesFixture<HeroesFixture> {
  protected:
    bool IsTabShown(const std::string& name) const {
        return market.IsShown("content/ScrollTabBarViewController/TabBar/" + name);
    }

    const PageOnScreen market{engine, PagePaths::Market};
};

// Buttons all over the game lead to a certain shop, also while the market is open already.
TEST_F(MarketPageTest, OpensAtTheShopThatIsAskedFor) {
    model().userLevel = 20;
    Keep();
    for (const auto& [index, title] : {std::pair(1, "Heroes"), std::pair(4, "Glory"), std::pair(0, "Gear")}) {
        ItemMap params;
        params.Set("MarketIndex", index);
        Door::Enter(Place::Market, params);
        market.Rest();
        EXPECT_EQ(market.Read("content/ribbon/Text"), title);
    }
    EXPECT_TRUE(IsTabShown("item_6")) << "the guild's";
    EXPECT_FALSE(IsTabShown("item_7")) << "who hasn't been on a journey can't buy for it";
}

}  // namespace
}  // namespace game
