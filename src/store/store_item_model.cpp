#include "store/store_item_model.h"

#include <algorithm>

#include "assets/icon_lookups.h"
#include "proto/gear_config.pb.h"
#include "proto/store_records.pb.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"
#include "store/shops.h"

namespace game {
namespace {

using Torvane::Game::PBStoreItemModel;

const RecordCopy<DBStoreItemModel, PBStoreItemModel> OFFER_RECORD({{"Id", ""}, {"sellPercentage", "sell"}});

}  // namespace

StoreItemModel::StoreItemModel(const PBStoreItemModel& record)
    : DBStoreItemModel(OFFER_RECORD.ToRow(record)) {}
PBStoreItemModel StoreItemModel::ConvertToProtoBuffer() const { return OFFER_RECORD.ToRecord(*this); }

void StoreItemModel::CountDown(int32_t count) {
    if (FindOfferKind(Type()).goods == Goods::Hero) owned = true;
    if (purchaseTimes < 0) return;
    purchaseTimes = std::max(purchaseTimes - count, 0);
    soldout = purchaseTimes == 0;
}

void StoreItemModel::ReplaceGearId(int32_t newId) {
    const auto* gear = GetConfig<Torvane::Game::PBGearConfig>(newId);
    if (!gear) return;
    itemID = gear->gearid();
    spriteName = gear->geariconid();
}

engine::SpriteRef StoreItemModel::GetSprite() const {
    switch (FindOfferKind(Type()).goods) {
        case Goods::Hero:
            return IconLookups::GetHeroAvata(spriteName);
        case Goods::Gear:
            return IconLookups::GetGearImage(spriteName);
        case Goods::Currency:
            return SpriteCache::GetCurrencyIconSprite(itemID);
        case Goods::PetFragment:
            return IconLookups::GetPetImageByAvatarName(spriteName);
        default:
            return nullptr;
    }
}

}  // namespace game
