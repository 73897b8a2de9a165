#include "engine/ui/layouts.h"

#include "engine/scene/component_type.h"

namespace engine {
namespace {

float& Along(Vec2& vector, Axis axis) { return axis == Axis::Horizontal ? vector.x : vector.y; }
float& Across(Vec2& vector, Axis axis) { return axis == Axis::Horizontal ? vector.y : vector.x; }

void MarkLayoutOf(const Component& component) {
    if (component.IsActive()) component.GetNode().MarkLayout();
}

}  // namespace

Vec2 GetPreferredSize(const Node& node) {
    Vec2 wished{-1, -1};
    for (const auto& component : node.GetComponents()) {
        const auto* item =
            component->IsEnabled() ? dynamic_cast<const LayoutItem*>(component.get()) : nullptr;
        if (!item) continue;
        const Vec2 size = item->GetPreferredSize();
        // An element's own wish stands above what its picture or text needs.
        if (dynamic_cast<const LayoutElement*>(item))
            return {size.x >= 0 ? size.x : wished.x, size.y >= 0 ? size.y : wished.y};
        wished = {std::max(wished.x, size.x), std::max(wished.y, size.y)};
    }
    const Vec2 present = node.GetSize();
    return {wished.x >= 0 ? wished.x : present.x, wished.y >= 0 ? wished.y : present.y};
}

void LayoutElement::SetPreferredWidth(float width) {
    if (m_size.x == width) return;
    m_size.x = width;
    MarkLayoutOf(*this);
}
void LayoutElement::SetPreferredHeight(float height) {
    if (m_size.y == height) return;
    m_size.y = height;
    MarkLayoutOf(*this);
}
void LayoutElement::SetIgnored(bool isIgnored) {
    m_isIgnored = isIgnored;
    MarkLayoutOf(*this);
}

// ------------------------------------------------------------------------------------------------- groups

void LayoutGroup::MarkStale() { MarkLayoutOf(*this); }

Vec2 LayoutGroup::GetPaddingSize() const {
    return {m_padding.left + m_padding.right, m_padding.top + m_padding.bottom};
}

void LayoutGroup::SetPadding(Edges padding) {
    m_padding = padding;
    MarkStale();
}
void LayoutGroup::SetAlignment(Vec2 alignment) {
    m_alignment = alignment;
    MarkStale();
}

std::vector<Node*> LayoutGroup::GetPlacedChildren() const {
    std::vector<Node*> placed;
    for (const auto& child : GetNode().GetChildren()) {
        const auto* element = child->Get<LayoutElement>();
        if (child->IsActive() && !child->IsDestroyed() && child->HasRect() &&
            !(element && element->IsIgnored()))
            placed.push_back(child.get());
    }
    return placed;
}

void LayoutGroup::Place(Node& child, Vec2 corner, Vec2 size) const {
    child.SetAnchors({0, 1}, {0, 1});
    child.SetSizeDelta(size);
    const Vec2 pivot = child.GetPivot();
    child.SetAnchoredPosition(
        {m_padding.left + corner.x + size.x * pivot.x, -m_padding.top - corner.y - size.y * (1 - pivot.y)});
}

// -------------------------------------------------------------------------------------- rows and columns

void LineLayout::SetSpacing(float spacing) {
    m_spacing = spacing;
    MarkStale();
}
void LineLayout::SetFillsAcross(bool fills) {
    m_fillsAcross = fills;
    MarkStale();
}
void LineLayout::SetSizesChildren(bool sizes) {
    m_sizesChildren = sizes;
    MarkStale();
}

Vec2 LineLayout::GetChildSize(const Node& child) const {
    return m_sizesChildren ? engine::GetPreferredSize(child) : child.GetSize();
}

Vec2 LineLayout::GetPreferredSize() const {
    const std::vector<Node*> children = GetPlacedChildren();
    Vec2 sum;
    for (const Node* child : children) {
        Vec2 size = GetChildSize(*child);
        Along(sum, m_axis) += Along(size, m_axis);
        Across(sum, m_axis) = std::max(Across(sum, m_axis), Across(size, m_axis));
    }
    if (!children.empty()) Along(sum, m_axis) += m_spacing * float(children.size() - 1);
    return sum + GetPaddingSize();
}

void LineLayout::OnLayout() {
    const Vec2 inside = GetNode().GetSize() - GetPaddingSize();
    Vec2 free = GetNode().GetSize() - GetPreferredSize();
    Vec2 alignment = m_alignment;
    Vec2 corner;
    Along(corner, m_axis) = Along(free, m_axis) * Along(alignment, m_axis);
    for (Node* child : GetPlacedChildren()) {
        Vec2 size = GetChildSize(*child), room = inside;
        if (m_fillsAcross) Across(size, m_axis) = Across(room, m_axis);
        Across(corner, m_axis) = (Across(room, m_axis) - Across(size, m_axis)) * Across(alignment, m_axis);
        Place(*child, corner, size);
        Along(corner, m_axis) += Along(size, m_axis) + m_spacing;
    }
}

// --------------------------------------------------------------------------------------------------- grid

void GridLayout::SetCellSize(Vec2 size) {
    m_cellSize = size;
    MarkStale();
}
void GridLayout::SetSpacing(Vec2 spacing) {
    m_spacing = spacing;
    MarkStale();
}
void GridLayout::SetColumns(int columns) {
    m_columns = columns;
    MarkStale();
}

int GridLayout::CountColumns() const {
    if (m_columns > 0) return m_columns;
    const float step = m_cellSize.x + m_spacing.x;
    const float room = GetNode().GetWidth() - m_padding.left - m_padding.right + m_spacing.x;
    return step > 0 ? std::max(int(room / step + 0.001f), 1) : 1;
}

Vec2 GridLayout::GetPreferredSize() const {
    const int count = int(GetPlacedChildren().size()), columns = std::min(CountColumns(), std::max(count, 1));
    const int rows = (count + columns - 1) / columns;
    const Vec2 cells = (m_cellSize + m_spacing) * Vec2{float(columns), float(rows)} -
                       Vec2{m_spacing.x, rows > 0 ? m_spacing.y : 0};
    return cells + GetPaddingSize();
}

void GridLayout::OnLayout() {
    const std::vector<Node*> children = GetPlacedChildren();
    const Vec2 free = GetNode().GetSize() - GetPreferredSize();
    const int columns = CountColumns();
    for (int i = 0; i < int(children.size()); ++i) {
        const Vec2 cell{float(i % columns), float(i / columns)};
        Place(*children[size_t(i)], free * m_alignment + (m_cellSize + m_spacing) * cell, m_cellSize);
    }
}

void ContentFitter::OnLayout() {
    if (m_fitsWidth) GetNode().SetSize(Axis::Horizontal, std::min(GetPreferredSize(GetNode()).x, m_maxWidth));
    // After the width: a narrower text may need more lines.
    if (m_fitsHeight) GetNode().SetSize(Axis::Vertical, GetPreferredSize(GetNode()).y);
}

static const RegisterComponent s_layoutElement = ComponentFields<LayoutElement>("LayoutElement")
                                                     .Field("width", &LayoutElement::SetPreferredWidth)
                                                     .Field("height", &LayoutElement::SetPreferredHeight)
                                                     .Field("ignored", &LayoutElement::SetIgnored);
static const RegisterComponent s_layoutGroup = ComponentFields<LayoutGroup>()
                                                   .Field("padding", &LayoutGroup::SetPadding)
                                                   .Field("align", &LayoutGroup::SetAlignment);
static const RegisterComponent s_lineLayout = ComponentFields<LineLayout, LayoutGroup>()
                                                  .Field("spacing", &LineLayout::SetSpacing)
                                                  .Field("fillAcross", &LineLayout::SetFillsAcross)
                                                  .Field("sizeChildren", &LineLayout::SetSizesChildren);
static const RegisterComponent s_rowLayout = ComponentFields<RowLayout, LineLayout>("RowLayout");
static const RegisterComponent s_columnLayout = ComponentFields<ColumnLayout, LineLayout>("ColumnLayout");
static const RegisterComponent s_gridLayout = ComponentFields<GridLayout, LayoutGroup>("GridLayout")
                                                  .Field("cell", &GridLayout::SetCellSize)
                                                  .Field("spacing", &GridLayout::SetSpacing)
                                                  .Field("columns", &GridLayout::SetColumns);
static const RegisterComponent s_contentFitter = ComponentFields<ContentFitter>("ContentFitter")
                                                     .Field("width", &ContentFitter::SetFitsWidth)
                                                     .Field("maxWidth", &ContentFitter::SetMaxWidth)
                                                     .Field("height", &ContentFitter::SetFitsHeight);

}  // namespace engine
