#pragma once
#include <functional>
#include <string>

#include "rewards/box_type.h"
#include "ui/base_view.h"

namespace engine {
class Figure;
}

namespace game {

// A chest that shakes, springs open, and stays so. Its template is a figure, and perhaps a child "from_pos"
// where the rewards come out.
class ChestView : public BaseView {
  public:
    // What the chest's animations are called, such as "chest_A"; empty for none of the looks.
    static std::string PickAnimationName(BoxType boxType);

    // `onAward` is told once: when the rewards come out, or at once when the chest can't be played.
    void Open(const std::string& animationName, std::function<void()> onAward);
    // The open chest, without any waiting.
    void ShowOpen(const std::string& animationName);
    // What it has held springs out of its mouth to its place on the page.
    engine::Routine LetOut(engine::Node& held);

  private:
    engine::Routine Play(std::string animationName);
    void Award();
    engine::Vec2 GetMouth() const;  // in the world

    std::function<void()> m_onAward;
};

}  // namespace game
