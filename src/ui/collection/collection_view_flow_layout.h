#pragma once
#include <map>
#include <memory>

#include "ui/collection/collection_view_layout.h"

namespace game {

enum class ScrollDirection { Vertical = 0, Horizontal = 1 };
enum class AlignmentType { Left = 0, Center = 1, Right = 2, Justify = 3 };

struct GridLayoutInfo;

// The layout of every list and grid in the game: items flow into rows across the scroll direction, rows and
// sections follow one another along it. Sizes and spacings come from the collection view's delegate.
class CollectionViewFlowLayout : public CollectionViewLayout {
  public:
    static constexpr std::string_view CollectionElementKindSectionHeader =
        "UICollectionElementKindSectionHeader";
    static constexpr std::string_view CollectionElementKindSectionFooter =
        "UICollectionElementKindSectionFooter";

    enum class RowType { Common = 0, Last = 1 };

    CollectionViewFlowLayout();
    ~CollectionViewFlowLayout() override;

    ScrollDirection scrollDirection = ScrollDirection::Vertical;  // set it before the view takes the layout
    std::map<RowType, AlignmentType> rowAlignmentOptions = {{RowType::Common, AlignmentType::Center},
                                                            {RowType::Last, AlignmentType::Justify}};

    engine::Vec2 CollectionViewContentSize() override;
    void PrepareLayout() override;
    std::vector<CollectionViewLayoutAttributes> LayoutAttributesForElementsInRect(
        const engine::Rect& rect) override;
    std::optional<CollectionViewLayoutAttributes> LayoutAttributesForItemAtIndexPath(
        IndexPath indexPath) override;
    std::optional<CollectionViewLayoutAttributes> LayoutAttributesForSupplementaryView(
        std::string_view kind, IndexPath indexPath) override;

  private:
    GridLayoutInfo& Prepared();
    void GetSizingInfos();

    std::unique_ptr<GridLayoutInfo> m_gridLayoutInfo;
};

}  // namespace game
