/*
 * Layers a background, a picture and a frame, with two corner marks as children of the frame. Init
 * builds the parts once, the marks hidden; the two UpdateContents overloads then choose sprites
 * and decide whether frame and marks are seen. Calls before Init are ignored. Sprites are passed
 * by value and moved on, so each is tested for null before it is moved.
 */
#include "ui/icons/icon_with_background_view.h"

#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/ui/image.h"
#include "ui/icons/icon_parts.h"

namespace game {
namespace {

constexpr engine::Vec2 TOP_LEFT{0, 1};

// For 100 by 100 with 15 on each edge this gives 70 by 70. The result is centred by IconPlace's
// defaults, so unequal edges change the size but don't shift the part.
engine::Vec2 Within(float width, float height, const engine::Edges& offset) {
    return {width - offset.left - offset.right, height - offset.top - offset.bottom};
}

// An image without a sprite would be a plain white square.
void Show(engine::Image& image, engine::SpriteRef sprite) {
    image.SetEnabled(sprite != nullptr);
    image.SetSprite(std::move(sprite));
}

engine::Node* AddMark(engine::Node& frame, const char* name, const IconPlace& place, const char* sprite) {
    engine::Image* mark = AddIconImage(frame, name, place);
    mark->SetSprite(SpriteCache::GetSprite(sprite));
    mark->GetNode().SetActive(false);
    return &mark->GetNode();
}

}  // namespace

void IconWithBackgroundView::Init(float width, float height, const engine::Edges& bgOffset,
                                  const engine::Edges& iconOffset) {
    engine::Node& node = GetNode();
    node.GiveRect();
    node.SetSize({width, height});
    m_bg = AddIconImage(node, "bg", {.size = Within(width, height, bgOffset)});
    // AddIconImage keeps proportions and lets touches through; the background has to do the
    // opposite of both, filling its rectangle and catching the touches.
    m_bg->SetKeepAspect(false);
    m_bg->SetTouchTarget(true);
    m_icon = AddIconImage(node, "icon", {.size = Within(width, height, iconOffset)});
    m_frame = AddIconImage(node, "frame", {.size = {width, height}});
    m_frame->SetKeepAspect(false);

    engine::Node& frame = m_frame->GetNode();
    // The pivot stays in the middle, so the eye's centre lies 11 right of and 11 below the corner.
    // The patch hangs by its own corner and covers the upper left quarter.
    m_eye =
        AddMark(frame, "eye",
                {.size = {14, 12.5f}, .position = {11, -11}, .anchorMin = TOP_LEFT, .anchorMax = TOP_LEFT},
                "bg_skin");
    m_patch = AddMark(
        frame, "patch",
        {.size = {width / 2, height / 2}, .anchorMin = TOP_LEFT, .anchorMax = TOP_LEFT, .pivot = TOP_LEFT},
        "bg_puzzle");
}

void IconWithBackgroundView::UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon,
                                            engine::SpriteRef frame, IconSuperscriptType superscriptType) {
    if (!IsInited()) return;
    // A missing background is made transparent and not disabled, unlike the other layers, because
    // it is the part that takes touches.
    m_bg->SetColor(bg ? engine::Color{} : engine::Color{0, 0, 0, 0});
    m_bg->SetSprite(std::move(bg));
    Show(*m_icon, std::move(icon));
    Show(*m_frame, std::move(frame));
    // The other overload may have hidden this node. It must be active even without a frame sprite,
    // or the marks below it would not show.
    m_frame->GetNode().SetActive(true);
    m_eye->SetActive(superscriptType == IconSuperscriptType::Eye);
    m_patch->SetActive(superscriptType == IconSuperscriptType::Patch);
}

void IconWithBackgroundView::UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon,
                                            engine::ImageMode type) {
    if (!IsInited()) return;
    m_frame->GetNode().SetActive(false);
    m_bg->SetSprite(std::move(bg));
    m_bg->SetMode(type);
    Show(*m_icon, std::move(icon));
    m_eye->SetActive(false);
    m_patch->SetActive(false);
}

void IconWithBackgroundView::UpdateEyeSize(float width, float height) {
    if (!IsInited()) return;
    // The offset is that of the eye's centre: a picture of 100 by 100 gets an eye of 28 by 28,
    // centred 19 right of and 17 below the corner.
    m_eye->SetSizeDelta({0.28f * width, 0.28f * height});
    m_eye->SetAnchoredPosition({0.19f * width, -0.17f * height});
}

static const engine::RegisterComponent s_iconWithBackgroundView =
    engine::ComponentFields<IconWithBackgroundView>("IconWithBackgroundView");

}  // namespace game
