#include "skins/skin_wardrobe.h"

#include "tests/player/player_fixture.h"

namespace game {
namespace {

using SkinWardrobeTest = PlayerFixture;

TEST_F(SkinWardrobeTest, EachSkinStrengthensOnceWhoeverMayWearIt) {
    constexpr int32_t MAGES = 2, HEALTH = 11;
    tables.Write("PBSkinAttributeConfig",
                 "SkinPartID,SkinPartClassID,SkinAttributeID,SkinAttributeValue\n7,2,11,5\n8,2,11,3\n");
    SignIn();
    player<SkinWardrobe>().ObtainSkin({7});
    player<SkinWardrobe>().ObtainSkin({7, 8});
    EXPECT_EQ(model().SkinAttr[MAGES][HEALTH], 5 + 3);
    SignIn();
    EXPECT_EQ(model().SkinAttr[MAGES][HEALTH], 5 + 3);
}

}  // namespace
}  // namespace game
