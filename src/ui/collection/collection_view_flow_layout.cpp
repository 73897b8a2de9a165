/*
 * Measures the sections of a collection view through its delegate, has a grid arrange them in
 * rows, and answers from that grid where each cell, header and footer lies. Frames are nested: an
 * item's is relative to its row, a row's, a header's and a footer's to the section, and a
 * section's to the content. Each query adds these origins up to get content coordinates.
 * PrepareLayout builds the grid from nothing, and the queries build it themselves only when there
 * is none yet.
 */
#include "ui/collection/collection_view_flow_layout.h"

#include "ui/collection/collection_view.h"
#include "ui/collection/grid_layout.h"
#include "ui/rect_utility.h"

namespace game {

using engine::Rect;
using engine::Vec2;

namespace {

// Shifts the position and keeps the size; the size of origin plays no part. An item at (10, 0) in
// a row at (0, 120) of a section at (0, 500) ends up at (10, 620) after two moves.
Rect MovedBy(Rect rect, const Rect& origin) {
    rect.x += origin.x;
    rect.y += origin.y;
    return rect;
}

}  // namespace

// Both are defined here because the header only declares GridLayoutInfo, and unique_ptr needs the
// complete type to delete it.
CollectionViewFlowLayout::CollectionViewFlowLayout() = default;
CollectionViewFlowLayout::~CollectionViewFlowLayout() = default;

// An existing grid is returned even if the data has changed since; only PrepareLayout replaces it,
// and that ends the life of references handed out before. collectionView must be set by the first
// call.
GridLayoutInfo& CollectionViewFlowLayout::Prepared() {
    if (!m_gridLayoutInfo) PrepareLayout();
    return *m_gridLayoutInfo;
}

Vec2 CollectionViewFlowLayout::CollectionViewContentSize() { return Prepared().contentSize; }

void CollectionViewFlowLayout::PrepareLayout() {
    m_gridLayoutInfo = std::make_unique<GridLayoutInfo>();
    m_gridLayoutInfo->isHorizontal = scrollDirection == ScrollDirection::Horizontal;
    const engine::Node* content = collectionView->GetContent();
    const Vec2 size = content ? content->GetSize() : Vec2{};
    // The extent across the scroll direction, which the rows have to fit: 600 for a vertical list
    // whose content is 600 wide.
    m_gridLayoutInfo->dimension = m_gridLayoutInfo->isHorizontal ? size.y : size.x;
    // A row is laid out as soon as it is full, when it is still the last one: all rows are aligned like that.
    m_gridLayoutInfo->alignment = rowAlignmentOptions[RowType::Last];
    // Sizes and spacings have to be in the grid before the next call can place anything.
    GetSizingInfos();
    m_gridLayoutInfo->UpdateItemsLayout();
}

void CollectionViewFlowLayout::GetSizingInfos() {
    GridLayoutInfo& grid = *m_gridLayoutInfo;
    auto* delegate = collectionView->GetFlowLayoutDelegate();
    // Without a delegate the grid keeps no sections, and the queries find nothing.
    if (!delegate) return;
    const int sectionCount = collectionView->NumberOfSections();
    for (int index = 0; index < sectionCount; ++index) {
        // The reference holds for this turn only, as the next emplace_back may move the sections.
        // The delegate's answers must not lead to another PrepareLayout, which would replace the
        // grid being filled.
        GridLayoutSection& section = grid.sections.emplace_back();
        section.sectionMargins = delegate->InsetForSectionAtIndex(*collectionView, *this, index);
        const float lineSpacing =
            delegate->MinimumLineSpacingForSectionAtIndex(*collectionView, *this, index);
        const float itemSpacing =
            delegate->MinimumInteritemSpacingForSectionAtIndex(*collectionView, *this, index);
        // Lines follow one another along the scroll direction, so the two spacings swap axes with
        // it. Line spacing 12 and item spacing 4 give 12 vertically and 4 horizontally in a
        // vertical list, and the reverse in a horizontal one.
        section.verticalInterstice = grid.isHorizontal ? itemSpacing : lineSpacing;
        section.horizontalInterstice = grid.isHorizontal ? lineSpacing : itemSpacing;
        const Vec2 header = delegate->ReferenceSizeForHeaderInSection(*collectionView, *this, index);
        const Vec2 footer = delegate->ReferenceSizeForFooterInSection(*collectionView, *this, index);
        // Only the extent along the scroll direction is taken: a header of 600 by 40 counts as 40
        // in a vertical list.
        section.headerDimension = grid.isHorizontal ? header.x : header.y;
        section.footerDimension = grid.isHorizontal ? footer.x : footer.y;
        const int itemCount = collectionView->NumberOfItemsInSection(index);
        section.items.resize(size_t(itemCount));
        for (int row = 0; row < itemCount; ++row) {
            const Vec2 size = delegate->SizeForItemAtIndexPath(*collectionView, *this, {row, index});
            // Just the size is known so far; the position within the row comes from
            // UpdateItemsLayout.
            section.items[size_t(row)].itemFrame = {0, 0, size.x, size.y};
        }
    }
}

std::vector<CollectionViewLayoutAttributes> CollectionViewFlowLayout::LayoutAttributesForElementsInRect(
    const Rect& rect) {
    std::vector<CollectionViewLayoutAttributes> found;
    const GridLayoutInfo& grid = Prepared();
    for (int index = 0; index < int(grid.sections.size()); ++index) {
        const GridLayoutSection& section = grid.sections[size_t(index)];
        // Sections, then rows, then items are tested, so whatever lies out of sight is passed over
        // without a look at its items.
        if (!section.frame.Overlaps(rect)) continue;
        const auto addSupplementary = [&](std::string_view kind, const Rect& own) {
            const Rect frame = MovedBy(own, section.frame);
            // A header or footer without area gets no attributes, so no view is asked for on its
            // account.
            const bool hasRoom = frame.width > 0 && frame.height > 0;
            if (!hasRoom || !frame.Overlaps(rect)) return;
            found.push_back(
                CollectionViewLayoutAttributes::LayoutAttributesForSupplementaryView(kind, {0, index}));
            found.back().frame = frame;
        };
        addSupplementary(CollectionElementKindSectionHeader, section.headerFrame);
        for (const GridLayoutRow& row : section.rows) {
            const Rect rowFrame = MovedBy(row.rowFrame, section.frame);
            if (!rowFrame.Overlaps(rect)) continue;
            // Item numbers run through the whole section, not the row: firstItem 6 and itemCount 3
            // give items 6, 7 and 8, which serve as the rows of their index paths.
            for (int item = row.firstItem; item < row.firstItem + row.itemCount; ++item) {
                const Rect frame = MovedBy(section.items[size_t(item)].itemFrame, rowFrame);
                if (!frame.Overlaps(rect)) continue;
                found.push_back(CollectionViewLayoutAttributes::LayoutAttributesForCell({item, index}));
                found.back().frame = frame;
            }
        }
        addSupplementary(CollectionElementKindSectionFooter, section.footerFrame);
    }
    return found;
}

std::optional<CollectionViewLayoutAttributes> CollectionViewFlowLayout::LayoutAttributesForItemAtIndexPath(
    IndexPath path) {
    const GridLayoutInfo& grid = Prepared();
    if (path.section < 0 || path.section >= int(grid.sections.size())) return {};
    const GridLayoutSection& section = grid.sections[size_t(path.section)];
    if (path.row < 0 || path.row >= int(section.items.size())) return {};
    const GridLayoutItem& item = section.items[size_t(path.row)];
    auto attributes = CollectionViewLayoutAttributes::LayoutAttributesForCell(path);
    // item.row is the grid row that holds the item, while path.row is the item's number in the
    // section.
    attributes.frame =
        MovedBy(MovedBy(item.itemFrame, section.rows[size_t(item.row)].rowFrame), section.frame);
    return attributes;
}

std::optional<CollectionViewLayoutAttributes> CollectionViewFlowLayout::LayoutAttributesForSupplementaryView(
    std::string_view kind, IndexPath path) {
    const GridLayoutInfo& grid = Prepared();
    if (path.section < 0 || path.section >= int(grid.sections.size())) return {};
    const GridLayoutSection& section = grid.sections[size_t(path.section)];
    Rect frame;
    if (kind == CollectionElementKindSectionHeader) frame = section.headerFrame;
    if (kind == CollectionElementKindSectionFooter) frame = section.footerFrame;
    // This also turns away a kind that is neither header nor footer, since it leaves the frame
    // empty.
    if (RectUtility::IsEmpty(frame)) return {};
    // Row 0 is used whatever row the caller gave, so the index path matches the one from
    // LayoutAttributesForElementsInRect.
    auto attributes =
        CollectionViewLayoutAttributes::LayoutAttributesForSupplementaryView(kind, {0, path.section});
    attributes.frame = MovedBy(frame, section.frame);
    return attributes;
}

}  // namespace game
