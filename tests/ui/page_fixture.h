#pragma once
#include "app/message_center.h"
#include "assets/packed_assets.h"
#include "engine/input/pointer.h"
#include "engine/scene/scene.h"
#include "engine/ui/scene_view.h"
#include "player/currency_price_model.h"
#include "tests/assets/packed_sprites_fixture.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"
#include "ui/page_paths.h"
#include "ui/ui_player.h"

namespace game {

// The open alert with this tag.
inline BasePage* GetAlert(const std::string& tag) {
    return PageManager::GetPage(PageManager::GetPagePath(PagePaths::Alert, tag));
}

// The game's own pages, opened by the page manager, with a signed-in player whom a test can make as it likes.
class PagesTest : public PackedSpritesTest, public UiPlayer {
  protected:
    void SetUp() override {
        PackedSpritesTest::SetUp();
        engine.SetAssets(&assets);
        LocalizationService::Instance().ReadFiles();
        MessageCenter::Init();
        PageManager::Init();
        UiPlayer::SetCurrent(this);
    }
    void TearDown() override {
        PageManager::CloseAllPage();
        UiPlayer::SetCurrent(nullptr);
        MessageCenter::RemoveAllListeners();
        ForgetTexts();
    }

    void RunFrames(int count) {
        for (int i = 0; i < count; ++i) engine.Frame(0.02);
    }
    void RunSeconds(double seconds) { RunFrames(int(seconds / 0.02 + 0.5)); }
    // What the player sees at a path below the page's root.
    template <class T>
    static T* Part(BasePage* page, const char* path) {
        return page ? page->root()->Find<T>(path) : nullptr;
    }
    static void Click(const engine::Component* component) {
        ASSERT_TRUE(component) << "nothing to click";
        engine::PointerInput::Click(component->GetNode());
    }

    bool IsMainTutorialFinished() const override { return isTutorialFinished; }
    bool CanAfford(const CurrencyPriceModel& price) const override {
        return canAfford && !(price[lacking] > 0);
    }

    PackedAssets assets;
    bool isTutorialFinished = true;
    bool canAfford = true;
    int32_t lacking = 0;  // a currency of which he has nothing
};

}  // namespace game
