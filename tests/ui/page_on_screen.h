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
    engine::Node* Find(const std::string& part) const { return GetRoot() ? GetRoot()->Find(part) : nullptr; }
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
        ASSERT_TRUE(node) << TellWhatThereIs(part);
        ASSERT_TRUE(node->IsActiveInTree()) << part << " is hidden";
        engine::Node* label = node->Find("PriceContent");  // a CommonButton is touched there
        engine::PointerInput::Click(label ? *label : *node);
        Rest();
    }
    void Rest(int frames = 3) const {
        for (int i = 0; i < frames; ++i) m_engine.Frame(0.02);
    }

  private:
    PageOnScreen(engine::Engine& engine, std::string key) : m_engine(engine), m_key(std::move(key)) {}

    engine::Node* GetRoot() const {
        BasePage* page = PageManager::GetPage(m_key);
        const auto* popUp = dynamic_cast<BaseAlert*>(page);
        return popUp && popUp->com() ? &popUp->com()->GetNode() : page ? page->root() : nullptr;
    }
    // For a path that leads nowhere: how far it leads, and where it could go on.
    std::string TellWhatThereIs(std::string part) const {
        if (!GetRoot()) return m_key + " isn't open";
        const std::string missing = part;
        while (!part.empty() && !Find(part)) part.resize(part.rfind('/') == part.npos ? 0 : part.rfind('/'));
        std::string told = fmt::format("there is no {}, but below \"{}\":", missing, part);
        for (const auto& child : (part.empty() ? GetRoot() : Find(part))->GetChildren())
            told += " " + child->GetName();
        return told;
    }

    engine::Engine& m_engine;
    std::string m_key;
};

}  // namespace game
