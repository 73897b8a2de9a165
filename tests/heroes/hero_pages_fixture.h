#pragma once
#include "engine/input/pointer.h"
#include "engine/scene/scene.h"
#include "engine/ui/text.h"
#include "heroes/page_paths.h"
#include "home/door.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/ui/shipped_pages.h"
#include "tutorial/tutorial_model.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {

// The hero pages as they ship, over real heroes. The tutorial is over, so that the server is told everything.
class HeroPagesFixture : public HeroesFixture {
  protected:
    void SetUp() override {
        SignIn();
        model().tutorialModel->TutorialFinished = true;
        m_pages.Open();
    }
    void TearDown() override {
        m_pages.Close();
        SignOut();
        m_pages.PutAway();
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
    ShippedPages m_pages{engine, device};
};

}  // namespace game
