#include "engine/figure/figure_views.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/base_component.h"

namespace game {

// For developers: a figure in one of its movements, whose name stands below it.
class GalleryFigure : public BaseComponent {
  public:
    engine::SkeletonRef skeleton;
    std::string animation;

    void OnCreate() override {
        engine::Node* place = GetNode().CreateChild("figure");
        place->SetAnchors({0.5f, 0}, {0.5f, 0});
        place->SetAnchoredPosition({0, 40});
        place->SetScale(0.55f);
        auto* figure = place->Add<engine::CanvasFigure>();
        figure->SetSkeleton(skeleton);
        figure->SetAnimation(animation);

        engine::Node* label = GetNode().CreateChild("name");
        label->SetAnchors({0, 0}, {1, 0});
        label->SetPivot({0.5f, 0});
        label->SetSizeDelta({0, 30});
        auto* text = label->Add<engine::Text>();
        text->SetText(animation);
        text->SetFontSize(18);
        text->SetAlignment(engine::TextAlignment::MiddleCenter);
    }
};

static const engine::RegisterComponent s_galleryFigure =
    engine::ComponentFields<GalleryFigure>("GalleryFigure")
        .Field("skeleton", &GalleryFigure::skeleton)
        .Field("animation", &GalleryFigure::animation);

}  // namespace game
