#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "tutorial/page_paths.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {
namespace {

constexpr float ROLL = 20, NIGHTFALL = 1, LINE = 2;  // seconds

}  // namespace

// The credits as a part of the story: while the heroes walk home, all who had a hand in it pass by. Night
// falls, a last line is read, and the page closes by itself.
class CreditsPage : public BasePage {
  public:
    std::string GetPagePath() const override { return PagePaths::Credits; }
    void OnStart() override { Run(Play()); }

  private:
    engine::Routine Play() {
        // The first two frames give everything its size.
        for (int i = 0; i < 2; ++i) co_await engine::NextFrame();
        co_await Roll();
        if (auto* logo = FindPart<engine::Image>("Content/Viewport/Layout/company"))
            co_await engine::TweenAlpha(*logo, 0, NIGHTFALL).Play();
        if (auto* night = FindPart<engine::Image>("Content/night"))
            co_await engine::TweenAlpha(*night, 1, NIGHTFALL).Play();
        if (auto* line = FindPart<engine::Text>("line")) {
            line->SetText(GetText("plot.year"));
            co_await engine::TweenAlpha(*line, 1, LINE).Play();
            co_await engine::TweenAlpha(*line, 0, LINE).Play();
        }
        PageManager::ClosePage(PagePaths::Credits);
    }

    // The names rise, however many they are, and the road passes to its end.
    engine::Routine Roll() {
        engine::Node* const names = FindPart("Content/Viewport/Layout");
        engine::Node* const road = FindPart("Content/road");
        if (!names || !road) co_return;
        // It begins at its left end, and stops as far from the middle at its right one.
        const float end = -road->GetAnchoredPosition().x - road->GetWidth();
        engine::Tween::MoveX(*road, end, ROLL + 2 * NIGHTFALL).With(engine::Ease::Linear).Play();
        co_await engine::Tween::MoveY(*names, names->GetHeight() / 2, ROLL).With(engine::Ease::Linear).Play();
    }
};

static const engine::RegisterComponent s_creditsPage = engine::ComponentFields<CreditsPage>("CreditsPage");

}  // namespace game
