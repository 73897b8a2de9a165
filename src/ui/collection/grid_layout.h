#pragma once
#include <map>
#include <vector>

#include "engine/base/geometry.h"
#include "ui/collection/collection_view_flow_layout.h"

namespace game {

struct GridLayoutItem {
    engine::Rect itemFrame;  // from its row's corner
    int row = 0;
};

// Consecutive items of a section side by side across the scroll direction.
struct GridLayoutRow {
    int firstItem = 0;
    int itemCount = 0;
    engine::Rect rowFrame;  // from its section's corner
};

// One section, measured: its header, its rows of items, its footer. In a list that scrolls sideways a row
// runs from top to bottom and the rows follow each other to the right.
class GridLayoutSection {
  public:
    std::vector<GridLayoutItem> items;
    std::vector<GridLayoutRow> rows;
    SectionMargins sectionMargins;
    float verticalInterstice = 0;
    float horizontalInterstice = 0;
    float headerDimension = 0;
    float footerDimension = 0;
    engine::Rect frame;  // in the content; the frames below count from its corner
    engine::Rect headerFrame;
    engine::Rect footerFrame;

    void ComputeLayout(const GridLayoutInfo& grid);

  private:
    // What the steps of one computation share.
    struct Direction;

    void FillRows(const Direction& direction, engine::Vec2& size);
    void FinishRow(const Direction& direction, engine::Vec2& size);
    engine::Vec2 LayoutRow(const Direction& direction, const GridLayoutRow& row);
};

// The whole content of a collection view, measured once per change of its data.
struct GridLayoutInfo {
    std::vector<GridLayoutSection> sections;
    float dimension = 0;  // how far the content reaches across
    bool isHorizontal = false;
    engine::Vec2 contentSize;
    AlignmentType alignment = AlignmentType::Justify;

    void UpdateItemsLayout();
};

}  // namespace game
