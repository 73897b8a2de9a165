#include <array>

#include "app/texts.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_model.h"
#include "heroes/views/hero_detail_clothes_tab_cell.h"
#include "heroes/views/hero_on_stage.h"
#include "heroes/views/hero_tab_view.h"
#include "ui/collection/collection_view_flow_layout.h"
#include "ui/stage/figure_stage.h"

namespace game {
namespace {

using Part = HeroClothesPartsOrder;

constexpr const char* CLOTHES_CELL_IDENTIFIER = "CLOTHES_CELL_IDENTIFIER";

struct PartButton {
    Part part;
    const char* path;
    const char* title;
};
constexpr const char* STAGE = "scene/stage";
constexpr std::array PART_BUTTONS{
    PartButton{Part::WEAPON, "toolbar/weaponTypeButton", "hero.detail.clothes.weapon"},
    PartButton{Part::OFF_HAND, "toolbar/defenseTypeButton", "hero.detail.clothes.off_hand"},
    PartButton{Part::HELMET, "toolbar/catTypeButton", "hero.detail.clothes.helmet"},
    PartButton{Part::ARMOR, "toolbar/clothesTypeButton", "hero.detail.clothes.armor"}};

}  // namespace

// A hero's wardrobe: he stands above it in what he wears, and the player goes through his clothes part by
// part.
class HeroDetailSkinsContentView : public HeroTabView,
                                   public ICollectionViewDataSource,
                                   public ICollectionViewDelegateFlowLayout {
  public:
    void OnActivate() override {
        HeroTabView::OnActivate();
        SpriteCache::CacheSpritesIn_NETWORK_AB_EQUIP();
        Listen<&HeroDetailSkinsContentView::OnSkinChanged>(MessageType::View_SelectedHeroSkinChanged);
        for (const PartButton& choice : PART_BUTTONS)
            BindClick(choice.path, [this, part = choice.part] {
                m_currenctButtonType = part;
                if (hero()) ShowHero(*hero());
            });
    }

    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView&) override { return int(m_viewModels.size()); }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override {
        auto* cell = dynamic_cast<HeroDetailClothesTabCell*>(
            list.DequeueReusableCellWithReuseIdentifier(CLOTHES_CELL_IDENTIFIER, path));
        if (cell) cell->UpdateContent(m_viewModels[size_t(path.row)], true);
        return cell;
    }
    engine::Vec2 SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath) override {
        return {104, 104};
    }
    SectionMargins InsetForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return {.left = 8, .right = 8, .top = 8, .bottom = 8};
    }
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return 38;
    }
    float MinimumInteritemSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return 20;
    }

  protected:
    void ShowHero(HeroModel& shown) override {
        ShowHeroOnStage(GetNode().Find<FigureStage>(STAGE), shown);
        for (const PartButton& choice : PART_BUTTONS) {
            const bool isChosen = choice.part == m_currenctButtonType;
            if (auto* ground = GetNode().Find<engine::Image>(choice.path))
                ground->SetSprite(
                    SpriteCache::GetSprite(isChosen ? "btn_classify_cube_hit" : "btn_classify_cube"));
            auto* title = isChosen ? GetNode().Find<engine::Text>("title/Text") : nullptr;
            if (title) title->SetText(GetText(choice.title));
        }
        m_viewModels = ListClothes(shown, m_currenctButtonType);
        if (CollectionView* list = GetList()) list->ReloadData();
    }

  private:
    void OnSkinChanged(Message&) {
        if (hero()) ShowHero(*hero());
        if (auto* stage = GetNode().Find<FigureStage>(STAGE)) stage->Cheer();
    }
    CollectionView* GetList() {
        if (m_list) return m_list.Get();
        m_list = GetNode().Find<CollectionView>("CollectionView");
        if (!m_list) return nullptr;
        m_list->Init(std::make_unique<CollectionViewFlowLayout>(), this, this);
        m_list->RegisterTemplateForCell(CLOTHES_CELL_IDENTIFIER,
                                        PackedAssets::LoadTemplate("ab_ui.ab", "ClothesCell"));
        return m_list.Get();
    }

    Part m_currenctButtonType = Part::WEAPON;
    std::vector<HeroClothesViewModel> m_viewModels;
    engine::Ref<CollectionView> m_list;
};

static const engine::RegisterComponent s_heroDetailSkinsContentView =
    engine::ComponentFields<HeroDetailSkinsContentView>("HeroDetailSkinsContentView");

}  // namespace game
