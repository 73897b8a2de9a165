#include "app/localized_text.h"

#include <filesystem>
#include <fstream>

#include "app/gui_loading_bar.h"
#include "app/localization_service.h"
#include "engine/base/virtual_device.h"
#include "engine/draw/painter.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/ui/draw_context.h"
#include "engine/ui/text.h"
#include "tests/own_folder.h"

namespace game {
namespace {

namespace fs = std::filesystem;

struct LocalizedTextTest : testing::Test {
    LocalizedTextTest() {
        device.facts.builtInFolder = root;
        Write("English", "ok,OK");
        Write("Japanese", "ok,はい");
        LocalizationService::Instance().SetLanguage(LanguageInfo::English);
    }
    ~LocalizedTextTest() override {
        fs::remove_all(root / "Resources");
        LocalizationService::Instance().SetLanguage(LanguageInfo::English);
    }
    void Write(const std::string& language, const std::string& texts) const {
        const fs::path folder = root / "Resources/Localization" / language;
        fs::create_directories(folder);
        std::ofstream(folder / "app.csv") << texts;
    }
    engine::Text* MakeText(const char* file, const char* key) {
        engine::Node* node = engine::Node::Create("text");
        node->SetActive(false);
        auto* text = node->Add<engine::Text>();
        text->SetText("as designed");
        text->SetFontSize(30);
        auto* localized = node->Add<LocalizedText>();
        localized->File = file;
        localized->Key = key;
        node->Add<LocalizedTextFont>();
        node->SetActive(true);
        return text;
    }

    const OwnFolder own;
    const fs::path root = own.path;
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    engine::Engine engine;
};

TEST_F(LocalizedTextTest, FollowsTheLanguageAtOnce) {
    const auto* text = MakeText("app", "ok");
    const auto* unknown = MakeText("app", "missing");
    const auto* plain = MakeText("", "");
    EXPECT_EQ(text->GetText(), "OK");
    LocalizationService::Instance().SetLanguage(LanguageInfo::Japanese);
    EXPECT_EQ(text->GetText(), "はい");
    EXPECT_EQ(unknown->GetText(), "as designed");
    EXPECT_EQ(plain->GetText(), "as designed");
    text->GetNode().Destroy();
    engine.Frame(0.1);
    LocalizationService::Instance().SetLanguage(LanguageInfo::English);
}

TEST_F(LocalizedTextTest, FitsTextsBetweenEighteenAndTheDesignedSize) {
    const auto* text = MakeText("app", "ok");
    EXPECT_TRUE(text->GetStyle().isBestFit);
    EXPECT_EQ(text->GetStyle().font, engine::FontStyle::Bold);
    engine.Frame(0.1);
    EXPECT_EQ(text->GetStyle().minSize, 18);
    EXPECT_EQ(text->GetStyle().maxSize, 30);
}

TEST_F(LocalizedTextTest, LoadingBarRunsInRounds) {
    auto* bar = engine::Node::Create("bar")->Add<GUILoadingBar>();
    for (int i = 0; i < 3; ++i) engine.Frame(1);
    EXPECT_EQ(bar->GetProgress(), 0.75f);
    for (int i = 0; i < 2; ++i) engine.Frame(1);
    EXPECT_EQ(bar->GetProgress(), 0.25f);

    // A picture that is white on its left quarter only.
    engine::Pixels pixels = engine::MakePixels(4, 1);
    std::fill_n(pixels.bytes.data(), 4, uint8_t(255));
    engine::Sprite sprite{"bar", std::make_shared<engine::Picture>(pixels), 0, 0, 4, 1, {}};
    bar->loadBarTexture = std::make_shared<engine::Sprite>(sprite);
    const auto painter = engine::Painter::ForPicture(300, 200);
    painter->Clear({0, 0, 0, 255});
    engine::DrawContext context{*painter, {}, 1, 1, {}};
    bar->OnDraw(context);
    const engine::Pixels drawn = painter->ReadPicture();
    const auto brightness = [&drawn](int x, int y) {
        return int(drawn.bytes[size_t(y * drawn.width + x) * 4]);
    };
    EXPECT_LT(brightness(10 + 20, 112), 50) << "the window begins on the last quarter";
    EXPECT_GT(brightness(10 + 130, 112), 150) << "and goes on with the first";
    EXPECT_EQ(brightness(5, 112), 0);
    EXPECT_EQ(brightness(20, 80), 0);
}

}  // namespace
}  // namespace game
