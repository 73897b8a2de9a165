#pragma once
#include <cstdint>

#include "engine/base/geometry.h"
#include "ui/base_page.h"

namespace game {

class LevelMapNode;
class Message;

// The road through the world: ten lands, one above the other, with ten stages each. The player drags it up
// and down, as far as he has come, and chooses where to fight.
class LevelMapPage : public BasePage {
  public:
    std::string GetPagePath() const override;

    // The land of a stage group of the difficulty that is shown.
    LevelMapNode* GetLevelMapNode(int32_t stageGroupId);
    void ShowDifficulty(int32_t difficulty);
    void ShowLand(int32_t stageGroupId);
    // From the land in sight to the next ones, as far as he has come.
    void MoveToLand(int steps);
    int32_t Difficulty() const { return m_difficulty; }
    int32_t ShownLand() const;

    void OnActivate() override;
    void OnDeactivate() override;
    void PageWillAppear() override;
    void PageWillDisappear() override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;

  private:
    std::vector<LevelMapNode*> GetLands();
    void UpdateContents();
    void LimitCamera();
    void HideLandsOutOfSight();
    void SetShown(bool isShown);
    void OnStageClicked(int32_t stageId);

    void OnFightPrepare(Message& message);
    void OnFightComplete(Message& message);
    void OnProgressChanged(Message& message);
    engine::Routine CelebrateLand(int32_t stageGroupId);

    int32_t m_difficulty = 0;
    int32_t m_wonLand = 0;  // by the battle that covers the map
    engine::Vec2 m_previousFinger;
};

}  // namespace game
