#include "engine/figure/figure_views.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas_group.h"
#include "ui/gallery/gallery_hero.h"
#include "ui/gallery/gallery_player.h"
#include "ui/page_path.h"
#include "ui/stage/celebration_page.h"
#include "ui/stage/figure_stage.h"

namespace game {

// For developers: a celebration as pages derive it, here of a hero's fourth star.
class CelebrationGallery : public CelebrationPage {
  public:
    engine::Ref<engine::CanvasGroup> line;

    std::string GetPagePath() const override { return PAGE_PATH("ab_startup/CelebrationGallery"); }
    void OnStart() override {
        m_player.SignIn();
        if (auto* shown = FindPart<FigureStage>("stage")) ShowGalleryHero(*shown);
        Run(Celebrate());
    }

  protected:
    std::string GetTitle() const override { return "A new star!"; }
    void ShowStars() override {
        if (stars) stars->GetFigure().Play("star_03");
    }

  private:
    engine::Routine Celebrate() {
        co_await PlayBanner();
        co_await FadeIn(line);
        co_await ShowButton();
    }

    GalleryPlayer m_player;
};

static const engine::RegisterComponent s_celebrationGallery =
    engine::ComponentFields<CelebrationGallery, CelebrationPage>("CelebrationGallery")
        .Field("line", &CelebrationGallery::line);

}  // namespace game
