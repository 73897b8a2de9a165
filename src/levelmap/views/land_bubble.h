#pragma once
#include <cstdint>

#include "ui/buttons/base_scene_button.h"

namespace game {

// Hangs over a land that gathers something and tells from afar how much there is. A touch opens what it
// holds.
class LandBubble : public BaseSceneButton {
  public:
    void UpdateContent(int32_t stageGroupId);

    void OnCreate() override;
    void OnActivate() override;
    void OnPointerClick(engine::PointerEvent& event) override;

  private:
    void OnTimer(int) { UpdateContent(m_stageGroupId); }

    int32_t m_stageGroupId = 0;
};

}  // namespace game
