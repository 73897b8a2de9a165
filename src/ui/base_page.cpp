/*
 * Finds the parts of a page when they are first asked for and remembers them, and ties the close
 * button to ClosePage from creation to destruction. A part that wasn't found is looked for again
 * at the next call.
 */
#include "ui/base_page.h"

#include "engine/ui/canvas.h"
#include "ui/buttons/button_com.h"
#include "ui/own_page.h"

namespace game {

engine::Node* BasePage::root() const {
    if (!m_root) m_root = GetNode().Find("root");
    // The page's own node is not stored as the root, so a "root" child added later is still found.
    return m_root ? m_root.Get() : &GetNode();
}

engine::Canvas* BasePage::HandleCanvas() {
    if (!m_canvas) m_canvas = GetNode().Get<engine::Canvas>();
    return m_canvas.Get();
}

engine::Raycaster* BasePage::raycaster() {
    if (!m_raycaster) m_raycaster = GetNode().Get<engine::Raycaster>();
    return m_raycaster.Get();
}

void BaseClosablePage::ClosePage() { CloseOwnPage(GetNode()); }

ButtonCom* BaseClosablePage::closeButton() {
    if (!m_closeButton) m_closeButton = root()->Find<ButtonCom>("close");
    return m_closeButton.Get();
}

void BaseClosablePage::OnCreate() {
    // closeButton is virtual and may give null; the page then simply has no button to bind.
    if (ButtonCom* button = closeButton())
        button->GetOnClick().Add(engine::Delegate<void()>::To<&BaseClosablePage::ClosePage>(this));
}

void BaseClosablePage::OnDestroyed() {
    BasePage::OnDestroyed();
    // Removes all listeners of the button, including those added elsewhere.
    if (ButtonCom* button = closeButton()) button->GetOnClick().RemoveAll();
}

}  // namespace game
