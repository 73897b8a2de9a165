#pragma once
#include <string>

#include "engine/input/pointer.h"
#include "engine/scene/engine.h"
#include "engine/ui/text.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {

// A page as somebody sees it who reads and touches it: its parts are named by their paths below its root.
class PageOnScreen {
  public:
    PageOnScreen(engine::Engine& engine, const char* path) : m_engine(engine), m_path(path) {}

    void Open(const UiParams& parameters = {}) const {
        PageManager::OpenPage(m_path, parameters);
        Rest();
    }
    bool IsOpen() const { return PageManager::IsPageOpened(m_path); }
    engine::Node* Find(const std::string& part) const {
        BasePage* page = PageManager::GetPage(m_path);
        return page ? page->root()->Find(part) : nullptr;
    }
    bool IsShown(const std::string& part) const {
        const engine::Node* node = Find(part);
        return node && node->IsActiveInTree();
    }
    std::string Read(const std::string& part) const {
        engine::Node* node = Find(part);
        return node && node->Get<engine::Text>() ? node->Get<engine::Text>()->GetText() : "nothing";
    }
    void Tap(const std::string& part) const {
        engine::Node* node = Find(part);
        ASSERT_TRUE(node && node->IsActiveInTree()) << part;
        engine::PointerInput::Click(*node);
        Rest();
    }
    void Rest(int frames = 3) const {
        for (int i = 0; i < frames; ++i) m_engine.Frame(0.02);
    }

  private:
    engine::Engine& m_engine;
    const char* m_path;
};

}  // namespace game
