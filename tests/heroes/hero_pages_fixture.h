#pragma once
#include "app/localization_service.h"
#include "assets/asset_bundle_manager.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/files/bundle_manifest.h"
#include "engine/input/pointer.h"
#include "engine/scene/scene.h"
#include "engine/ui/text.h"
#include "heroes/page_paths.h"
#include "home/door.h"
#include "tests/heroes/heroes_fixture.h"
#include "tutorial/tutorial_model.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"
#include "ui/ui_session.h"

namespace game {

// The hero pages as they ship, over real heroes. The tutorial is over, so that the server is told everything.
class HeroPagesFixture : public HeroesFixture {
  protected:
    void SetUp() override {
        SignIn();
        model().tutorialModel->TutorialFinished = true;
        device.facts.builtInFolder = CONTENT_FOLDER;
        Forget();
        ASSERT_TRUE(AssetBundleManager::GetManifest()) << "pack the content first";
        PackedAssets::CacheAllSheets();
        engine.SetAssets(&m_assets);
        LocalizationService::Instance().ReadFiles();
        PageManager::Init();
        player<UiSession>();
    }
    void TearDown() override {
        PageManager::CloseAllPage();
        engine.Frame(0.02);
        SignOut();
        device.facts.builtInFolder.clear();
        LocalizationService::Instance().ReadFiles();
        Forget();
    }

    engine::Node* OpenHeroes() {
        Door::Enter(Place::Heroes);
        engine.Frame(0.02);
        return FindPage();
    }
    static engine::Node* FindPage() {
        BasePage* page = PageManager::GetPage(PagePaths::HeroDetail);
        return page ? page->root() : nullptr;
    }
    // What the page says at a path below its root.
    static std::string Read(const std::string& path) {
        const auto* text = FindPage() ? FindPage()->Find<engine::Text>(path) : nullptr;
        return text ? text->GetText() : "nothing";
    }
    static bool IsShown(const std::string& path) {
        const engine::Node* part = FindPage() ? FindPage()->Find(path) : nullptr;
        return part && part->IsActive();
    }
    void Tap(const std::string& path) {
        engine::Node* part = FindPage() ? FindPage()->Find(path) : nullptr;
        ASSERT_TRUE(part) << path;
        engine::PointerInput::Click(*part);
        engine.Frame(0.02);
    }

  private:
    static void Forget() {
        AssetBundleManager::Reset();
        SpriteCache::ForgetAllSprites();
    }

    PackedAssets m_assets;
};

}  // namespace game
