#include "engine/base/log.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/store_records.pb.h"
#include "proto/user_record.pb.h"
#include "store/fruit_machine_models.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;
using Items = UserModel::List<FruitMachineItemModel>;

Items ListItems(const UserModel& model) {
    Items all;
    for (const auto& [machine, items] : model.MachineItems) all.insert(all.end(), items.begin(), items.end());
    return all;
}

void SortIn(UserModel& model, const Items& items) {
    model.MachineItems.clear();
    for (const auto& item : items) model.MachineItems[item->MachineId()].push_back(item);
}

// A machine may have fewer slots than before, and what has left the basket is gone.
void Save(const UserModel& model) {
    SaveRows(model, model.FruitMachineModels);
    std::vector<DBFruitMachineItemModel> items;
    for (const auto& item : ListItems(model)) items.push_back(*item);
    ReplaceRows(model, items);
    std::vector<DBFruitMachineBagModel> bag;
    for (const auto& entry : model.MachineBagModels) bag.push_back(*entry);
    ReplaceRows(model, bag);
}

void Load(UserModel& model, UserRows& rows) {
    LoadList<DBFruitMachineModel>(model.FruitMachineModels, rows);
    Items items;
    LoadList<DBFruitMachineItemModel>(items, rows);
    SortIn(model, items);
    LoadList<DBFruitMachineBagModel>(model.MachineBagModels, rows);
}

void Write(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.FruitMachineModels, record.mutable_fruit_machine_models());
    WriteRecords(ListItems(model), record.mutable_fruit_machine_item_models());
    WriteRecords(model.MachineBagModels, record.mutable_fruit_machine_bag_models());
}

void Read(const PBUserModel& record, UserModel& model) {
    ReadRecords(record.fruit_machine_models(), model.FruitMachineModels);
    Items items;
    for (const auto& item : record.fruit_machine_item_models()) {
        if (FruitMachineItemModel::HasPlace(item.machine_id(), item.slot_id()))
            items.push_back(std::make_shared<FruitMachineItemModel>(item));
        else
            engine::LogWarning(
                fmt::format("fruit machine {} has no slot {}", item.machine_id(), item.slot_id()));
    }
    SortIn(model, items);
    ReadRecords(record.fruit_machine_bag_models(), model.MachineBagModels);
}

}  // namespace

const StoredFeature STORED_FRUIT_MACHINES{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
