#include "assets/skeleton_animation_manager.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/component_type.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/base_page.h"
#include "ui/page_path.h"

namespace game {
namespace {

using Torvane::Game::PBClassConfig;

// What the heroes of each class can look like, a class a row of three: ./play --page OutfitGallery
class OutfitGallery : public BasePage {
  public:
    std::string GetPagePath() const override { return PAGE_PATH("ab_startup/OutfitGallery"); }

    void OnStart() override {
        for (const PBClassConfig& heroClass : GetAllConfigs<PBClassConfig>())
            for (int32_t outfit = 0; outfit < 3; ++outfit) Show(heroClass, outfit);
    }

  private:
    void Show(const PBClassConfig& heroClass, int32_t outfit) {
        const int32_t head = heroClass.classtypeid() * 10 + outfit + 1;
        engine::Node* place = root()->Find("figures")->CreateChild("place");
        engine::Node* node = place->CreateChild("figure");
        node->SetAnchors({0.5f, 0}, {0.5f, 0});
        node->SetScale(0.5f);
        auto* view = node->Add<engine::CanvasFigure>();
        SkeletonAnimationManager::Instance().SetupSkeleton(
            view->GetFigure(), heroClass.skeletonname(),
            {Column(heroClass.bodyskinpartids()).Get(outfit), Column(heroClass.hatskinpartids()).Get(outfit),
             Column(heroClass.weaponskinpartids()).Get(outfit),
             Column(heroClass.offhandskinpartids()).Get(outfit), head});
        view->SetAnimation("Idle");
    }
};

const engine::RegisterComponent s_outfitGallery = engine::ComponentFields<OutfitGallery>("OutfitGallery");

}  // namespace
}  // namespace game
