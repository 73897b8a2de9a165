#include "startup/scenes.h"

#include <vector>

#include "app/message_center.h"
#include "engine/base/beside.h"
#include "engine/draw/picture.h"
#include "engine/draw/sprite.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "startup/app_life.h"
#include "startup/page_paths.h"
#include "ui/base_component.h"
#include "ui/page_manager.h"

namespace game {
namespace {

class Init : public engine::Component {
  public:
    void OnStart() override { EnterMain(); }

  private:
    void EnterMain() { GetNode().GetScene().Load(Scenes::MAIN); }
};

// Brings up what everything else stands on, then the loading page.
class Main : public BaseComponent {
  public:
    void OnCreate() override {
        MessageCenter::Init();
        PageManager::Init();
        AppLife::CreateRootObject();
    }
    void OnStart() override { Run(OpenLoadingPage()); }

  private:
    // The first page's pictures are decoded beside, all at once: nobody sees a screen that stands still.
    engine::Routine OpenLoadingPage() {
        std::vector<engine::Beside<void>> decoding;
        for (const char* name : {"bg_loading", "loading_logo", "panel_dark_glass"})
            if (const engine::SpriteRef sprite = engine::Engine::Current().GetAssets()->FindSprite(name))
                decoding.emplace_back([picture = sprite->picture] { picture->GetPixels(); });
        for (const auto& picture : decoding) co_await picture;
        PageManager::OpenPage(PagePaths::Loading);
    }
};

}  // namespace

void Scenes::Register(engine::Scene& scene) {
    scene.Register(INIT, [](engine::Scene& loaded) { loaded.CreateNode("Init")->Add<Init>(); });
    scene.Register(MAIN, [](engine::Scene& loaded) { loaded.CreateNode("Main")->Add<Main>(); });
}

}  // namespace game
