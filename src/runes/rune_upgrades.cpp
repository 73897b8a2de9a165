/*
 * Melts runes down for experience, enlarges the bag and sells runes for fragments. Each action
 * checks first, sends its request and checks again when the answer comes, because the player's
 * runes and currencies may have changed meanwhile. Requests therefore carry ids or a step number
 * along in their callbacks, not runes or prices. The changes are then made inside a SaveScope, and
 * the message to the rest of the game goes out after that scope has closed.
 */
#include "runes/rune_upgrades.h"

#include <algorithm>

#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "heroes/hero_controller.h"
#include "net/api_manager.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/game_actions.h"
#include "player/stored_rows.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "proto/messages.pb.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_controller.h"
#include "runes/rune_model.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr int32_t HIGHEST_CHEAP_LEVEL = 5;  // above it the player is asked before a rune is melted down

// Rows are numbered by step, and RunePackageExtended counts the steps already bought: after 2 of
// them, row 3 is next. Null means that the bag can't grow further.
const PBExtraGlyphBagSlotConfig* FindNextExtension(const UserModel& user) {
    return GetConfig<PBExtraGlyphBagSlotConfig>(user.RunePackageExtended + 1);
}

CurrencyPriceModel GetPrice(const PBGlyphShopConfig& offer) {
    return CurrencyPriceModel({{CurrencyType::RuneFragmment, offer.buyglyphneedcurrencynum()}});
}

}  // namespace

// -------------------------------------------------------------------------------------------- melting down

RuneUpgrades::Runes RuneUpgrades::GetSynthesisableRuneModels() const {
    Runes runes;
    for (const Runes* list : {&model().equipingRuneModels, &model().otherRuneModels})
        std::ranges::copy_if(*list, std::back_inserter(runes), [](const Rune& rune) {
            // The order matters: a rune without a row counts as having reached its last level, so
            // config() is never null on the right.
            return !rune->ReachedMaxLevel() && !RuneModel::CheckRuneExpType(*rune->config());
        });
    return runes;
}

RuneUpgrades::Runes RuneUpgrades::GetRuneModelSynthesisMaterials(const RuneModel& target) const {
    Runes runes;
    std::ranges::copy_if(model().otherRuneModels, std::back_inserter(runes), [&](const Rune& rune) {
        // Runes that only feed others are taken at any quality, the rest only up to that of the
        // target. A target of quality 3 can take a feeding rune of quality 4, but no other rune of
        // quality 4.
        return rune->id != target.id && rune->config() &&
               (RuneModel::CheckRuneExpType(*rune->config()) || rune->quality() <= target.quality());
    });
    return runes;
}

RuneUpgrades::Runes RuneUpgrades::FindMaterials(const std::string& targetRuneUUID,
                                                const Uuids& materials) const {
    Runes runes;
    // Goes through the bag rather than through the ids, so an id given twice counts once, and ids
    // of runes that are worn or gone drop out.
    std::ranges::copy_if(model().otherRuneModels, std::back_inserter(runes), [&](const Rune& rune) {
        return rune->id != targetRuneUUID && std::ranges::count(materials, rune->id) > 0;
    });
    return runes;
}

int64_t RuneUpgrades::GetSynthesisGrowExp(const std::string& targetRuneUUID, const Uuids& materials) const {
    int64_t exp = 0;
    for (const Rune& rune : FindMaterials(targetRuneUUID, materials)) exp += rune->GetMaterialExp();
    return exp;
}

bool RuneUpgrades::AskShowComfirmBox(const Uuids& materials) const {
    return std::ranges::any_of(FindMaterials("", materials),
                               [](const Rune& rune) { return rune->level > HIGHEST_CHEAP_LEVEL; });
}

void RuneUpgrades::SynthesisRuneModel(const std::string& targetRuneUUID, const Uuids& materials) {
    const Rune target = player<RuneController>().GetRuneModelByUUID(targetRuneUUID);
    if (!target || target->ReachedMaxLevel() || FindMaterials(targetRuneUUID, materials).empty()) return;
    player<GameActions>().Send(
        APIManager::Request_GlyphMerge, marchlit::protobuf::GlyphMergeRequest(),
        [self = engine::Ref(this), targetRuneUUID, materials](const Response& response) {
            // The reference is tested because this object may be gone by the time the server
            // answers.
            if (self && response.isSuccess) self->HandleSynthesis(targetRuneUUID, materials);
        });
}

// By now some of them may be on a hero, or melted down already.
void RuneUpgrades::HandleSynthesis(const std::string& targetRuneUUID, const Uuids& materials) {
    const Rune target = player<RuneController>().GetRuneModelByUUID(targetRuneUUID);
    const Runes melted = FindMaterials(targetRuneUUID, materials);
    if (!target || target->ReachedMaxLevel() || melted.empty()) return;
    const int32_t oldLevel = target->level;
    {
        const SaveScope scope(player().UserId());
        // The experience has to be counted before the loop below, since it is summed over runes
        // that are still in the bag; afterwards it would be 0.
        target->GainExp(GetSynthesisGrowExp(targetRuneUUID, materials));
        for (const Rune& rune : melted) {
            std::erase(model().otherRuneModels, rune);
            DeleteRow(model(), *rune);
        }
        SaveRow(model(), *target);
    }
    // Without a new level the rune still has the same config row, so the properties of its wearer
    // stay as they are and a smaller message is enough.
    if (target->level == oldLevel)
        return MessageCenter::SendMessage(
            TypableMessage(MessageType::Model_Rune_ExpChange).Add(Identifies::RUNE_MODEL, target));
    // A rune in the bag has no wearer, and then there is nothing to work out anew.
    if (HeroModel* wearer = player<HeroController>().GetHeroModelByUUID(target->belongHeroId))
        player<RuneController>().UpdateUserHeroRuneProperties(*wearer);
    MessageCenter::SendMessage(TypableMessage(MessageType::Model_Rune_LevelChange)
                                   .Add(Identifies::RUNE_MODEL, target)
                                   .Add(Identifies::RUNE_OLD_LEVEL, oldLevel)
                                   .Add(Identifies::RUNE_NEW_LEVEL, target->level));
}

// ---------------------------------------------------------------------------------------------- a larger bag

bool RuneUpgrades::ExtendTimeFulled() const { return !FindNextExtension(model()); }

CurrencyPriceModel RuneUpgrades::GetExtendPackagePrice() const {
    const auto* next = FindNextExtension(model());
    return next ? CurrencyPriceModel({{CurrencyType::GEM, next->glyphbagslotprice()}}) : CurrencyPriceModel();
}

int32_t RuneUpgrades::GetExtendPakcageCount() const {
    const auto* next = FindNextExtension(model());
    return next ? next->glyphbagslotnum() : 0;
}

void RuneUpgrades::ExtendPackage() {
    if (ExtendTimeFulled()) return;
    player<GameActions>().Send(
        APIManager::Request_GlyphUpgradeBagSlot, marchlit::protobuf::GlyphUpgradeBagSlotRequest(),
        [self = engine::Ref(this), step = model().RunePackageExtended](const Response& response) {
            // The step is the one at the time of the request. If two requests leave at step 2, the
            // first answer raises the count to 3 and the second finds that its step has passed, so
            // one larger bag isn't paid for twice.
            if (self && response.isSuccess) self->HandleExtension(step);
        });
}

// By now he may have bought this step by another answer, or spent his gems.
void RuneUpgrades::HandleExtension(int32_t step) {
    const CurrencyPriceModel price = GetExtendPackagePrice();
    Wallet& wallet = player<Wallet>();
    if (step != model().RunePackageExtended || ExtendTimeFulled() || !wallet.AffordSpendCurrency(price))
        return;
    {
        const SaveScope scope(player().UserId());
        // The places must be added before the count goes up, because GetExtendPakcageCount reads
        // the row after the current count: at 2 it reads row 3, but after the increment it would
        // read row 4. The price was fetched above for the same reason.
        model().MaxRunePackageNum += GetExtendPakcageCount();
        ++model().RunePackageExtended;
        wallet.SpendCurrency(price, false);
        wallet.SaveCurrencyQuantities();
        SaveUserModelOnly(model());
    }
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_Rune_ExtendPackage_Success).Add(Identifies::PURCHASE_PRICE, price));
}

// -------------------------------------------------------------------------------------------------- the shop

bool RuneUpgrades::CanPurchase(int32_t shopOrderId) const {
    const auto refuse = [](const std::string& text) {
        Dialogs::Current().ShowTips(text);
        return false;
    };
    const auto* offer = GetConfig<PBGlyphShopConfig>(shopOrderId);
    if (!offer || !GetConfig<PBGlyphConfig>(offer->glyphid())) return false;
    if (model().UserLevel() < offer->buyglyphneedplayerlevel())
        return refuse(GetText("rune.shop.purchaseNeedLevel", offer->buyglyphneedplayerlevel()));
    if (player<RuneController>().IsPackageFull()) return refuse(GetText("rune.shop.purchasePackageFull"));
    const bool canPay = player<Wallet>().AffordSpendCurrency(GetPrice(*offer));
    if (!canPay) player<Wallet>().TellWhatIsMissing(GetPrice(*offer));
    return canPay;
}

void RuneUpgrades::PurchaseRune(int32_t shopOrderId) {
    if (!CanPurchase(shopOrderId)) return;
    // Handed to the wallet as the step that completes the purchase. It holds its own reference,
    // since it may run later than the answer that passes it on.
    const auto buy = [self = engine::Ref(this), shopOrderId] {
        if (self) self->BuyRune(shopOrderId);
    };
    player<GameActions>().Send(APIManager::Request_GlyphBuy, marchlit::protobuf::GlyphBuyRequest(),
                               [self = engine::Ref(this), shopOrderId, buy](const Response& response) {
                                   if (!self || !response.isSuccess) return;
                                   if (const auto* offer = GetConfig<PBGlyphShopConfig>(shopOrderId))
                                       self->player<Wallet>().AffordSpendCurrencyWithSubmit(GetPrice(*offer),
                                                                                            buy);
                               });
}

void RuneUpgrades::BuyRune(int32_t shopOrderId) {
    // The bag or the fragments may have changed since PurchaseRune looked. This check also makes
    // sure that the row read on the next line exists.
    if (!CanPurchase(shopOrderId)) return;
    const auto& offer = *GetConfig<PBGlyphShopConfig>(shopOrderId);
    Rune bought;
    {
        const SaveScope scope(player().UserId());
        player<Wallet>().SpendCurrency(GetPrice(offer), true);
        player<RuneController>().ObtainRune(offer.glyphid());
        // Takes the last rune in the bag for the new one, so nothing that adds to or reorders the
        // bag may come between this and ObtainRune.
        bought = model().otherRuneModels.back();
    }
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_Rune_PurchaseSuccess).Add(Identifies::RUNE_MODEL, bought));
}

}  // namespace game
