#pragma once

namespace game {

class CurrencyPriceModel;

// What pages and buttons ask about the signed-in player. His state answers once he has logged in; until then
// nobody is signed in. Tests and the gallery bring a player of their own.
class UiPlayer {
  public:
    virtual ~UiPlayer() = default;
    virtual bool IsMainTutorialFinished() const = 0;
    virtual bool CanAfford(const CurrencyPriceModel& price) const = 0;

    // Nothing when nobody is signed in.
    static UiPlayer* Current() { return s_current; }
    static void SetCurrent(UiPlayer* player) { s_current = player; }

  private:
    static inline UiPlayer* s_current = nullptr;
};

}  // namespace game
