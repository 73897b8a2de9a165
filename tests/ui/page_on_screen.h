#pragma once
#include <string>
#include <utility>

#include "engine/input/pointer.h"
#include "engine/scene/engine.h"
#include "engine/ui/text.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/page_manager.h"
#include "ui/page_paths.h"

namespace game {

// A page or a pop-up as somebody sees it who reads and touches it. Its parts are named by their paths: below
// a page's root, and in a pop-up's own template.
class PageOnScreen {
  public:
    PageOnScreen(engine::Engine& engine, const char* path) : m_engine(engine), m_key(path) {}
    // A pop-up is known by its tag, such as AlertTagIdentifies::RUNE_INFO.
    static PageOnScreen PopUp(engine::Engine& engine, const PageManager::Tag& tag) {
        return PageOnScreen(engine, PageManager::GetPagePath(PagePaths::Alert, tag));
    }

    void Open(const UiParams& parameters = {}) const {
        PageManager::OpenPage(m_key, parameters);
        Rest();
    }
    bool IsOpen() const { return PageManager::IsPageOpened(m_key); }
    engine::Node* Find(const std::string& part) const {
        BasePage* page = PageManager::GetPage(m_key);
        const auto* popUp = dynamic_cast<BaseAlert*>(page);
        if (popUp && popUp->com()) return popUp->com()->GetNode().Find(part);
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
        engine::Node* label = node->Find("PriceContent");  // a CommonButton is touched there
        engine::PointerInput::Click(label ? *label : *node);
        Rest();
    }
    void Rest(int frames = 3) const {
        for (int i = 0; i < frames; ++i) m_engine.Frame(0.02);
    }

  private:
    PageOnScreen(engine::Engine& engine, std::string key) : m_engine(engine), m_key(std::move(key)) {}

    engine::Engine& m_engine;
    std::string m_key;
};

}  // namespace game
