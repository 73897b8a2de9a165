#pragma once
#include <string>

#include "engine/draw/resample.h"
#include "engine/draw/sprite.h"
#include "ui/base_view.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class IconWithBackgroundView;
class StarRow;

// The icon of something that the player owns and levels up: a hero, a pet, gear, a rune. Stars stand on its
// lower edge, the level on a dark strip in the picture. It does nothing before Init().
class LevelStarIconWithBackgroundView : public BaseView {
  public:
    void Init(float width, float height, int starSize, int levelSize, int iconMargin, float starOffset,
              int bgMargin);
    bool IsInited() const { return bool(m_levelText); }

    // The strip shows while there is a text on it.
    void UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon, engine::SpriteRef frame, int starCount,
                        const std::string& levelText);
    // "+7"; the strip stays as it is.
    void UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon, engine::SpriteRef frame, int starCount,
                        int level);
    // Of what isn't obtained yet, the text is its progress: in the middle and without the strip.
    void UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon, engine::SpriteRef frame, int starCount,
                        const std::string& levelText, bool isObtain);
    // Without frame and stars, on a background that may stretch.
    void UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon, const std::string& levelText,
                        engine::ImageMode type);

    void UpdateIconContents(engine::SpriteRef bg, engine::SpriteRef icon, engine::SpriteRef frame,
                            int starCount);
    void UpdateIconContents(engine::SpriteRef bg, engine::SpriteRef icon, engine::ImageMode type);

    engine::Image* GetIconImage() const;

  private:
    void SetLevel(const std::string& text, bool hasStrip);

    engine::Ref<engine::Text> m_levelText;
    engine::Ref<engine::Image> m_levelBack;
    engine::Ref<IconWithBackgroundView> m_iconView;
    engine::Ref<StarRow> m_starsText;
};

}  // namespace game
