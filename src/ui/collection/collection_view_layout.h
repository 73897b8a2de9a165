#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"
#include "ui/collection/index_path.h"

namespace game {

class CollectionView;

// The insets of a section, in whole units.
struct SectionMargins {
    int left = 0;
    int right = 0;
    int top = 0;
    int bottom = 0;
};

// Decides where each element of a collection view lies. The view asks it once after each change of the data
// and then for whatever overlaps the visible part.
class CollectionViewLayout {
  public:
    virtual ~CollectionViewLayout() = default;

    virtual engine::Vec2 CollectionViewContentSize() = 0;
    // Measures everything anew.
    virtual void PrepareLayout() = 0;
    virtual std::vector<CollectionViewLayoutAttributes> LayoutAttributesForElementsInRect(
        const engine::Rect& rect) = 0;
    // Nothing for an item that wasn't there when the layout was prepared.
    virtual std::optional<CollectionViewLayoutAttributes> LayoutAttributesForItemAtIndexPath(
        IndexPath indexPath) = 0;
    virtual std::optional<CollectionViewLayoutAttributes> LayoutAttributesForSupplementaryView(
        std::string_view kind, IndexPath indexPath) = 0;
    virtual std::optional<CollectionViewLayoutAttributes> LayoutAttributesForDecorationView(std::string_view,
                                                                                            IndexPath) {
        return {};
    }

    void InvalidateLayout();

    CollectionView* collectionView = nullptr;
};

}  // namespace game
