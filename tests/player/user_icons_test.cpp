#include "player/user_icons.h"

#include "assets/asset_manager.h"
#include "assets/sprite_cache.h"
#include "engine/scene/node.h"
#include "engine/ui/icon_text.h"
#include "tests/assets/bundles_fixture.h"
#include "tests/scripted_tables.h"

namespace game {
namespace {

class UserIconsTest : public BundlesTest {
  protected:
    void SetUp() override {
        BundlesTest::SetUp();
        WriteSheets(
            BuiltIn("ab_ui.ab"),
            {{"icons.png",
              {"all", "warrior", "card", "icon_hat_classify_l", "currency_icon_0", "currency_icon_1"}}});
        const auto bundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName("ab_ui.ab");
        SpriteCache::CacheSpritesInSheet(*bundle, "icons");
    }

    ScriptedTables tables{{"PBClassConfig", "ClassID,ClassTypeID\n11,1\n12,7\n"},
                          {"PBClassTypeConfig",
                           "ClassTypeID,ClassTypeIconID,ClassIconBackground\n0,all,card\n1,warrior,card\n"}};
};

TEST_F(UserIconsTest, ClassesLookLikeTheirType) {
    const auto sprite = [](const char* name) { return SpriteCache::GetSprite(name); };
    ASSERT_TRUE(sprite("warrior"));
    EXPECT_EQ(UserIcons::GetClassSprite(11), sprite("warrior"));
    EXPECT_EQ(UserIcons::GetClassTypeSprite(11), sprite("warrior"));
    EXPECT_EQ(UserIcons::GetClassTypeSprite(0), sprite("all")) << "class 0 stands for all";
    EXPECT_EQ(UserIcons::GetClassSprite(0), nullptr) << "but no class has that id";
    EXPECT_EQ(UserIcons::GetClassTypeBackgroundSprite(0), sprite("card"));
    EXPECT_EQ(UserIcons::GetClassSprite(12), nullptr) << "its type isn't there";
    EXPECT_EQ(UserIcons::GetSkinPartIcon(2), sprite("icon_hat_classify_l"));
    EXPECT_EQ(UserIcons::GetSkinPartIcon(5), nullptr);
}

TEST_F(UserIconsTest, ATextKeepsItsFirstIcons) {
    auto& text = *engine::Node::Create("price")->Add<engine::IconText>();
    UserIcons::SetCurrencyTextWithIconConfig(text);
    UserIcons::SetClassTextWithIconConfig(text);
    ASSERT_EQ(text.GetIcons().size(), 2u) << "as many as the sheet has";
    EXPECT_EQ(text.GetIcons()[1],
              std::pair(std::string("name1_currency_icon"), SpriteCache::GetSprite("currency_icon_1")));

    auto& classes = *engine::Node::Create("classes")->Add<engine::IconText>();
    UserIcons::SetClassTextWithIconConfig(classes);
    ASSERT_EQ(classes.GetIcons().size(), 3u);
    EXPECT_EQ(classes.GetIcons()[0].first, "name0_class_icon");
    EXPECT_EQ(classes.GetIcons()[2].first, "name12_class_icon");
}

}  // namespace
}  // namespace game
