#pragma once
#include <cstdint>

#include "player/formation.h"
#include "ui/base_page.h"

namespace Torvane::Game {
class PBStageConfig;
}

namespace game {

class Message;

// Before a battle on the map: who waits there, what each star asks for, what can be won, and the team that
// goes.
class PVEBattlePreparePage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override;
    void SetParams(const UiParams& uiParams) override;  // "StageID"
    void OnActivate() override;
    void ClosePage() override;
    ButtonCom* closeButton() override;

  private:
    const Torvane::Game::PBStageConfig* GetStage() const;
    void UpdateContents();
    void ShowTitle(const Torvane::Game::PBStageConfig& stage);
    void ShowEnemies(const Torvane::Game::PBStageConfig& stage);
    void ShowStars(const Torvane::Game::PBStageConfig& stage);
    void ShowLoot(const Torvane::Game::PBStageConfig& stage);
    void ShowTeam(bool areTwo);
    void ShowHeroes(const char* part, const Formation<std::string>& team, const ViewParameters& look);
    void ShowPrice(const Torvane::Game::PBStageConfig& stage);
    void DecodeBattleBeside() const;

    void OnGoClicked();
    void OnTeamClicked();
    void OnSweepClicked();
    void OnChanged(Message&) { UpdateContents(); }

    int32_t m_stageId = 0;
};

}  // namespace game
