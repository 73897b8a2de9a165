#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/geometry.h"
#include "ui/base_page.h"

namespace game {

class LandMist;
class LevelMapNode;
class Message;

// The road through the world: ten lands, one above the other, with ten stages each. It opens where the player
// was last; he drags it up and down, as far as he has come, and chooses where to fight.
class LevelMapPage : public BasePage {
  public:
    std::string GetPagePath() const override;

    int32_t Difficulty() const { return m_difficulty; }
    // The stage group in the middle of the screen.
    int32_t ShownLand() const;
    // So many lands further up the road than where he is or goes, or down; 0 where he can't go yet.
    int32_t GetLandBeside(int steps) const;
    // Nothing for a land of another difficulty.
    LevelMapNode* GetLevelMapNode(int32_t stageGroupId);

    void OnActivate() override;
    void OnLateFrame() override;
    void PageWillAppear() override;
    void PageDidAppear() override;
    void PageWillDisappear() override;
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnDragMayStart(engine::PointerEvent& event) override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;

  private:
    void ShowDifficulty(int32_t difficulty);
    void UpdateContents();
    std::vector<LevelMapNode*> GetLands();
    LandMist* GetMistOf(int32_t stageGroupId);
    void SetShown(bool isShown);

    int32_t GetLandAt(float y) const;
    void LimitCamera();
    void ShowLand(int32_t stageGroupId, float seconds);
    void HideLandsOutOfSight();
    void RememberLand(int32_t stageGroupId);

    void OnStageClicked(int32_t stageId);
    void OnLandChosen(Message& message);
    void OnDifficultyChosen(Message& message);
    void OnReloadContents(Message& message);
    void OnAppPauseChanged(Message& message);

    void OnFightPrepare(Message& message);
    void OnFightComplete(Message& message);
    engine::Routine GoOnAfterBattle(int32_t clearedLand);
    engine::Routine ClearLand(int32_t stageGroupId);
    engine::Routine TellOfNewDifficulty();

    int32_t m_difficulty = 0;
    int32_t m_shownLand = 0;
    int32_t m_clearedLand = 0;            // whose mist lifts just now
    float m_cameraY = 0, m_lensSize = 0;  // when it was last looked at
    engine::Vec2 m_previousFinger;
};

}  // namespace game
