#pragma once
#include <cstdint>

#include "app/date_time.h"
#include "storage/rows/store_rows.h"

namespace Torvane::Game {
class PBFruitMachineBagModel;
class PBFruitMachineConfig;
class PBFruitMachineItemConfig;
class PBFruitMachineItemModel;
class PBFruitMachineModel;
}  // namespace Torvane::Game

namespace game {

// What a machine is filled from the next time.
enum class FruitMachinePoolState : int32_t {
    Uninitialized = 0,
    Default = 1,  // what a machine holds before its first draw
    Normal = 2,
};

// One of the player's fruit machines.
struct FruitMachineModel : DBFruitMachineModel {
    DateTime lastAsyncTime;  // universal: when its day began

    explicit FruitMachineModel(int32_t aMachineId);
    // Without a time, its day begins now.
    explicit FruitMachineModel(const DBFruitMachineModel& row);
    explicit FruitMachineModel(const Torvane::Game::PBFruitMachineModel& record);
    DBFruitMachineModel ToDBModel() const;
    Torvane::Game::PBFruitMachineModel ConvertToProtoBuffer() const;

    // Nothing when this version has no such machine.
    const Torvane::Game::PBFruitMachineConfig* config() const;
    FruitMachinePoolState PoolState() const { return FruitMachinePoolState(poolState); }

    void ResetPurchaseTime();  // a new day
    void PurchaseMachine();    // a draw
    // The award that comes with enough points, and the points that it takes. The last one comes again and
    // again; beyond what it takes, no points are counted.
    int32_t GetNextGuaranteeAwardIndex() const;
    int32_t GetGuaranteeNeed() const;
    void CollectGuarantee();
};

// One slot of a machine.
struct FruitMachineItemModel : DBFruitMachineItemModel {
    // Both numbers stand in one, in the row's key: others than these don't fit.
    static bool HasPlace(int32_t machineId, int32_t slotId) {
        return machineId >= 0 && machineId < 1'000'000 && slotId >= 0 && slotId < SLOTS_OF_A_MACHINE;
    }

    FruitMachineItemModel(int32_t machineId, int32_t slotId, int32_t itemId);
    explicit FruitMachineItemModel(const DBFruitMachineItemModel& row) : DBFruitMachineItemModel(row) {}
    explicit FruitMachineItemModel(const Torvane::Game::PBFruitMachineItemModel& record);
    const DBFruitMachineItemModel& ToDBModel() const { return *this; }
    Torvane::Game::PBFruitMachineItemModel ConvertToProtoBuffer() const;

    int32_t MachineId() const { return machineItemId / SLOTS_OF_A_MACHINE; }
    int32_t SlotId() const { return machineItemId % SLOTS_OF_A_MACHINE; }
    const Torvane::Game::PBFruitMachineItemConfig* RandomConfig() const;
    bool CanBeDrawn() const { return !collectedRandom && !emptyState && RandomConfig(); }

  private:
    static constexpr int32_t SLOTS_OF_A_MACHINE = 100;
};

// Gear or a rune that a machine has given, and that waits until there is room for it.
struct FruitMachineBagModel : DBFruitMachineBagModel {
    explicit FruitMachineBagModel(const DBFruitMachineBagModel& row) : DBFruitMachineBagModel(row) {}
    explicit FruitMachineBagModel(const Torvane::Game::PBFruitMachineBagModel& record);
    const DBFruitMachineBagModel& ToDBModel() const { return *this; }
    Torvane::Game::PBFruitMachineBagModel ConvertToProtoBuffer() const;
};

}  // namespace game
