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
    engine::Node* root() const;
    engine::Canvas* HandleCanvas();  // nothing for a page that draws into another one's canvas
    engine::Raycaster* raycaster();

  protected:
    engine::Node& GetPartsRoot() const override { return *root(); }

  private:
    mutable engine::Ref<engine::Node> m_root;  // found when it is first asked for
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
