/*
 * Builds the nodes that icons are made of. The image, text and star row helpers all go through
 * AddIconPart, which creates the child and places it, and then add their own component. Each call
 * makes a new child and doesn't look for one of the same name.
 */
#include "ui/icons/icon_parts.h"

#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/icons/star_row.h"

namespace game {
namespace {

// Amounts and levels stand on pictures of any colour.
constexpr float OUTLINE = 2;
constexpr engine::Color OUTLINE_COLOR{38, 32, 66, 255};

}  // namespace

// Using one point as both anchors and pivot ties corner to corner: {1, 0} with position {-4, 4}
// puts the part's lower right corner 4 left of and 4 above its parent's.
IconPlace AtCorner(engine::Vec2 corner, engine::Vec2 position, engine::Vec2 size) {
    return {.size = size, .position = position, .anchorMin = corner, .anchorMax = corner, .pivot = corner};
}

engine::Node* AddIconPart(engine::Node& parent, std::string name, const IconPlace& place) {
    engine::Node* part = parent.CreateChild(std::move(name));
    part->GiveRect();
    part->SetPivot(place.pivot);
    part->SetAnchors(place.anchorMin, place.anchorMax);
    part->SetSize(place.size);
    part->SetAnchoredPosition(place.position);
    return part;
}

engine::Image* AddIconImage(engine::Node& parent, std::string name, const IconPlace& place) {
    auto* image = AddIconPart(parent, std::move(name), place)->Add<engine::Image>();
    image->SetKeepAspect(true);
    image->SetTouchTarget(false);
    return image;
}

engine::Text* AddIconText(engine::Node& parent, std::string name, const IconPlace& place, float fontSize,
                          engine::TextAlignment alignment) {
    auto* text = AddIconPart(parent, std::move(name), place)->Add<engine::Text>();
    text->SetFontSize(fontSize);
    // With the maximum equal to the wanted size, fitting can shrink a text but never enlarge it.
    text->SetMaxSize(fontSize);
    text->SetAlignment(alignment);
    text->SetOutline(OUTLINE);
    text->SetOutlineColor(OUTLINE_COLOR);
    text->GetNode().Add<LocalizedTextFont>();
    return text;
}

StarRow* AddStarRow(engine::Node& parent, const IconPlace& place, float starSize) {
    auto* row = AddIconPart(parent, "stars", place)->Add<StarRow>();
    row->SetStarSize(starSize);
    return row;
}

}  // namespace game
