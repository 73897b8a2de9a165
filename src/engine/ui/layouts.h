#pragma once
#include <limits>
#include <vector>

#include "engine/scene/node.h"
#include "engine/ui/layout_item.h"

namespace engine {

// How large a node would like to be: what its LayoutElement says, else the largest wish of its other
// components, else the size that it has.
Vec2 GetPreferredSize(const Node& node);

// Wishes a size for its node, or keeps the node out of its parent's layout.
class LayoutElement : public Component, public LayoutItem {
  public:
    void SetPreferredWidth(float width);
    void SetPreferredHeight(float height);
    void SetIgnored(bool isIgnored);
    bool IsIgnored() const { return m_isIgnored; }
    Vec2 GetPreferredSize() const override { return m_size; }

  private:
    Vec2 m_size{-1, -1};
    bool m_isIgnored = false;
};

// Places the active children of its node whenever one of them changes.
class LayoutGroup : public Component, public LayoutItem {
  public:
    void SetPadding(Edges padding);
    // Where the children stand in room that they don't need: 0 left or top, 1 right or bottom.
    void SetAlignment(Vec2 alignment);

  protected:
    std::vector<Node*> GetPlacedChildren() const;
    // By the upper left corner, from the padding's corner, y growing downwards.
    void Place(Node& child, Vec2 corner, Vec2 size) const;
    void MarkStale();
    Vec2 GetPaddingSize() const;  // of both sides together

    Edges m_padding;
    Vec2 m_alignment;
};

// A row or a column.
class LineLayout : public LayoutGroup {
  public:
    explicit LineLayout(Axis axis) : m_axis(axis) {}
    void SetSpacing(float spacing);
    // Makes the children as wide as a column, or as high as a row.
    void SetFillsAcross(bool fills);
    // Gives the children their wished size along the line; otherwise they keep the one they have.
    void SetSizesChildren(bool sizes);

    Vec2 GetPreferredSize() const override;
    void OnLayout() override;

  private:
    Vec2 GetChildSize(const Node& child) const;

    Axis m_axis;
    float m_spacing = 0;
    bool m_fillsAcross = false;
    bool m_sizesChildren = true;
};

class RowLayout : public LineLayout {
  public:
    RowLayout() : LineLayout(Axis::Horizontal) {}
};
class ColumnLayout : public LineLayout {
  public:
    ColumnLayout() : LineLayout(Axis::Vertical) {}
};

// Cells of one size, row after row. The spacing may be negative.
class GridLayout : public LayoutGroup {
  public:
    void SetCellSize(Vec2 size);
    Vec2 GetSpacing() const { return m_spacing; }
    void SetSpacing(Vec2 spacing);
    void SetColumns(int columns);  // 0 for as many as fit

    Vec2 GetPreferredSize() const override;
    void OnLayout() override;

  private:
    int CountColumns() const;

    Vec2 m_cellSize{100, 100};
    Vec2 m_spacing;
    int m_columns = 0;
};

// Makes its node as large as it would like to be.
class ContentFitter : public Component {
  public:
    void SetFitsWidth(bool fits) { m_fitsWidth = fits; }
    void SetMaxWidth(float width) { m_maxWidth = width; }  // a text wraps there
    void SetFitsHeight(bool fits) { m_fitsHeight = fits; }
    void OnLayout() override;

  private:
    float m_maxWidth = std::numeric_limits<float>::max();
    bool m_fitsWidth = false;
    bool m_fitsHeight = false;
};

}  // namespace engine
