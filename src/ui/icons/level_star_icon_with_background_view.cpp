/*
 * Builds an icon with a row of stars and a level text on a strip, and refills it for the different
 * states of an item. Init() creates the parts, with strip and text as children of the picture. The
 * UpdateContents() overloads differ in what they do with text and strip; each then hands its
 * sprites to an UpdateIconContents(), which feeds the inner view. Until Init() has made the level
 * text, the updates return without doing anything.
 */
#include "ui/icons/level_star_icon_with_background_view.h"

#include <algorithm>

#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/icons/icon_parts.h"
#include "ui/icons/icon_with_background_view.h"
#include "ui/icons/star_row.h"

namespace game {
namespace {

using engine::SpriteRef;

constexpr engine::Vec2 LEFT_CORNER{0, 0}, RIGHT_CORNER{1, 0};

engine::Edges AllSides(int inset) { return {float(inset), float(inset), float(inset), float(inset)}; }

}  // namespace

void LevelStarIconWithBackgroundView::Init(float width, float height, int starSize, int levelSize,
                                           int iconMargin, float starOffset, int bgMargin) {
    engine::Node& node = GetNode();
    node.GiveRect();
    node.SetSize({width, height});
    m_iconView = AddIconPart(node, "icon", {.size = {width, height}})->Add<IconWithBackgroundView>();
    m_iconView->Init(width, height, AllSides(bgMargin), AllSides(iconMargin));

    const float star = float(starSize), level = float(levelSize);
    // The row grows with its stars: for a star size of 24 and an icon 100 wide, the size given is
    // 110 by 36.
    m_starsText = AddStarRow(node,
                             {.size = {width + star * 10 / 24, star * 1.5f},
                              .position = {0, starOffset},
                              .anchorMin = LEFT_CORNER,
                              .anchorMax = RIGHT_CORNER},
                             star);

    // A rune is larger than the ground it lies on: its level keeps within the ground's border.
    const bool coversGround = iconMargin < bgMargin;
    // With a width of 100, a background margin of 5 and an icon margin of 2, the level's margin is
    // 6 * 5 = 30, which leaves 70. With an icon margin of 10 the picture lies inside the
    // background, the margin is those 10, and 90 are left.
    const int levelMargin = coversGround ? 6 * bgMargin : iconMargin;
    // The strip's height jumps at a level size of 21: a size of 20 gives 20 * 30 / 25 = 24, a size
    // of 24 gives 24 * 30 / 20 = 36.
    IconPlace place{.size = {width - float(levelMargin), level * 30 / (levelSize < 21 ? 25.0f : 20.0f)},
                    .position = {0, float(levelSize + (coversGround ? 2 : 1) * bgMargin - iconMargin)},
                    .anchorMin = LEFT_CORNER,
                    .anchorMax = RIGHT_CORNER};
    engine::Node& picture = m_iconView->icon()->GetNode();
    IconPlace strip = place;  // ends where the picture does
    // The larger of the two margins is taken off on both sides: for margins of 10 and 5 and a
    // width of 100, the strip is cut from 90 to 80, while the text keeps 90.
    strip.size.x = std::min(strip.size.x, width - 2 * float(std::max(iconMargin, bgMargin)));
    // The strip is made before the text, which has to lie on top of it.
    m_levelBack = AddIconImage(picture, "levelBack", strip);
    // The sprite must stretch to the strip's size, whatever its own proportions.
    m_levelBack->SetKeepAspect(false);
    m_levelBack->SetSprite(SpriteCache::GetSprite("bg_shadow_level"));
    // The text's box is always one and a half times the level size high. `strip` is a copy, so
    // this doesn't alter it.
    place.size.y = level * 30 / 20;
    m_levelText = AddIconText(picture, "level", place, level, engine::TextAlignment::LowerLeft);
}

engine::Image* LevelStarIconWithBackgroundView::GetIconImage() const {
    // Null before Init(), so callers have to check.
    return m_iconView ? m_iconView->icon() : nullptr;
}

void LevelStarIconWithBackgroundView::SetLevel(const std::string& text, bool hasStrip) {
    m_levelText->SetText(text);
    m_levelBack->GetNode().SetActive(hasStrip);
}

void LevelStarIconWithBackgroundView::UpdateContents(SpriteRef bg, SpriteRef icon, SpriteRef frame,
                                                     int starCount, const std::string& levelText) {
    if (!IsInited()) return;
    SetLevel(levelText, !levelText.empty());
    UpdateIconContents(std::move(bg), std::move(icon), std::move(frame), starCount);
}

void LevelStarIconWithBackgroundView::UpdateContents(SpriteRef bg, SpriteRef icon, SpriteRef frame,
                                                     int starCount, int level) {
    if (!IsInited()) return;
    m_levelText->SetText(fmt::format("+{}", level));
    UpdateIconContents(std::move(bg), std::move(icon), std::move(frame), starCount);
}

void LevelStarIconWithBackgroundView::UpdateContents(SpriteRef bg, SpriteRef icon, SpriteRef frame,
                                                     int starCount, const std::string& levelText,
                                                     bool isObtain) {
    if (!IsInited()) return;
    using engine::TextAlignment;
    // The alignment outlasts this call: Init() sets LowerLeft and the other overloads don't touch
    // it, so a view that has been through here keeps the alignment chosen last.
    m_levelText->SetAlignment(isObtain ? TextAlignment::MiddleLeft : TextAlignment::MiddleCenter);
    SetLevel(levelText, isObtain);
    UpdateIconContents(std::move(bg), std::move(icon), std::move(frame), starCount);
}

void LevelStarIconWithBackgroundView::UpdateContents(SpriteRef bg, SpriteRef icon,
                                                     const std::string& levelText, engine::ImageMode type) {
    if (!IsInited()) return;
    SetLevel(levelText, !levelText.empty());
    UpdateIconContents(std::move(bg), std::move(icon), type);
    // The UpdateIconContents() that takes an image mode leaves the stars alone; without this line
    // a reused view would still show those of its former item.
    m_starsText->SetCount(0);
}

void LevelStarIconWithBackgroundView::UpdateIconContents(SpriteRef bg, SpriteRef icon, SpriteRef frame,
                                                         int starCount) {
    // Checked again because this method is public and can be called without UpdateContents(). In
    // that case the level text and its strip stay as they were.
    if (!IsInited()) return;
    m_iconView->UpdateContents(std::move(bg), std::move(icon), std::move(frame), IconSuperscriptType::None);
    m_starsText->SetCount(starCount);
}

void LevelStarIconWithBackgroundView::UpdateIconContents(SpriteRef bg, SpriteRef icon,
                                                         engine::ImageMode type) {
    if (!IsInited()) return;
    // Called directly, this changes only the inner view: stars, level and strip remain from the
    // call before.
    m_iconView->UpdateContents(std::move(bg), std::move(icon), type);
}

static const engine::RegisterComponent s_levelStarIconWithBackgroundView =
    engine::ComponentFields<LevelStarIconWithBackgroundView>("LevelStarIconWithBackgroundView");

}  // namespace game
