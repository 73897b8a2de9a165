#pragma once
#include "engine/base/geometry.h"
#include "engine/draw/resample.h"
#include "engine/draw/sprite.h"
#include "ui/base_view.h"

namespace engine {
class Image;
}

namespace game {

// The mark in an icon's corner that tells a skin or a pet's fragments from the thing itself.
enum class IconSuperscriptType : int32_t { None = 0, Eye = 1, Patch = 2, Rune = 3 };

// The innermost layer of every icon: a background, the picture and a frame over each other, and a corner
// mark.
class IconWithBackgroundView : public BaseView {
  public:
    bool IsInited() const { return bool(m_bg); }
    // The offsets move the edges of background and picture inwards.
    void Init(float width, float height, const engine::Edges& bgOffset, const engine::Edges& iconOffset);

    void UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon, engine::SpriteRef frame,
                        IconSuperscriptType superscriptType);
    // Without frame and mark, on a background that may stretch.
    void UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon, engine::ImageMode type);
    // Fits the skin's mark to a picture of this size.
    void UpdateEyeSize(float width, float height);

    engine::Image* bg() const { return m_bg.Get(); }
    engine::Image* icon() const { return m_icon.Get(); }

  private:
    engine::Ref<engine::Image> m_bg;  // the only part that catches touches
    engine::Ref<engine::Image> m_icon;
    engine::Ref<engine::Image> m_frame;
    engine::Ref<engine::Node> m_eye;
    engine::Ref<engine::Node> m_patch;
};

}  // namespace game
