/*
 * Puts together the skin chests on offer and opens them. GenSkinCellModels draws packages from the
 * shop tables and GenSkinCellModel turns each into a chest with an ordinary and a rare pool.
 * OpenSkinChest checks that something in it is new, sees to the vouchers and asks the server; only
 * after a successful answer does HandleBuySkinChest draw the skins, take the price, hand out what
 * is new and pay back half where that is due. The result goes out as a message for whoever shows
 * it.
 */
#include "skins/skin_chests.h"

#include <algorithm>
#include <optional>

#include "app/message_center.h"
#include "app/static_random.h"
#include "app/weighted_draw.h"
#include "engine/base/device.h"
#include "engine/base/dice.h"
#include "engine/base/text_values.h"
#include "native/sdks.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/game_actions.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "proto/store_config.pb.h"
#include "proto/store_records.pb.h"
#include "skins/skin_wardrobe.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using namespace Torvane::Game;
using ChestModel = PBServerPurchaseSkinChestModel;
using Skin = PBServerPurchaseSkinModel;

constexpr int32_t SKINS = 5;  // the shop's number in PBShopConfig
constexpr int32_t GLOWING = 2;
constexpr double SHARE_PAID_BACK = 0.5;

template <class Ids, class Weights, class Pool>
void FillPool(const Ids& ids, const Weights& weights, Pool* pool) {
    // Ids and weights stand in two separate columns and are matched by the key of the entry, not
    // by counting along.
    const Column chances(weights);
    for (const auto& entry : Column(ids)) {
        Skin& skin = *pool->Add();
        skin.set_skinid(std::to_string(entry.value()));
        skin.set_chance(chances.Get(entry.key()));
    }
}

// Text that isn't a number gives 0.
int32_t GetId(const Skin& skin) { return engine::ReadNumber<int32_t>(skin.skinid()).value_or(0); }

// The first one whose chance, of 10,000, is above the roll: they share it.
const Skin* DrawRare(const ChestModel& chest) {
    // One roll serves the whole pool, and the order of the pool matters. With chances of 300 and
    // 500, a roll of 0.02 takes the first (0.03 is above it), 0.04 the second (0.05 is above it),
    // and 0.06 gives no rare skin.
    const double roll = double(engine::Device::Current().GetDice().Real(0, 1));
    const auto& pool = chest.rareskin();
    const auto skin =
        std::ranges::find_if(pool, [&](const Skin& rare) { return rare.chance() / 10000 > roll; });
    // Points into the chest's own pool, so it is good only as long as the chest lives and its pool
    // isn't changed.
    return skin == pool.end() ? nullptr : &*skin;
}

// The message gets a skin by value, so it doesn't depend on the chest; no skin becomes an empty
// optional.
std::optional<Skin> Copy(const Skin* skin) { return skin ? std::optional(*skin) : std::nullopt; }

}  // namespace

// -------------------------------------------------------------------------------------------------- on offer

// Two different ones from the first list, and one from the second.
SkinChests::Chests SkinChests::GenSkinCellModels() {
    std::vector<std::vector<int32_t>> lists;
    for (const auto& row : GetAllConfigs<PBShopConfig>()) {
        if (row.shoptypeid() != SKINS) continue;
        auto& packages = lists.emplace_back();
        for (const auto& entry : Column(row.commoditypackageid())) packages.push_back(entry.value());
    }
    // Guarantees that the two lists used below exist. Missing ones become empty and are passed
    // over, and rows after the second are dropped.
    lists.resize(2);
    Chests chests;
    // The first list stands here twice and loses what was drawn, so the second draw can't hit the
    // same entry again.
    for (auto* list : {&lists[0], &lists[0], &lists[1]}) {
        if (list->empty()) continue;
        const auto drawn = list->begin() + StaticRandom::Next(int32_t(list->size()));
        // A package that isn't in the table yields no chest, so there may be fewer than three.
        if (const Chest chest = GenSkinCellModel(*drawn)) chests.push_back(chest);
        // Comes last because erasing invalidates the iterator that was read just above.
        list->erase(drawn);
    }
    return chests;
}

SkinChests::Chest SkinChests::GenSkinCellModel(int32_t packageId) {
    const auto* row = GetConfig<PBSkinPackageConfig>(packageId);
    if (!row) return nullptr;
    const auto chest = std::make_shared<ChestModel>();
    chest->set_id(std::to_string(packageId));
    chest->set_type(row->skinpackageiconname());
    chest->set_price(row->pricecurrencynum());
    // Package 7 gets the key package.skin.name.7; the text itself is looked up elsewhere.
    chest->set_chestnamekey("package.skin.name." + chest->id());
    chest->set_lighting(row->skinpackagequality() == GLOWING);
    FillPool(row->commonskinpartids(), row->commonskinpartweight(), chest->mutable_normalskin());
    FillPool(row->rareskinpartids(), row->rareskinpartweight(), chest->mutable_rareskin());
    return chest;
}

// --------------------------------------------------------------------------------------------------- opening

bool SkinChests::HasNewSkin(const ChestModel& chest) const {
    // One skin that isn't owned, in either pool, is enough for the chest to be worth opening.
    const auto isNew = [&](const Skin& skin) { return !player<SkinWardrobe>().IsOwnedSkin(skin.skinid()); };
    return std::ranges::any_of(chest.normalskin(), isNew) || std::ranges::any_of(chest.rareskin(), isNew);
}

void SkinChests::OpenSkinChest(const Chest& chest) {
    // An empty ordinary pool is turned away here, because HandleBuySkinChest may have to pick one
    // of its skins at random to show.
    if (!chest || chest->normalskin().empty()) return;
    if (!HasNewSkin(*chest)) return ShowTips("shop.skin.unlockall");
    // Nothing is spent at this point; the price is taken in HandleBuySkinChest. The function holds
    // the shared pointer, so the chest lives on until the answer has come.
    player<Wallet>().WhetherNeedsAskToBuyCurrency(CurrencyType::SkinVoucher, chest->price(), [this, chest] {
        marchlit::protobuf::SkinBuyChestRequest request;
        request.set_chestid(chest->id());
        player<GameActions>().Send(APIManager::Request_SkinBuyChest, request,
                                   [self = engine::Ref(this), chest](const Response& response) {
                                       // The answer comes later, when this group may be gone, so
                                       // the reference is tested before it is used.
                                       if (self && response.isSuccess) self->HandleBuySkinChest(*chest);
                                   });
    });
}

// By now he may have spent his vouchers, or got what was left in it.
void SkinChests::HandleBuySkinChest(const ChestModel& chest) {
    Wallet& wallet = player<Wallet>();
    SkinWardrobe& wardrobe = player<SkinWardrobe>();
    if (!HasNewSkin(chest) || !wallet.AffordSpendCurrency(CurrencyType::SkinVoucher, chest.price())) return;

    // Two lists in step: the place drawn from the chances is also the place of the skin. Owned
    // skins are left out of both, so their weight falls to the others: with weights 20, 30 and 50
    // and the last one owned, the draw is between 20 and 30.
    std::vector<const Skin*> news;
    std::vector<double> chances;
    for (const Skin& skin : chest.normalskin()) {
        if (wardrobe.IsOwnedSkin(skin.skinid())) continue;
        news.push_back(&skin);
        chances.push_back(skin.chance());
    }
    // -1 stands for no ordinary skin, which is the case when he owns the whole pool.
    const int place = news.empty() ? -1 : DrawByExactWeight(chances);
    const Skin* normal = place < 0 ? nullptr : news[size_t(place)];
    const Skin* rare = DrawRare(chest);

    // Lives to the end of the method, so the spending, the new skins and the refund all happen
    // within it.
    const SaveScope scope(player().UserId());
    wallet.SpendCurrency(CurrencyType::SkinVoucher, chest.price(), true);
    if (normal) wardrobe.ObtainSkin({GetId(*normal)});
    // Asked only after the ordinary skin has been added. If both draws gave the same skin, the
    // rare one thus counts as owned and is paid back.
    const bool ownsRare = rare && wardrobe.IsOwnedSkin(rare->skinid());
    if (rare && !ownsRare) wardrobe.ObtainSkin({GetId(*rare)});

    // Something that he owned already is paid back. Where nothing new came at all, he sees a skin of his.
    const bool isPaidBack = ownsRare || (!normal && !rare);
    // A chest for 30 vouchers gives 15 back. A new ordinary skin is kept even when the rare one is
    // paid back.
    const double refund = isPaidBack ? chest.price() * SHARE_PAID_BACK : 0;
    if (isPaidBack) {
        wallet.EarnCurrency(CurrencyType::SkinVoucher, refund, true);
        // For display only: this skin isn't handed to the wardrobe.
        if (!normal) normal = &chest.normalskin(StaticRandom::Next(chest.normalskin_size()));
    }
    // Ultra stays empty for a rare skin that he owned already, and R tells that case apart from
    // having drawn none. Normal can be empty too, when only a new rare skin came.
    MessageCenter::SendMessage(TypableMessage(MessageType::Shop_OpenChest_Success, &player())
                                   .Add("Normal", Copy(normal))
                                   .Add("Ultra", Copy(ownsRare ? nullptr : rare))
                                   .Add("Rprice", refund)
                                   .Add("BadgeType", chest.lighting())
                                   .Add("Chest", chest.type())
                                   .Add("P", isPaidBack)
                                   .Add("R", ownsRare));
    AnalyticsManager::LogEvent("skin_drawed", {{"id", chest.id()}});
}

}  // namespace game
