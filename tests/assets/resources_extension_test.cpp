/*
 * Checks that a sprite is found in a sheet below the Resources folder whether or not the names
 * carry their ending, and that an unknown sprite or sheet gives null.
 */
#include "assets/resources_extension.h"

#include <fstream>

#include "engine/base/virtual_device.h"
#include "engine/draw/picture.h"
#include "engine/files/sprite_table.h"
#include "tests/own_folder.h"

namespace game {
namespace {

TEST(ResourcesExtensionTest, FindsSpritesOfASheetWithAndWithoutTheirEnding) {
    engine::VirtualDevice device;
    const engine::DeviceScope scope(device);
    const OwnFolder own;
    device.facts.builtInFolder = own.path;
    const auto folder = device.facts.builtInFolder / "Resources" / "Sheets";
    std::filesystem::create_directories(folder);
    // Two pixels side by side, one red and one green, with four bytes each. Every sprite is one
    // pixel wide, so its x alone tells which was found.
    ASSERT_TRUE(engine::SavePicture({2, 1, {255, 0, 0, 255, 0, 255, 0, 255}}, folder / "logo.png"));
    std::ofstream(folder / "logo.png.sprites")
        << engine::WriteSpriteTable({{"left.png", nullptr, 0, 0, 1, 1}, {"right", nullptr, 1, 0, 1, 1}});

    // The endings are crossed on purpose: left.png in the table is asked for as left, and right as
    // right.png.
    for (const auto& [sheet, sprite, x] :
         {std::tuple("Sheets/logo", "left", 0), {"Sheets/logo.png", "right.png", 1}}) {
        const engine::SpriteRef found = ResourcesExtension::LoadSpriteFromSheet(sheet, sprite);
        ASSERT_TRUE(found) << sprite;
        EXPECT_EQ(found->x, x);
        // The sprite refers to the picture of the whole sheet, two pixels wide, and not to a
        // cut-out.
        EXPECT_EQ(found->picture->GetPixels()->width, 2);
    }
    EXPECT_EQ(ResourcesExtension::LoadSpriteFromSheet("Sheets/logo", "middle"), nullptr);
    EXPECT_EQ(ResourcesExtension::LoadSpriteFromSheet("Sheets/none", "left"), nullptr);
}

}  // namespace
}  // namespace game
