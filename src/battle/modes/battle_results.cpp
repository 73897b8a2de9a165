/*
 * Turns the end of a battle into goods for the player and a record of them. The method for the
 * battle's type fills in victory and stars and gathers the loot: currencies and gears in a Loot,
 * heroes, skins and pet fragments straight in the record. Grant then hands out both, selling gears
 * that find no room. A dark rush has its own entry, as it also has a price.
 */
#include "battle/modes/battle_results.h"

#include <algorithm>

#include "app/badge_rule.h"
#include "app/fixed_rules.h"
#include "battle/modes/battle_model.h"
#include "battle/modes/stage_rewards.h"
#include "book/book_controller.h"
#include "gear/gear_controller.h"
#include "gear/gear_sales.h"
#include "gear/gear_stats.h"
#include "heroes/hero_controller.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "pets/pet_controller.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/darkrush_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "skins/skin_wardrobe.h"
#include "storage/config_access.h"

namespace game {
namespace {

constexpr int32_t ALL_STARS = 3;

}  // namespace

// A type other than PVE, PVP and Swap comes back with nothing but the type set, and the stage is
// noted only for PVE and Swap.
std::unique_ptr<BattleFinishCommand> BattleResults::BattleResultAccounts(int32_t stageID, bool victory,
                                                                         BattleType type) {
    auto record = std::make_unique<BattleFinishCommand>(type);
    if (type == BattleType::PVE || type == BattleType::Swap) record->m_stageID = stageID;
    if (type == BattleType::PVE) BattleFinishCommand_PVE(*record, victory);
    if (type == BattleType::PVP) BattleFinishCommand_PVP(*record, victory);
    if (type == BattleType::Swap) BattleFinishCommand_Swap(*record);
    return record;
}

void BattleResults::BattleFinishCommand_PVE(BattleFinishCommand& record, bool victory) {
    const StageConfig* stage = GetConfig<StageConfig>(record.m_stageID);
    StageModel* passed = player<StageProgress>().GetStageModel(record.m_stageID);
    record.m_isVictory = victory;
    if (BattleModel* battle = BattleModel::Current().get())
        record.m_starIDs = StageRewards::GetPVEBattleStarIDList(*battle, model(), victory);
    // Counted before the merge, so it tells of this battle alone: {5, 0, 7} gives 2, whatever the
    // stored list then puts into m_starIDs.
    record.m_starsCount = int32_t(std::ranges::count_if(record.m_starIDs, [](int32_t id) { return id > 0; }));
    if (passed) {
        passed->MergeStarIDs(record.m_starIDs);
        record.m_starIDs = passed->starIds;
    }
    // A defeat or an unknown stage ends here, with the stars noted but no loot.
    if (!victory || !stage) return;

    Loot loot = DrawLoot(record, *stage);
    record.isFirstPassed = !passed;
    if (record.isFirstPassed) AddStageFirstAwardToCommand(record, loot, *stage);
    Grant(record, loot);
}

// A sweep looks at no battle: it counts as won with all stars, and an unknown stage only leaves
// the loot out.
void BattleResults::BattleFinishCommand_Swap(BattleFinishCommand& record) {
    record.m_isVictory = true;
    record.m_starsCount = ALL_STARS;
    if (const StageConfig* stage = GetConfig<StageConfig>(record.m_stageID))
        Grant(record, DrawLoot(record, *stage));
}

void BattleResults::BattleFinishCommand_PVP(BattleFinishCommand& record, bool victory) {
    record.m_isVictory = victory;
    record.m_starsCount = ALL_STARS;
    // The loser gets something too: 3 glory and 10 gems, against 15 and 20 for the winner.
    Grant(record,
          {.currencies = {{CurrencyType::GLORY, victory ? 15 : 3}, {CurrencyType::GEM, victory ? 20 : 10}}});
}

std::unique_ptr<BattleFinishCommand> BattleResults::BattleFinishCommand_DarkRush(
    const Torvane::Game::PBBlackStageConfig& stage, int32_t historyRecord, int32_t triesToday,
    int32_t waves) {
    auto record = std::make_unique<BattleFinishCommand>(BattleType::DarkRush);
    record->m_isVictory = true;
    record->m_starsCount = ALL_STARS;
    record->m_stageID = stage.blackstageid();
    record->historyRecord = historyRecord;
    // A worse run still pays for the record: with a record of 12 and 8 waves now, 12 count. The
    // grant comes before the price, so any gems won here can help to pay it.
    Grant(*record, {.currencies = StageRewards::GetDarkRushCurrency(stage, std::max(historyRecord, waves))});
    PayDarkRush(triesToday);
    return record;
}

// Whoever can't pay fights all the same, and beyond the last price there is none.
void BattleResults::PayDarkRush(int32_t triesToday) {
    const auto& prices = FixedRules::DARK_RUSH_SPEND_PAYED;
    if (triesToday < 0 || triesToday >= int32_t(prices.size())) return;
    const int32_t price = prices[size_t(triesToday)];
    if (price > 0) {
        // A try with a price ends here whether or not the gems were enough; only a free one goes
        // on to the flag below.
        if (player<Wallet>().AffordSpendCurrency(CurrencyType::GEM, price))
            player<Wallet>().SpendCurrency(CurrencyType::GEM, price, false);
        return;
    }
    FlagModel& flags = model().flagModel;
    // The exchange clears the flag and gives its old value, so the badges are refreshed only when
    // it was set.
    if (!std::exchange(flags.hasNewEventFlag, false)) return;
    BadgeRule::Refresh(BadgeType::Event_DarkRush);
    BadgeRule::RefreshHome(BadgeID::HomeButton_Event_NEW);
}

// --- what there is to win

BattleResults::Loot BattleResults::DrawLoot(BattleFinishCommand& record, const StageConfig& stage) {
    Loot loot;
    loot.currencies = StageRewards::GetPVEBattleResult_Currency(stage);
    // Fetched once for both uses, so that gears and fragments come from the same packages.
    const Ids packages = StageRewards::GetPVEBattleResult_LootPackage(stage);
    loot.gears = StageRewards::GetPVEBattleResult_Gears(packages);
    record.m_petFragments = StageRewards::GetPVEBattleResult_PetFragment(packages);
    return loot;
}

void BattleResults::AddStageFirstAwardToCommand(BattleFinishCommand& record, Loot& loot,
                                                const StageConfig& stage) {
    using enum StageRewards::FirstAward;
    const int32_t id = stage.firstdownawardid();
    // Each award goes where Grant looks for it, so this has to run before Grant. Amounts add up:
    // 50 on top of 100 already drawn make 150. An unknown type gives nothing.
    switch (StageRewards::FirstAward(stage.firstdownawardtype())) {
        case HERO:
            return record.m_heros.push_back(id);
        case CURRENCY:
            loot.currencies[id] += stage.firstdownawardnum();
            return;
        case GEAR:
            return loot.gears.push_back(id);
        case SKIN:
            return record.m_skins.push_back(id);
        case PET_FRAGMENTS:
            record.m_petFragments[id] += stage.firstdownawardnum();
            return;
        default:
            return;
    }
}

// --- granting it

void BattleResults::Grant(BattleFinishCommand& record, const Loot& loot) {
    for (const int32_t gear : loot.gears) KeepOrSellGear(record, gear);
    // Waits for the loop, which gathers what all the sold gears bring.
    player<Wallet>().EarnCurrency(CurrencyPriceModel(record.m_sellCurrencys), false);
    if (!record.m_heros.empty()) player<HeroController>().ObtainHeroModels(record.m_heros);
    if (!record.m_skins.empty()) player<SkinWardrobe>().ObtainSkin(record.m_skins);
    if (!record.m_petFragments.empty())
        player<PetController>().ObtainFragment(record.m_petFragments, record.m_type == BattleType::Swap);
    player<GearStats>().CheckGearStatsData();

    player<Wallet>().EarnCurrency(CurrencyPriceModel(loot.currencies), false);
    // The loot only; what the sales brought stays apart in m_sellCurrencys.
    record.m_currencys = loot.currencies;
}

// A full bag never loses anything: what doesn't fit is sold at once.
void BattleResults::KeepOrSellGear(BattleFinishCommand& record, int32_t gearID) {
    // Room is asked for piece by piece: with 2 places left and 3 gears, the first two are kept and
    // the third is sold.
    if (player<GearController>().CheckGearPackageAwable(1)) {
        if (player<GearController>().ObtainGearModel(gearID)) record.m_gears.push_back(gearID);
        return;
    }
    record.m_sellGears.push_back(gearID);
    for (const auto& [currency, amount] : player<GearSales>().GetGearCurrency(gearID, 1, 0, true))
        record.m_sellCurrencys[currency] += amount;
    // A sold gear doesn't go through ObtainGearModel, so the book is told of it here.
    player<BookController>().CheckAndUnlockGearBook(gearID);
}

}  // namespace game
