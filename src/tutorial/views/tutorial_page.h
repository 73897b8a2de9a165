#pragma once
#include <functional>

#include "engine/base/geometry.h"
#include "tutorial/guide_screen.h"
#include "ui/base_page.h"

namespace game {

// Darkens the screen but for one thing, points at it, and lets one of the heroes say what it is good for. The
// thing itself stays where it is: it is pressed as always, and what it does has happened when this page hears
// of it.
class TutorialPage : public BasePage {
  public:
    std::string GetPagePath() const override;
    void OnActivate() override;
    void UpdateMe() override;
    void LateFrameMe() override;

    void StartPoint(engine::Node& target, const GuideTarget& guide, std::function<void()> onPressed);
    bool HasTarget() const { return m_target && m_target->IsActiveInTree(); }

  private:
    void ShowGuide(int32_t guideID);
    void Follow();
    void PlaceBubble(const engine::Rect& light);
    void WatchFinger();
    void OnClickedFinishButton();

    engine::Ref<engine::Node> m_target;
    std::function<void()> m_onPressed;
    engine::Rect m_shown;      // on this page
    bool m_isPressed = false;  // the finger came down on the target
};

// Where it lies on the screen. A thing of the world is as large as its icon.
engine::Rect GetScreenArea(const engine::Node& node);

}  // namespace game
