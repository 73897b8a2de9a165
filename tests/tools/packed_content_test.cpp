#include <filesystem>

#include "engine/draw/picture.h"
#include "engine/files/bundle.h"
#include "engine/files/bundle_manifest.h"

namespace packer {
namespace {

const std::filesystem::path BUNDLES =
    std::filesystem::path(CONTENT_FOLDER) / "AssetBundles_BuildIn/Android.ab";

// What the packer has written, read the way the game reads it.
TEST(PackedContent, EverySpriteIsWhereTheManifestSaysAndEveryPictureDecodes) {
    const auto main = engine::Bundle::Open(BUNDLES / "Android.ab");
    ASSERT_TRUE(main) << "pack it first: cmake --build --preset game --target content";
    const auto text = (*main)->Read("AssetBundleManifest");
    ASSERT_TRUE(text);
    const auto manifest = engine::BundleManifest::FromText(*text);
    ASSERT_TRUE(manifest);
    ASSERT_FALSE(manifest->sprites.empty());

    std::map<std::string, std::shared_ptr<engine::Bundle>> bundles;
    std::map<const engine::Picture*, int> spritesOf;
    for (const auto& [name, place] : manifest->sprites) {
        auto& bundle = bundles[place.bundle];
        if (!bundle) {
            const auto opened = engine::Bundle::Open(BUNDLES / place.bundle);
            ASSERT_TRUE(opened) << opened.GetError().message;
            bundle = *opened;
        }
        const auto sheet = bundle->ReadSheet(place.sheet);
        ASSERT_TRUE(sheet) << sheet.GetError().message;
        const auto isIt = [&name = name](const engine::SpriteRef& sprite) { return sprite->name == name; };
        const auto sprite = std::find_if(sheet->begin(), sheet->end(), isIt);
        ASSERT_NE(sprite, sheet->end()) << name << " isn't on " << place.sheet;
        ++spritesOf[(*sprite)->picture.get()];
    }
    for (const auto& [picture, count] : spritesOf) EXPECT_GT(picture->GetPixels().width, 0);
}

}  // namespace
}  // namespace packer
