#pragma once
#include <cstdint>
#include <functional>

#include "engine/base/delegate.h"
#include "ui/buttons/base_scene_button.h"

namespace Torvane::Game {
class PBStageConfig;
}

namespace game {

// A stage on the level map: what kind it is, its number, the stars won there, and a flag where the player
// stands.
class LevelButton : public BaseSceneButton {
  public:
    engine::Delegate<void(int32_t stageId)> onClick;
    std::function<void()> onAppendClick;  // something more, before the click itself

    int32_t StageId() const { return m_stageId; }
    void UpdateContent(const Torvane::Game::PBStageConfig& stageConfig);
    // Shows it as open, whatever it is.
    void SetDefaultUnlockContent(const Torvane::Game::PBStageConfig& stageConfig);

    void OnCreate() override;
    void OnPointerClick(engine::PointerEvent& event) override;

  private:
    void ShowNumber(const Torvane::Game::PBStageConfig& stageConfig, bool isOpen);

    int32_t m_stageId = 0;
};

}  // namespace game
