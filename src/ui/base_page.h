#pragma once
#include <memory>
#include <string>

#include "ui/base_view.h"
#include "ui/component_property.h"

namespace engine {
class Canvas;
class Raycaster;
}  // namespace engine

namespace game {

class ButtonCom;

// A full screen or an alert, opened and closed by the PageManager. Its parts hang below a child named "root".
class BasePage : public BaseView {
  public:
    // The asset path of the page's own template.
    virtual std::string GetPagePath() const = 0;

    // Around each showing and each hiding. A page that is closed for good is told by OnDestroyed instead.
    virtual void PageWillAppear() {}
    virtual void PageDidAppear() {}
    virtual void PageWillDisappear() {}
    virtual void PageDidDisappear() {}

    // The child "root"; the page's own object when its template has none.
    engine::Node* root();
    engine::Canvas* HandleCanvas();  // nothing for a page that draws into another one's canvas
    engine::Raycaster* raycaster();

  protected:
    // A part of the page by its path below the root. A missing one is logged, and the page goes on without
    // it.
    template <class T>
    T* FindPart(const std::string& path) {
        T* part = root()->template Find<T>(path);
        if (!part) LogMissingPart(path);
        return part;
    }
    engine::Node* FindPart(const std::string& path);

  private:
    void LogMissingPart(const std::string& path) const;

    engine::Ref<engine::Node> m_root;
    engine::Ref<engine::Canvas> m_canvas;
    engine::Ref<engine::Raycaster> m_raycaster;
};

// A page that the player can close with the button on its child "root/close".
class BaseClosablePage : public BasePage {
  public:
    // Closes the newest page that is no toast.
    virtual void ClosePage();
    virtual ButtonCom* closeButton();

    void OnCreate() override;
    void OnDestroyed() override;

  private:
    engine::Ref<ButtonCom> m_closeButton;
};

// A page that shows the currency bar.
class BaseCurrencyPage : public BasePage {};

}  // namespace game
