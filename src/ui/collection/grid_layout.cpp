#include "ui/collection/grid_layout.h"

#include <cmath>

#include "ui/rect_utility.h"

namespace game {

using engine::Rect;
using engine::Vec2;

struct GridLayoutSection::Direction {
    bool isHorizontal;
    float dimension;    // of the content, across the scroll direction
    float space;        // what its margins leave of that for the items
    float itemSpacing;  // between the items of a row
    AlignmentType alignment;

    float Across(const GridLayoutItem& item) const {
        return isHorizontal ? item.itemFrame.height : item.itemFrame.width;
    }
};

void GridLayoutSection::ComputeLayout(const GridLayoutInfo& grid) {
    // A size that is no number would spread to all that follows, and no row would ever be full.
    for (GridLayoutItem& item : items)
        for (float* size : {&item.itemFrame.width, &item.itemFrame.height})
            if (!std::isfinite(*size)) *size = 0;
    const SectionMargins& margins = sectionMargins;
    const Direction direction{
        .isHorizontal = grid.isHorizontal,
        .dimension = grid.dimension,
        .space = grid.dimension -
                 float(grid.isHorizontal ? margins.top + margins.bottom : margins.left + margins.right),
        .itemSpacing = grid.isHorizontal ? verticalInterstice : horizontalInterstice,
        .alignment = grid.alignment,
    };
    rows.clear();
    Vec2 size;
    if (grid.isHorizontal) {
        headerFrame = {0, 0, headerDimension, grid.dimension};
        size.x = headerDimension + float(margins.left);
        FillRows(direction, size);
        if (!rows.empty()) size.x -= horizontalInterstice;
        size.x += float(margins.right);
        footerFrame = {size.x, 0, footerDimension, grid.dimension};
        size.x += footerDimension;
    } else {
        headerFrame = {0, 0, grid.dimension, headerDimension};
        size.y = headerDimension + float(margins.top);
        FillRows(direction, size);
        if (!rows.empty()) size.y -= verticalInterstice;
        size.y += float(margins.bottom);
        footerFrame = {0, size.y, grid.dimension, footerDimension};
        size.y += footerDimension;
    }
    frame = {0, 0, size.x, size.y};
}

// An item that is wider than the space has a row of its own and sticks out of it.
void GridLayoutSection::FillRows(const Direction& direction, Vec2& size) {
    float left = 0;
    for (int i = 0; i < int(items.size()); ++i) {
        const float extent = direction.Across(items[size_t(i)]);
        const float needed = extent + direction.itemSpacing;
        if (rows.empty() || left < needed) {
            if (!rows.empty()) FinishRow(direction, size);
            rows.push_back({.firstItem = i});
            left = direction.space - extent;
        } else {
            left -= needed;
        }
        items[size_t(i)].row = int(rows.size()) - 1;
        ++rows.back().itemCount;
    }
    if (!rows.empty()) FinishRow(direction, size);
}

void GridLayoutSection::FinishRow(const Direction& direction, Vec2& size) {
    GridLayoutRow& row = rows.back();
    const Vec2 rowSize = LayoutRow(direction, row);
    if (direction.isHorizontal) {
        row.rowFrame = {size.x, float(sectionMargins.top), rowSize.x, rowSize.y};
        size.x += rowSize.x + horizontalInterstice;
        size.y = std::max(size.y, rowSize.y);
    } else {
        row.rowFrame = {float(sectionMargins.left), size.y, rowSize.x, rowSize.y};
        size.y += rowSize.y + verticalInterstice;
        size.x = std::max(size.x, rowSize.x);
    }
}

// Spreads the items over the row. It reckons with as many items as would fit, so that those of a last row
// that isn't full stand under the ones above.
Vec2 GridLayoutSection::LayoutRow(const Direction& direction, const GridLayoutRow& row) {
    const auto itemAt = [&](int index) -> GridLayoutItem& { return items[size_t(row.firstItem + index)]; };
    float space = direction.space;
    int fitting = 0;
    while (true) {
        const float needed = direction.Across(itemAt(std::min(fitting, row.itemCount - 1))) +
                             (fitting > 0 ? direction.itemSpacing : 0);
        if (space < needed) break;
        // Items that take no room would fit for ever.
        if (fitting >= row.itemCount && space - needed >= space) break;
        space -= needed;
        ++fitting;
    }
    const bool isJustified = direction.alignment == AlignmentType::Justify;
    const float extraSpacing = isJustified && fitting > 1 ? space / float(fitting - 1) : 0;
    float start = 0;
    if (direction.alignment == AlignmentType::Right) start = space;
    if (direction.alignment == AlignmentType::Center || (isJustified && fitting == 1)) start = space / 2;

    Vec2 offset{direction.isHorizontal ? 0 : start, 0};
    Rect all;  // from the row's corner
    for (int i = 0; i < row.itemCount; ++i) {
        Rect& item = itemAt(i).itemFrame;
        item.x = offset.x;
        item.y = offset.y;
        all = RectUtility::Union(all, item);
        if (direction.isHorizontal)
            offset.y += item.height + direction.itemSpacing + extraSpacing;
        else
            offset.x += item.width + direction.itemSpacing + extraSpacing;
    }
    return {all.width, all.height};
}

void GridLayoutInfo::UpdateItemsLayout() {
    contentSize = {};
    for (GridLayoutSection& section : sections) {
        section.ComputeLayout(*this);
        const SectionMargins& margins = section.sectionMargins;
        if (isHorizontal) {
            section.frame.x = contentSize.x;
            contentSize.x += section.frame.width;
            contentSize.y =
                std::max(contentSize.y, section.frame.height + float(margins.top + margins.bottom));
        } else {
            section.frame.y = contentSize.y;
            contentSize.y += section.frame.height;
            contentSize.x =
                std::max(contentSize.x, section.frame.width + float(margins.left + margins.right));
        }
    }
}

}  // namespace game
