#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/store_records.pb.h"
#include "proto/user_record.pb.h"
#include "skins/skin_chests.h"
#include "store/shops.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;
using Offers = ShopRules::Offers;

// In the order of their rows. The offers of a shop that has closed are kept for older versions.
constexpr Offers UserModel::*OFFERS[] = {
    &UserModel::StoreHeroItems,  &UserModel::StoreEquipmentItems, &UserModel::StoreGloryItems,
    &UserModel::StoreGearItems,  &UserModel::StoreGuildItems,     &UserModel::StoreExploreItems,
    &UserModel::StoreGachaItems,
};

Offers UserModel::*FindShop(StoreItemType type) {
    const Shop shop = FindOfferKind(type).shop;
    if (shop != Shop::None) return GetShopRules(shop).offers;
    return type == StoreItemType::Equip ? &UserModel::StoreEquipmentItems : nullptr;
}

// In place of all rows that there were: the next offers may be fewer.
void SaveOffers(const UserModel& model) {
    std::vector<DBStoreItemModel> rows;
    for (const auto shop : OFFERS)
        for (const auto& offer : model.*shop) {
            rows.push_back(offer->ToDBModel());
            rows.back().Id = uint32_t(rows.size());
        }
    ReplaceRows(model, rows);

    std::vector<DBStoreSkinModel> chests;
    for (const auto& chest : model.StoreSkinItems)
        chests.push_back({.Id = uint32_t(chests.size() + 1), .packageId = chest->id()});
    ReplaceRows(model, chests);
}

// A chest holds what the tables say today. When one of them isn't made any more, all are drawn anew.
void SetSkinChests(UserModel& model, const std::vector<std::string>& packageIds) {
    model.StoreSkinItems.clear();
    for (const std::string& id : packageIds) {
        const auto chest = SkinChests::GenSkinCellModel(engine::ReadNumber<int32_t>(id).value_or(0));
        if (!chest) {
            engine::LogWarning("there is no chest of skins " + id + " any more");
            model.StoreSkinItems = SkinChests::GenSkinCellModels();
            return;
        }
        model.StoreSkinItems.push_back(chest);
    }
}

void LoadOffers(UserModel& model, UserRows& rows) {
    for (const auto shop : OFFERS) (model.*shop).clear();
    for (const auto& row : rows.All<DBStoreItemModel>("ORDER BY Id")) {
        const auto shop = FindShop(StoreItemType(row.type));
        if (shop) (model.*shop).push_back(std::make_shared<StoreItemModel>(row));
    }
    std::vector<std::string> packageIds;
    for (const auto& row : rows.All<DBStoreSkinModel>("ORDER BY Id")) packageIds.push_back(row.packageId);
    SetSkinChests(model, packageIds);
}

// What the guild offers isn't in a backup.
void WriteOffers(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.StoreHeroItems, record.mutable_store_hero_items());
    WriteRecords(model.StoreEquipmentItems, record.mutable_store_equipment_items());
    WriteRecords(model.StoreGloryItems, record.mutable_store_glory_items());
    WriteRecords(model.StoreGearItems, record.mutable_store_gear_items());
    WriteRecords(model.StoreExploreItems, record.mutable_store_explore_items());
    WriteRecords(model.StoreGachaItems, record.mutable_store_gacha_items());
    for (const auto& chest : model.StoreSkinItems) *record.add_store_skin_items() = *chest;
}

void ReadOffers(const PBUserModel& record, UserModel& model) {
    ReadRecords(record.store_hero_items(), model.StoreHeroItems);
    ReadRecords(record.store_equipment_items(), model.StoreEquipmentItems);
    ReadRecords(record.store_glory_items(), model.StoreGloryItems);
    ReadRecords(record.store_gear_items(), model.StoreGearItems);
    ReadRecords(record.store_explore_items(), model.StoreExploreItems);
    ReadRecords(record.store_gacha_items(), model.StoreGachaItems);
    std::vector<std::string> packageIds;
    for (const auto& chest : record.store_skin_items()) packageIds.push_back(chest.id());
    SetSkinChests(model, packageIds);
}

}  // namespace

const StoredFeature STORED_STORE{
    .save = &SaveOffers, .load = &LoadOffers, .write = &WriteOffers, .read = &ReadOffers};

}  // namespace game
