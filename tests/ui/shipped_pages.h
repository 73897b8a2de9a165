#pragma once
#include "app/localization_service.h"
#include "assets/asset_bundle_manager.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/base/virtual_device.h"
#include "engine/files/bundle_manifest.h"
#include "engine/scene/engine.h"
#include "ui/page_manager.h"
#include "ui/ui_session.h"

namespace game {

// The pages as they ship, with their texts and pictures, for a player who is signed in already. A test opens
// them in its SetUp and closes them in its TearDown, before he signs out.
class ShippedPages {
  public:
    ShippedPages(engine::Engine& engine, engine::VirtualDevice& device)
        : m_engine(engine), m_device(device) {}

    void Open() {
        m_device.facts.builtInFolder = CONTENT_FOLDER;
        Forget();
        ASSERT_TRUE(AssetBundleManager::GetManifest()) << "pack the content first";
        PackedAssets::CacheAllSheets();
        m_engine.SetAssets(&m_assets);
        LocalizationService::Instance().ReadFiles();
        PageManager::Init();
        player<UiSession>();
    }
    void Close() {
        PageManager::CloseAllPage();
        m_engine.Frame(0.02);
    }
    // Once he has signed out.
    void PutAway() {
        m_device.facts.builtInFolder.clear();
        LocalizationService::Instance().ReadFiles();
        Forget();
    }

  private:
    static void Forget() {
        AssetBundleManager::Reset();
        SpriteCache::ForgetAllSprites();
    }

    engine::Engine& m_engine;
    engine::VirtualDevice& m_device;
    PackedAssets m_assets;
};

}  // namespace game
