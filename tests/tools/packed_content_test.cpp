#include <SDL_ttf.h>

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

// Texts change their font with their language; a page must not move for that.
TEST(PackedContent, AllFontsHaveLinesOfTheSameHeight) {
    constexpr int SIZE = 100;
    TTF_Init();
    for (const char* name : {"Regular.ttf", "Bold.ttf", "RegularWide.otf", "BoldWide.otf"}) {
        const std::string file = std::string(CONTENT_FOLDER) + "/Resources/Fonts/" + name;
        TTF_Font* const font = TTF_OpenFont(file.c_str(), SIZE);
        ASSERT_TRUE(font) << file;
        EXPECT_NEAR(TTF_FontHeight(font), SIZE * 1.2, 1.5) << name;
        const bool isWide = std::string_view(name).find("Wide") != std::string_view::npos;
        EXPECT_TRUE(TTF_GlyphIsProvided32(font, U'Ä'));
        EXPECT_EQ(TTF_GlyphIsProvided32(font, U'英') != 0, isWide) << name;
        TTF_CloseFont(font);
    }
}

}  // namespace
}  // namespace packer
