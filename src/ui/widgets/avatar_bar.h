#pragma once
#include <string>

#include "engine/base/event.h"
#include "engine/draw/sprite.h"
#include "ui/base_component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class ButtonCom;
class ProgressBar;

// The player's own badge: his face, his name, his level and how far he is to the next one. A touch on the
// face is told by onClick.
class AvatarBar : public BaseComponent {
  public:
    static constexpr float WIDTH = 264, HEIGHT = 90;

    void Init();
    // Without a name he goes by the one that all new players have. lvProgress is from 0 to 1.
    void UpdateContents(engine::SpriteRef avatar, const std::string& name, const std::string& lv,
                        float lvProgress);

    // The signed-in player as he is now.
    void ShowPlayer();

    engine::Node* Bg() const { return m_bg.Get(); }
    engine::Event<>& onClick() { return m_onClick; }

  private:
    void SetupContents();
    void AddAvatar();
    void AddName();
    void AddLevel();

    engine::Ref<engine::Node> m_bg;
    engine::Ref<engine::Image> m_avatar;
    engine::Ref<ButtonCom> m_avatarButton;
    engine::Ref<engine::Text> m_nameText, m_levelText;
    engine::Ref<ProgressBar> m_progressBar;
    engine::Event<> m_onClick;
};

}  // namespace game
