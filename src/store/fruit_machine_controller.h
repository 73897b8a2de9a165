#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "app/custom_double.h"
#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBFruitMachineItemConfig;
}

namespace game {

class Message;
struct FruitMachineItemModel;
struct FruitMachineModel;

// The player's fruit machines. Each day they are filled anew; a draw takes one thing out, and the first ones
// of a day cost least. Every draw brings a point, and points bring an award that is certain. Gear and runes
// go into a basket, which he empties when he has room for them.
class FruitMachineController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Init();

    // Asks the server for a draw. Model_FruitMachine_CollectSuccess tells what has come.
    void Draw(int32_t machineId);
    // A toast says how many points it takes.
    void CollecGuanteeAward(int32_t machineId);
    // Takes as much out of the basket as there is room for.
    void CollectBagItems();

    // Nothing for one that he doesn't have yet.
    std::shared_ptr<FruitMachineModel> FindMachine(int32_t machineId) const;
    static CurrencyPriceModel GetFruitMachineCollectPrice(const FruitMachineModel& machine);
    static bool IsMachineCollectFree(const FruitMachineModel& machine);
    // Something is free, or waits in the basket, or a new day has come.
    bool HasNews() const;

  private:
    using ItemConfig = Torvane::Game::PBFruitMachineItemConfig;
    using Slots = std::vector<std::shared_ptr<FruitMachineItemModel>>;

    void OnLevelUp(Message& message);
    void OnDayChanged(Message& message);
    void HandleFruitMachineLevelChanged();
    void BeginDay();

    void GenerateFruitMachineItems(FruitMachineModel& machine);
    std::vector<int32_t> GetEligibleItems(const FruitMachineModel& machine) const;
    static std::vector<int32_t> PickRandomItems(std::vector<int32_t> items, bool hasSpecialItem);

    void CollectSlotItem(int32_t machineId);
    Slots ListDrawable(int32_t machineId) const;
    // True when it went into the basket.
    bool CollectMachineItem(int32_t type, int32_t id, double count);
};

}  // namespace game
