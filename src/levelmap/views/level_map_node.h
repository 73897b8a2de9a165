#pragma once
#include <cstdint>

#include "engine/base/delegate.h"
#include "ui/base_view.h"

namespace game {

class LandMist;
class LevelButton;

// A land of the level map with the stages along its path, and what has come back to it since the player has
// won there. Dark mist lies over it until its last stage is won.
class LevelMapNode : public BaseView {
  public:
    int32_t StageGroupId() const { return m_stageGroupId; }
    void UpdateContent(int32_t stageGroupId, const engine::Delegate<void(int32_t)>& onStageClicked);
    LevelButton* GetLevelButtonOfStageId(int32_t stageId);
    LandMist* GetMist() const;

  private:
    bool UpdateStages(const engine::Delegate<void(int32_t)>& onStageClicked);

    int32_t m_stageGroupId = 0;
};

}  // namespace game
