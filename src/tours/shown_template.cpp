#include "tours/shown_template.h"

#include "engine/scene/asset_finder.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "ui/alerts/alert_opener.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {

bool ShowTemplate(const std::string& name) {
    const auto page = engine::Engine::Current().GetAssets()->FindTemplate(name);
    if (!page) return false;
    if (AlertOpener::TryOpen(page->GetPath(), {})) return true;
    // Made out of sight: a real page is opened like any other, and this copy never comes alive.
    engine::Node* stage = engine::Node::Create("Stage");
    stage->SetActive(false);
    engine::Node* shown = page->Instantiate(stage);
    if (shown->Get<BasePage>()) {
        stage->Destroy();
        return PageManager::OpenPage(page->GetPath()) != nullptr;
    }
    shown->SetParent(nullptr);
    stage->Destroy();
    if (shown->Get<engine::Canvas>()) return true;
    shown->Add<engine::Canvas>();
    shown->Add<engine::CanvasScaler>();
    return true;
}

}  // namespace game
