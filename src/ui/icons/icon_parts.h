#pragma once
#include <string>

#include "app/localized_text.h"
#include "engine/base/geometry.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/node.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class StarRow;

// Icons build their own parts, so that a page needs no more than an empty rectangle for one. These make a
// part, placed like a node of a template.
struct IconPlace {
    engine::Vec2 size;
    engine::Vec2 position;
    engine::Vec2 anchorMin{0.5f, 0.5f};
    engine::Vec2 anchorMax{0.5f, 0.5f};
    engine::Vec2 pivot{0.5f, 0.5f};
};
// Its own corner, or the middle of a side, on the same one of its parent.
IconPlace AtCorner(engine::Vec2 corner, engine::Vec2 position, engine::Vec2 size);
engine::Node* AddIconPart(engine::Node& parent, std::string name, const IconPlace& place);

// Lets touches through and keeps its sprite's proportions.
engine::Image* AddIconImage(engine::Node& parent, std::string name, const IconPlace& place);

// In the game's heavy font. A longer text is made smaller, down to the font's own limit.
engine::Text* AddIconText(engine::Node& parent, std::string name, const IconPlace& place, float fontSize,
                          engine::TextAlignment alignment);

StarRow* AddStarRow(engine::Node& parent, const IconPlace& place, float starSize);

// Rows keep their icons for the next update. The child of this name is shown again or made, with a rectangle
// and a T.
template <class T>
T& ShowChild(engine::Node& row, const std::string& name) {
    engine::Node* child = row.Find(name);
    if (!child) child = AddIconPart(row, name, {});
    child->SetActive(true);
    return *child->GetOrAdd<T>();
}

}  // namespace game
