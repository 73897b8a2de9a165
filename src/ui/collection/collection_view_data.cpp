/*
 * Keeps the answers of the data source and the layout at hand until Invalidate. Item counts and
 * the prepared layout are fetched on first need, each behind its own flag. The elements of one
 * rectangle, the last one asked for, are kept too and fetched again when a different rectangle
 * comes.
 */
#include "ui/collection/collection_view_data.h"

#include <algorithm>
#include <numeric>

#include "ui/collection/collection_view.h"

namespace game {
namespace {

// More than anybody scrolls through. How long a list is may come from outside.
constexpr int LONGEST_SECTION = 10'000;

}  // namespace

void CollectionViewLayout::InvalidateLayout() {
    if (collectionView) collectionView->InvalidateLayout();
}

void CollectionViewData::Invalidate() {
    m_itemCountsAreValid = false;
    m_layoutIsPrepared = false;
    m_validLayoutRect = {};
    m_cachedLayoutAttributesInRect.clear();  // what an empty rectangle holds
}

void CollectionViewData::UpdateItemCounts() {
    if (m_itemCountsAreValid) return;
    ICollectionViewDataSource* source = m_collectionView.GetDataSource();
    // Without a source there are no sections, so the loop below never touches the null pointer.
    m_numSections = source ? std::max(source->NumberOfSections(m_collectionView), 0) : 0;
    m_sectionItemCounts.clear();
    for (int section = 0; section < m_numSections; ++section)
        m_sectionItemCounts.push_back(
            std::clamp(source->NumberOfItemsInSection(section, m_collectionView), 0, LONGEST_SECTION));
    m_numItems = std::accumulate(m_sectionItemCounts.begin(), m_sectionItemCounts.end(), 0);
    m_itemCountsAreValid = true;
}

int CollectionViewData::NumberOfSections() {
    UpdateItemCounts();
    return m_numSections;
}

int CollectionViewData::NumberOfItems() {
    UpdateItemCounts();
    return m_numItems;
}

int CollectionViewData::NumberOfItemsInSection(int section) {
    UpdateItemCounts();
    return section < 0 || section >= m_numSections ? 0 : m_sectionItemCounts[size_t(section)];
}

// A section past the end counts like the last one.
int CollectionViewData::NumberOfItemsBeforeSection(int section) {
    UpdateItemCounts();
    // The inner max keeps the upper bound at 0 when there are no sections, since std::clamp needs
    // its bounds in order.
    const int end = std::clamp(section, 0, std::max(m_numSections - 1, 0));
    return std::accumulate(m_sectionItemCounts.begin(), m_sectionItemCounts.begin() + end, 0);
}

int CollectionViewData::GlobalIndexForItemAtIndexPath(IndexPath path) {
    return NumberOfItemsBeforeSection(path.section) + path.row;
}

std::optional<IndexPath> CollectionViewData::IndexPathForItemAtGlobalIndex(int index) {
    if (index < 0 || index >= NumberOfItems()) return {};
    // With counts 3, 0 and 4, index 5 becomes 2 in section 1, passes the empty section unchanged
    // and ends as row 2 of section 2. The range check above makes sure that the walk stops inside
    // the counts.
    int section = 0;
    while (index >= m_sectionItemCounts[size_t(section)]) index -= m_sectionItemCounts[size_t(section++)];
    return IndexPath{index, section};
}

void CollectionViewData::PrepareToLoadData() {
    if (m_layoutIsPrepared) return;
    // The flow layout goes on answering from the grid it has until this call, so the content size
    // must be read after it.
    m_layout.PrepareLayout();
    m_contentSize = m_layout.CollectionViewContentSize();
    m_layoutIsPrepared = true;
}

// The result is the cache itself: Invalidate or a call with another rectangle changes what the
// caller holds.
const std::vector<CollectionViewLayoutAttributes>& CollectionViewData::LayoutAttributesForElementsInRect(
    const engine::Rect& rect) {
    UpdateItemCounts();
    PrepareToLoadData();
    if (rect == m_validLayoutRect) return m_cachedLayoutAttributesInRect;
    m_validLayoutRect = rect;
    m_cachedLayoutAttributesInRect = m_layout.LayoutAttributesForElementsInRect(rect);
    std::erase_if(m_cachedLayoutAttributesInRect, [](const auto& attributes) {
        return attributes.elementCategory == CollectionViewItemType::None;
    });
    return m_cachedLayoutAttributesInRect;
}

engine::Rect CollectionViewData::CollectionViewContentRect() {
    PrepareToLoadData();
    return {0, 0, m_contentSize.x, m_contentSize.y};
}

}  // namespace game
