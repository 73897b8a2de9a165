#include "store/fruit_machine_models.h"

#include <algorithm>

#include "app/app_clock.h"
#include "proto/store_config.pb.h"
#include "proto/store_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using namespace Torvane::Game;

const RecordCopy<DBFruitMachineModel, PBFruitMachineModel> MACHINE_RECORD;
const RecordCopy<DBFruitMachineBagModel, PBFruitMachineBagModel> BAG_RECORD;
const RecordCopy<DBFruitMachineItemModel, PBFruitMachineItemModel> ITEM_RECORD(
    {{"machineItemId", ""}, {"randomItemId", "random_id"}, {"collectedRandom", "collected_reward"}});

}  // namespace

// ----------------------------------------------------------------------------------------------- the machine

FruitMachineModel::FruitMachineModel(int32_t aMachineId) { machineId = aMachineId; }
FruitMachineModel::FruitMachineModel(const DBFruitMachineModel& row)
    : DBFruitMachineModel(row),
      lastAsyncTime(row.lastAsyncTime.empty()
                        ? AppClock::UtcNow()
                        : DateTime::ParseOrMin(row.lastAsyncTime).WithKind(DateTimeKind::Utc)) {}
FruitMachineModel::FruitMachineModel(const PBFruitMachineModel& record)
    : FruitMachineModel(MACHINE_RECORD.ToRow(record)) {}

DBFruitMachineModel FruitMachineModel::ToDBModel() const {
    DBFruitMachineModel row = *this;
    row.lastAsyncTime = AppClock::FormatDateTimeToString(lastAsyncTime);
    return row;
}
PBFruitMachineModel FruitMachineModel::ConvertToProtoBuffer() const {
    return MACHINE_RECORD.ToRecord(ToDBModel());
}

const PBFruitMachineConfig* FruitMachineModel::config() const {
    return GetConfig<PBFruitMachineConfig>(machineId);
}

void FruitMachineModel::ResetPurchaseTime() {
    purchaseTime = 0;
    lastAsyncTime = AppClock::UtcNow();
}

void FruitMachineModel::PurchaseMachine() {
    ++purchaseTime;
    poolState = int32_t(FruitMachinePoolState::Normal);
    const Column needs(config()->guaranteeawardcondition());
    if (!needs.IsEmpty()) rewardPoints = std::min(rewardPoints, needs.Get(needs.Count() - 1) - 1) + 1;
}

int32_t FruitMachineModel::GetNextGuaranteeAwardIndex() const {
    return std::clamp(guaranteeTime, 0, std::max(config()->guaranteeawardcondition_size() - 1, 0));
}
int32_t FruitMachineModel::GetGuaranteeNeed() const {
    return Column(config()->guaranteeawardcondition()).Get(GetNextGuaranteeAwardIndex());
}
void FruitMachineModel::CollectGuarantee() {
    guaranteeTime = GetNextGuaranteeAwardIndex() + 1;
    guaranteeTime = GetNextGuaranteeAwardIndex();  // the last award comes again and again
    rewardPoints = 0;
}

// ------------------------------------------------------------------------------------------------- its slots

FruitMachineItemModel::FruitMachineItemModel(int32_t machineId, int32_t slotId, int32_t itemId) {
    machineItemId = machineId * SLOTS_OF_A_MACHINE + slotId;
    randomItemId = itemId;
}
FruitMachineItemModel::FruitMachineItemModel(const PBFruitMachineItemModel& record)
    : DBFruitMachineItemModel(ITEM_RECORD.ToRow(record)) {
    machineItemId = record.machine_id() * SLOTS_OF_A_MACHINE + record.slot_id();
}
PBFruitMachineItemModel FruitMachineItemModel::ConvertToProtoBuffer() const {
    PBFruitMachineItemModel record = ITEM_RECORD.ToRecord(*this);
    record.set_machine_id(MachineId());
    record.set_slot_id(SlotId());
    return record;
}

const PBFruitMachineItemConfig* FruitMachineItemModel::RandomConfig() const {
    return GetConfig<PBFruitMachineItemConfig>(randomItemId);
}

// ---------------------------------------------------------------------------------------------- what it gave

FruitMachineBagModel::FruitMachineBagModel(const PBFruitMachineBagModel& record)
    : DBFruitMachineBagModel(BAG_RECORD.ToRow(record)) {}
PBFruitMachineBagModel FruitMachineBagModel::ConvertToProtoBuffer() const {
    return BAG_RECORD.ToRecord(*this);
}

}  // namespace game
