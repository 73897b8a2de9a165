#pragma once
#include <functional>
#include <string>

#include "engine/scene/routine.h"
#include "ui/base_page.h"

namespace engine {
class CanvasFigure;
class CanvasGroup;
class Text;
}  // namespace engine

namespace game {

class CommonButton;

// A page that celebrates something: a banner whose events bring in the stage, the light, the stars and the
// title, then whatever there is to say, one after the other, and at last the button that closes it. Derive
// it, and play it as one routine:
//
//   co_await PlayBanner();
//   co_await FadeIn(m_power);
//   co_await ShowButton();
class CelebrationPage : public BasePage {
  public:
    static constexpr float SECONDS = 0.3333f;  // for each part to come in

    // Named in the template.
    engine::Ref<engine::Node> titleBg, stage, light;
    engine::Ref<engine::Text> title;
    engine::Ref<engine::CanvasFigure> banner, stars;
    engine::Ref<engine::CanvasGroup> buttonBar;
    engine::Ref<CommonButton> button;

    virtual void ClosePage();

  protected:
    // A banner that is missing, or lacks its animation, brings everything in at once.
    engine::Routine PlayBanner();
    engine::Routine FadeIn(engine::Ref<engine::CanvasGroup> part);
    // "OK"; it closes the page.
    engine::Routine ShowButton();

    virtual std::string GetTitle() const = 0;
    virtual void ShowStars() {}
    static void ScaleIn(const engine::Ref<engine::Node>& part);

  private:
    void OnBannerEvent(const std::string& name);
};

}  // namespace game
