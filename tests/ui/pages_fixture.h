#pragma once
#include "app/localization_service.h"
#include "assets/asset_bundle_manager.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "tests/player/player_fixture.h"
#include "tests/ui/page_on_screen.h"
#include "tutorial/tutorial_model.h"
#include "ui/ui_session.h"

namespace game {

// The pages as they ship, for the player of another fixture. He is signed in, and through with the tutorial:
//
//   class MailPagesTest : public PagesFixture<PlayerFixture> {
//     protected:
//       const PageOnScreen mail{engine, PagePaths::Mail};
//   };
//
//   TEST_F(MailPagesTest, NobodyHasWritten) {
//       mail.Open();
//       EXPECT_TRUE(mail.IsShown("content/nothing"));
//   }
template <class Fixture>
class PagesFixture : public Fixture {
  protected:
    using Fixture::Fixture;

    void SetUp() override {
        Fixture::SetUp();
        if (!AppState::CurrentUserContext()) this->SignIn();
        this->model().tutorialModel->TutorialFinished = true;
        this->Keep();
        this->device.facts.builtInFolder = CONTENT_FOLDER;
        ForgetAssets();
        ASSERT_TRUE(AssetBundleManager::GetManifest()) << "pack the content first";
        PackedAssets::CacheAllSheets();
        this->engine.SetAssets(&m_assets);
        LocalizationService::Instance().ReadFiles();
        PageManager::Init();
        player<UiSession>();
    }
    void TearDown() override {
        PageManager::CloseAllPage();
        this->engine.Frame(0.02);
        this->ExpectAllSaved();
        this->SignOut();
        this->device.facts.builtInFolder.clear();
        LocalizationService::Instance().ReadFiles();
        ForgetAssets();
        Fixture::TearDown();
    }

  private:
    static void ForgetAssets() {
        AssetBundleManager::Reset();
        SpriteCache::ForgetAllSprites();
    }

    PackedAssets m_assets;
};

}  // namespace game
