#pragma once
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scene/tween.h"
#include "ui/collection/collection_view_layout.h"
#include "ui/collection/custom_scroll_rect.h"

namespace engine {
class Image;
class Template;
}  // namespace engine

namespace game {

class CollectionView;
class CollectionViewData;

// A view that a collection view shows, puts away and uses again: the base of cells, headers and footers.
class CollectionReusableView : public BaseComponent {
  public:
    // The name of the queue in which it waits; the class's name unless the template or the owner says
    // otherwise.
    virtual const std::string& GetReuseIdentifier();
    virtual void SetReuseIdentifier(std::string identifier) { m_reuseIdentifier = std::move(identifier); }
    // Called each time it is put away.
    virtual void PrepareForReuse() {}
    virtual void ApplyLayoutAttributes(const CollectionViewLayoutAttributes& attributes);

    CollectionViewLayoutAttributes layoutAttributes;  // applied last

  private:
    std::string m_reuseIdentifier;
};

class CollectionViewCell : public CollectionReusableView {};

// Knows the items of a collection view and fills their cells.
class ICollectionViewDataSource {
  public:
    virtual ~ICollectionViewDataSource() = default;
    virtual int NumberOfSections(CollectionView& collectionView) = 0;
    virtual int NumberOfItemsInSection(int section, CollectionView& collectionView) = 0;
    // A cell filled for the item, taken from DequeueReusableCellWithReuseIdentifier with the same index path.
    virtual CollectionViewCell* CellForItemAtIndexPath(IndexPath indexPath,
                                                       CollectionView& collectionView) = 0;
    // The header or footer of a section, taken from DequeueReusableSupplementaryView; nothing shows none.
    virtual CollectionReusableView* ViewForSupplementaryElement(std::string_view, IndexPath,
                                                                CollectionView&) {
        return nullptr;
    }
};

class ICollectionViewDelegate {
  public:
    virtual ~ICollectionViewDelegate() = default;
};

// Tells the flow layout every size.
class ICollectionViewDelegateFlowLayout : public ICollectionViewDelegate {
  public:
    virtual engine::Vec2 SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&,
                                                IndexPath indexPath) = 0;
    virtual SectionMargins InsetForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) { return {}; }
    virtual float MinimumLineSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) {
        return 0;
    }
    virtual float MinimumInteritemSpacingForSectionAtIndex(CollectionView&, CollectionViewLayout&, int) {
        return 0;
    }
    virtual engine::Vec2 ReferenceSizeForHeaderInSection(CollectionView&, CollectionViewLayout&, int) {
        return {};
    }
    virtual engine::Vec2 ReferenceSizeForFooterInSection(CollectionView&, CollectionViewLayout&, int) {
        return {};
    }
};

// The list and grid of the game. However many items there are, only those in sight have a cell; what leaves
// the sight waits to be filled anew. Its client makes a layout, calls Init, registers templates, and calls
// ReloadData after each change of its data: src/ui/gallery/gallery_list.cpp is an example.
class CollectionView : public CustomScrollRect {
  public:
    using TemplateRef = std::shared_ptr<const engine::Template>;

    bool showDragShadow = true;

    CollectionView();
    ~CollectionView() override;

    // Once, before templates are registered. The data source and the delegate must outlive the view.
    void Init(std::unique_ptr<CollectionViewLayout> layout, ICollectionViewDataSource* dataSource,
              ICollectionViewDelegate* delegate);

    void RegisterTemplateForCell(const std::string& reuseIdentifier, TemplateRef cellTemplate);
    void RegisterTemplateForSupplementaryView(std::string_view kind, std::string_view reuseIdentifier,
                                              TemplateRef viewTemplate);
    // A waiting or a new view, placed for the index path. Nothing when no template is registered, which is
    // logged.
    CollectionViewCell* DequeueReusableCellWithReuseIdentifier(const std::string& reuseIdentifier,
                                                               IndexPath indexPath);
    CollectionReusableView* DequeueReusableSupplementaryView(std::string_view kind,
                                                             std::string_view reuseIdentifier,
                                                             IndexPath indexPath);

    void ReloadData();
    void InvalidateLayout();
    void SetDirty();

    ICollectionViewDataSource* GetDataSource() const { return m_dataSource; }
    void SetDataSource(ICollectionViewDataSource* dataSource);
    ICollectionViewDelegate* GetDelegate() const { return m_delegate; }
    void SetDelegate(ICollectionViewDelegate* delegate) { m_delegate = delegate; }
    ICollectionViewDelegateFlowLayout* GetFlowLayoutDelegate() const;
    CollectionViewLayout* GetLayout() const { return m_layout.get(); }
    void SetCollectionViewLayout(std::unique_ptr<CollectionViewLayout> layout, bool animated = false);

    int NumberOfSections();
    int NumberOfItemsInSection(int section);
    std::optional<CollectionViewLayoutAttributes> LayoutAttributesForItem(IndexPath indexPath);
    std::optional<CollectionViewLayoutAttributes> LayoutAttributesForSupplementary(std::string_view kind,
                                                                                   IndexPath indexPath);

    // Only shown cells are found.
    CollectionViewCell* CellForItemAtIndexPath(IndexPath indexPath) const;
    std::optional<IndexPath> IndexPathForCell(const CollectionViewCell* cell) const;
    std::optional<IndexPath> IndexPathForItemAtPoint(engine::Vec2 pointInContent);
    std::vector<CollectionViewCell*> VisibleCells() const;
    std::vector<IndexPath> IndexPathsForVisibleItems() const;

    void OnFrame() override;
    void OnLateFrame() override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

  private:
    using AttributesList = std::vector<CollectionViewLayoutAttributes>;
    using ReuseQueues = std::unordered_map<std::string, std::vector<engine::Ref<CollectionReusableView>>>;
    struct ShownView {
        CollectionViewItemKey key;
        engine::Ref<CollectionReusableView> view;
        bool isWanted = true;
    };

    const AttributesList* GetVisibleLayoutAttributesList();
    engine::Rect GetVisibleRect() const;
    void UpdateScrollContent();
    bool IsNeedUpdateVisibleCells();
    void UpdateVisibleCells();
    void AddNewViews(const AttributesList& list);
    void DetectAndReuseItems();
    CollectionReusableView* CreatePreparedView(const CollectionViewLayoutAttributes& attributes);
    ShownView* FindShown(const CollectionViewItemKey& key);
    void ReuseView(CollectionReusableView& view, CollectionViewItemType type);
    CollectionReusableView* TakeFromQueue(ReuseQueues& queues, const std::string& identifier);
    CollectionReusableView* CreateView(const TemplateRef* viewTemplate, const std::string& identifier,
                                       const std::string& name);

    void CreateShadows();
    void ShowShadow(bool isUpShadow);
    void DismissShadows();
    void FadeShadows(engine::Color up, engine::Color down, float seconds);

    ICollectionViewDataSource* m_dataSource = nullptr;
    ICollectionViewDelegate* m_delegate = nullptr;
    std::unique_ptr<CollectionViewLayout> m_layout;
    std::unique_ptr<CollectionViewData> m_data;
    engine::Ref<engine::Node> m_reusablePool;
    std::unordered_map<std::string, TemplateRef> m_cellTemplatesDict;
    std::unordered_map<std::string, TemplateRef> m_supplementaryViewTemplateDict;  // by "kind/identifier"
    ReuseQueues m_cellReuseQueue;
    ReuseQueues m_supplementaryViewReuseQueue;  // by "kind/identifier"
    std::vector<ShownView> m_allVisibleViews;   // a screenful: a walk finds one soonest
    AttributesList m_oldVisibleLayoutAttributesList;
    bool m_requiresReload = false;
    bool m_requiresRefresh = false;
    int m_numCellInstancesCreated = 0;
    engine::Ref<engine::Image> m_UpShadowImage;
    engine::Ref<engine::Image> m_DownShadowImage;
    engine::TweenHandle m_shadowFade;
};

}  // namespace game
