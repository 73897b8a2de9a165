#pragma once
#include <optional>
#include <vector>

#include "ui/collection/collection_view_layout.h"

namespace game {

// What a collection view knows of its content until the next reload: how many items each section has, and
// which elements lie in the rectangle that was asked for last.
class CollectionViewData {
  public:
    CollectionViewData(CollectionView& collectionView, CollectionViewLayout& layout)
        : m_collectionView(collectionView), m_layout(layout) {}

    void Invalidate();
    int NumberOfSections();
    int NumberOfItems();
    int NumberOfItemsInSection(int section);
    int NumberOfItemsBeforeSection(int section);
    int GlobalIndexForItemAtIndexPath(IndexPath indexPath);
    std::optional<IndexPath> IndexPathForItemAtGlobalIndex(int index);

    void PrepareToLoadData();
    const std::vector<CollectionViewLayoutAttributes>& LayoutAttributesForElementsInRect(
        const engine::Rect& rect);
    engine::Rect CollectionViewContentRect();

  private:
    void UpdateItemCounts();

    CollectionView& m_collectionView;
    CollectionViewLayout& m_layout;
    std::vector<CollectionViewLayoutAttributes> m_cachedLayoutAttributesInRect;
    engine::Rect m_validLayoutRect;
    int m_numItems = 0;
    int m_numSections = 0;
    engine::Vec2 m_contentSize;
    std::vector<int> m_sectionItemCounts;
    bool m_itemCountsAreValid = false;
    bool m_layoutIsPrepared = false;
};

}  // namespace game
