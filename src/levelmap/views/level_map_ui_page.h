#pragma once
#include <cstdint>

#include "ui/base_page.h"

namespace game {

class LevelMapPage;
class Message;

// What lies above the level map: the land's name with the way to the next ones, the difficulties, the gifts
// for stars and the button that collects what all lands have gathered.
class LevelMapUIPage : public BasePage {
  public:
    std::string GetPagePath() const override;
    void PageDidAppear() override;
    void OnActivate() override;
    void OnDeactivate() override;

  private:
    static LevelMapPage* GetMap();
    void UpdateContents();
    void UpdateStars(int32_t difficulty);

    void MoveToLand(int steps);
    void ToggleDifficulties();
    void ChooseDifficulty(int32_t difficulty);
    void ClaimStars();
    void CollectAll();
    void OnChanged(Message&) { UpdateContents(); }
    void OnFightPrepare(Message&) { root()->SetActive(false); }
    void OnFightComplete(Message& message);
};

}  // namespace game
