#include "engine/scene/asset_finder.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/collection/collection_view.h"
#include "ui/collection/collection_view_flow_layout.h"

namespace game {
namespace {

constexpr const char* CELL = "GALLERY_CELL";
constexpr const char* HEADER = "GALLERY_HEADER";
constexpr int PORTRAITS = 9;

}  // namespace

class GalleryListCell : public CollectionViewCell {
  public:
    void Show(int number) {
        auto* assets = engine::Engine::Current().GetAssets();
        if (auto* icon = GetNode().Find<engine::Image>("icon"); icon && assets)
            icon->SetSprite(assets->FindSprite(fmt::format("hero_avatar_{}", number % PORTRAITS + 1)));
        SetText("text", std::to_string(number + 1));
    }
};

// For developers: a list as a page uses one. A few heroes and a great many, or one row that scrolls sideways.
class GalleryList : public BaseComponent,
                    public ICollectionViewDataSource,
                    public ICollectionViewDelegateFlowLayout {
  public:
    CollectionView::TemplateRef cell, header;
    bool isSideways = false;

    void OnStart() override {
        auto* list = GetNode().Find<CollectionView>("CollectionView");
        if (!list) return;
        auto layout = std::make_unique<CollectionViewFlowLayout>();
        if (isSideways) layout->scrollDirection = ScrollDirection::Horizontal;
        list->Init(std::move(layout), this, this);
        list->RegisterTemplateForCell(CELL, cell);
        list->RegisterTemplateForSupplementaryView(
            CollectionViewFlowLayout::CollectionElementKindSectionHeader, HEADER, header);
    }

    int NumberOfSections(CollectionView&) override { return isSideways ? 1 : 2; }
    int NumberOfItemsInSection(int section, CollectionView&) override { return section == 0 ? 7 : 1000; }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override {
        auto* shown = dynamic_cast<GalleryListCell*>(list.DequeueReusableCellWithReuseIdentifier(CELL, path));
        if (shown) shown->Show(path.row);
        return shown;
    }
    CollectionReusableView* ViewForSupplementaryElement(std::string_view kind, IndexPath path,
                                                        CollectionView& list) override {
        if (kind != CollectionViewFlowLayout::CollectionElementKindSectionHeader) return nullptr;
        CollectionReusableView* shown = list.DequeueReusableSupplementaryView(kind, HEADER, path);
        if (auto* text = shown ? shown->GetNode().Find<engine::Text>("text") : nullptr)
            text->SetText(path.section == 0 ? "Your team" : "All heroes");
        return shown;
    }

    engine::Vec2 SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath) override {
        return {136, 150};
    }
    SectionMargins InsetForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return isSideways ? SectionMargins{} : SectionMargins{.bottom = 16};
    }
    float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) override {
        return 10;
    }
    engine::Vec2 ReferenceSizeForHeaderInSection(CollectionView&, CollectionViewLayout&, int) override {
        return {0, 50};
    }
};

static const engine::RegisterComponent s_galleryListCell =
    engine::ComponentFields<GalleryListCell, CollectionReusableView>("GalleryListCell");
static const engine::RegisterComponent s_galleryList = engine::ComponentFields<GalleryList>("GalleryList")
                                                           .Field("cell", &GalleryList::cell)
                                                           .Field("header", &GalleryList::header)
                                                           .Field("sideways", &GalleryList::isSideways);

}  // namespace game
