#pragma once
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace game {

// Fits a page, which is laid out for 750 x 1334, to the real screen. On tall phones with a notch it can push
// the page's content down and colour the strip around the notch.
class CustomCanvasScaler : public engine::CanvasScaler {
  public:
    static constexpr float PADDING_TOP = 88;

    bool Padding_IPhoneX = false;
    engine::Color paddingColor{0x4d, 0x4d, 0xa3};  // of the strip

    // Again whenever Padding_IPhoneX has changed. Content that was pushed down once stays there.
    void Setup();
    void CheckThenCreatePaddings_iPhoneX();

    void OnCreate() override { Setup(); }
    void OnLateFrame() override;

  private:
    void FitAnew();
    void SetRootTop(float offset);
    void CreatePaddingTop();

    engine::Ref<engine::Image> m_paddingTop;
    engine::Ref<engine::Node> m_root;
    engine::Vec2 m_screen;  // that it fits
};

}  // namespace game
