#pragma once
#include <cstdint>

#include "app/badge_type.h"
#include "engine/base/delegate.h"
#include "player/currency_price_model.h"
#include "ui/base_page.h"

namespace game {

enum class ViewItemType : int32_t;
class LevelMapPage;
class Message;

// What lies above the level map: the land's name with the way to the next ones, the difficulties, the gifts
// for stars and the button that collects what all lands have gathered.
class LevelMapUIPage : public BasePage {
  public:
    std::string GetPagePath() const override;
    void OnCreate() override;
    void OnActivate() override;

  private:
    static LevelMapPage* GetMap();
    void AddButton(const char* path, ViewItemType type, BadgeType badge,
                   const engine::Delegate<void()>& clicked);
    void TurnArrow(const char* path, float degrees);  // as it is drawn, it points to the right
    void UpdateContents();
    void UpdateDifficulties(int32_t shown);
    void UpdateStars(int32_t difficulty);

    void MoveToLand(int steps);
    void ToggleDifficulties();
    void ChooseDifficulty(int32_t difficulty);
    void ClaimStars();
    void CollectAll();

    void OnChanged(Message&) { UpdateContents(); }
    void OnFightPrepare(Message&) { root()->SetActive(false); }
    void OnFightComplete(Message& message);
    void OnLandCleared(Message&) { Run(ShowCleared()); }
    engine::Routine ShowCleared();
    void OnCollected(Message& message);
    engine::Routine ShowCollected();

    CurrencyPriceModel m_collected;  // that he hasn't been told of yet
};

}  // namespace game
