#pragma once
#include "assets/view_item_type.h"
#include "engine/base/delegate.h"
#include "engine/draw/sprite.h"
#include "ui/buttons/base_scene_button.h"

namespace game {

// A building that can be tapped, on the home map and on the health map: its picture, the ground below it, its
// name and its badge. Whoever owns it says what a tap does, also on one that isn't open yet.
class HomeButton : public BaseSceneButton {
  public:
    using ItemButtonClickEventHandler = engine::Delegate<void(ViewItemType)>;

    ItemButtonClickEventHandler onClick;
    ItemButtonClickEventHandler onPointerDown;
    ItemButtonClickEventHandler onPointerUp;

    HomeButton& Init(ViewItemType type);
    ViewItemType Type() const { return m_type; }

    // A building that isn't open yet stands in the mist, with a lock beside its grey name.
    void SetDisable(bool disable);
    void SetGround(const engine::SpriteRef& ground);
    void ShowBadge(bool isShown);

    void OnCreate() override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;

  private:
    ViewItemType m_type = ViewItemType::None;
};

}  // namespace game
