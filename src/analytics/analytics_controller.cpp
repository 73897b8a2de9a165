#include "analytics/analytics_controller.h"

#include <cmath>
#include <vector>

#include "ads/ad_controller.h"
#include "analytics/analytics_manager.h"
#include "app/fixed_rules.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "battle/battle_type.h"
#include "health/daily_health_model.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/timer_record_model.h"
#include "proto/health_config.pb.h"
#include "quests/quest_model.h"
#include "runes/rune_model.h"

namespace game {
namespace {

using Event = AnalyticsFlags;
using Tell = void (*)(const Message& message);

void Log(Event event) { AnalyticsManager::LogEvent(event); }
void LogGems(Event event, double price) {
    AnalyticsManager::LogEvent(event, {{"gem", fmt::format("{}", price)}});
}

// --- one event for each message
template <Event EVENT>
void Each(const Message&) {
    Log(EVENT);
}
template <Event EVENT>
void Once(const Message&) {
    AnalyticsManager::LogFTUEEvent(EVENT);
}
template <Event EVENT>
void Purchase(const Message& message) {
    LogGems(EVENT, message.Get<double>(Identifies::PURCHASE_PRICE));
}
// To the nearest whole gem.
template <Event EVENT>
void WholePurchase(const Message& message) {
    LogGems(EVENT, std::nearbyint(message.Get<double>(Identifies::PURCHASE_PRICE)));
}
template <Event EVENT>
void PurchaseByPrice(const Message& message) {
    LogGems(EVENT, message.Get<CurrencyPriceModel>(Identifies::PURCHASE_PRICE)[CurrencyType::GEM]);
}

// --- those that need a closer look
void TellQuest(const Message& message) {
    const auto quest = message.Get<std::shared_ptr<QuestModel>>("QuestModel");
    if (!quest) return;
    const AnalyticsManager::Parameters id{{"id", std::to_string(quest->ID())}};
    AnalyticsManager::LogEvent(Event::task_completed, id);
    AnalyticsManager::LogFTUEEvent(Event::FTUE_task_completed);
    if (quest->GetKind() == QuestKind::PASS_DAILY_QUEST)
        AnalyticsManager::LogEvent("battlepass_daily_quest_completed", id);
    if (quest->GetKind() == QuestKind::PASS_WEEKLY_QUEST)
        AnalyticsManager::LogEvent("battlepass_weekly_quest_completed", id);
}

void TellStepReward(const Message&) {
    if (AnalyticsManager::IsBeenTracked(Event::FTUE_step_reward_clicked))
        Log(Event::step_reward_collected);
    else
        AnalyticsManager::LogFTUEEvent(Event::FTUE_step_reward_clicked);
}

void TellVictory(const Message& message) {
    static constexpr std::pair<int32_t, Event> MILESTONES[] = {
        {10106, Event::FTUE_battle_6_finished},  {10107, Event::FTUE_battle_7_finished},
        {10108, Event::FTUE_battle_8_finished},  {10109, Event::FTUE_battle_9_finished},
        {10110, Event::FTUE_battle_10_finished}, {10210, Event::FTUE_battle_20_finished},
        {10310, Event::FTUE_battle_30_finished},
    };
    for (const auto& [stage, event] : MILESTONES)
        if (stage == message.Get<int32_t>(Identifies::BATTLE_STAGE)) AnalyticsManager::LogFTUEEvent(event);
}

void TellNewOpponents(const Message& message) {
    constexpr const char* PRICE = "CurrencyPrice";  // only when it wasn't free
    Log(Event::pvp_refreshed);
    if (message.Has(PRICE))
        LogGems(Event::pvp_gem_refreshed, message.Get<CurrencyPriceModel>(PRICE)[CurrencyType::GEM]);
    else
        Log(Event::pvp_free_refreshed);
}

void TellVideo(const Message& message) {
    const auto type = message.Get<AdVideoType>(Identifies::ADS_TYPE);
    if (type == AdVideoType::Gem || type == AdVideoType::HomeDiamond) Log(Event::gem_ad_rewarded);
    if (type == AdVideoType::MapReward) Log(Event::map_bonus_ad_rewarded);
}

void TellNewGoods(const Message& message) {
    const auto shop = message.Get<int32_t>(Identifies::REFRESH_TYPE);
    if (shop == TimerTypes::STORE_HERO_REFRESH) Log(Event::hero_shop_gem_refreshed);
    if (shop == TimerTypes::STORE_GEAR_REFRESH) Log(Event::equipment_shop_gem_refreshed);
    if (shop == TimerTypes::STORE_GUILD_REFRESH) Log(Event::guild_shop_refreshed);
}

void TellGuildGreeting(const Message& message) {
    if (message.Get<bool>("GuildIsPremium")) Log(Event::checkin_gem_purchased);
}

void TellPetSlot(const Message& message) {
    const double price = std::nearbyint(message.Get<double>(Identifies::PET_PURCHASE_SLOT_PRICE));
    const auto type = message.Get<BattleType>(Identifies::PET_PURCHASE_SLOT_TYPE);
    if (type == BattleType::PVE) LogGems(Event::pet_slot_pve_gem_purchased, price);
    if (type == BattleType::PVP) LogGems(Event::pet_slot_pvp_gem_purchased, price);
    if (type == BattleType::DarkRush) LogGems(Event::pet_slot_darkrush_gem_purchased, price);
}

void TellStamina(const Message& message) {
    const auto price = message.Get<CustomDouble>(Identifies::PURCHASE_PRICE);
    AnalyticsManager::LogEvent(Event::stamina_gem_purchased, {{"gem", price.ToString()}});
}

void TellHabit(const Message& message) {
    enum : int32_t { NORMAL = 1, VIDEO = 2, GEMS = 3 };
    const auto habit = message.Get<std::shared_ptr<DailyHealthModel>>(Identifies::DAILY_HEALTH_CHANGE_ITEM);
    if (!habit) return;
    const auto way = message.Get<int32_t>(Identifies::DAILY_HEALTH_AWARD_TYPE);
    if (way == NORMAL) Log(Event::fit_checked);
    if (way == VIDEO) Log(Event::fit_ad_purchased);
    if (way == GEMS && habit->config()) LogGems(Event::fit_gem_purchased, habit->config()->crystalprice());
    AnalyticsManager::LogEvent(Event::fit_completed, {{"id", std::to_string(habit->configId)}});
}

void TellMine(const Message& message) {
    if (!message.Get<bool>(Identifies::RUNE_ACTIVE_PURCHASE_GEM)) return Log(Event::glyph_mine_ad_unlocked);
    const CurrencyPriceModel price(FixedRules::MINE_BUYABLE_PLACE_PRICE);
    LogGems(Event::glyph_mine_gem_unlocked, price[CurrencyType::GEM]);
}

void TellRune(const Message& message) {
    if (const auto place = message.Get<std::shared_ptr<MiningModel>>(Identifies::RUNE_MINE_PALCE))
        AnalyticsManager::LogEvent(Event::glyph_mine_digged, {{"mineId", std::to_string(place->packageId)}});
}

void TellNewPassiveSkill(const Message&) {
    constexpr double PRICE = 200;
    LogGems(Event::hero_passive_skill_gem_refreshed, PRICE);
}

// The tournament's shop has two events for the same thing.
void TellGloryGoods(const Message&) {
    Log(Event::honor_refreshed);
    Log(Event::arena_shop_gem_refreshed);
}

struct Rule {
    MessageType message;
    Tell tell;
};
constexpr Rule RULES[] = {
    {MessageType::Model_Quest_SubmitSuccess, &TellQuest},
    {MessageType::Mail_Request_Collect_Success, &Once<Event::FTUE_mail_checked>},
    {MessageType::View_Open_Forum_Home, &Once<Event::FTUE_forum_clicked>},
    {MessageType::View_Open_Forum_Article, &Once<Event::FTUE_forum_clicked>},
    {MessageType::LevelMap_CollectCurrencyGenerator, &Once<Event::FTUE_map_reward_collected>},
    {MessageType::View_Open_Character_Info, &Once<Event::FTUE_main_char_clicked>},
    {MessageType::StepPhaseCollectReward, &TellStepReward},
    {MessageType::View_Clicked_LeftDay, &Once<Event::FTUE_last_day_checked>},
    {MessageType::Battle_PVE_ResultWin, &TellVictory},
    {MessageType::StepPhaseCollectRefresh, &Each<Event::step_reward_refreshed>},
    {MessageType::View_Tournament_ClickedAttack, &Each<Event::pvp_battled>},
    {MessageType::Model_Tournament_RefreshOppenentSuccess, &TellNewOpponents},
    {MessageType::Model_Tournament_ChangeTeamSuccess, &Each<Event::pvp_team_changed>},
    {MessageType::View_Tournament_RefreshShop, &TellGloryGoods},
    {MessageType::Model_Ads_WatchedRewardVideo, &TellVideo},
    {MessageType::Shop_GemRefreshTimerComplete, &TellNewGoods},
    {MessageType::Model_Tournament_PurchaseAttackTimeSuccess, &WholePurchase<Event::pvp_times_gem_purchased>},
    {MessageType::Model_Guild_EventCheckInStart_Success, &TellGuildGreeting},
    {MessageType::Model_Guild_EventLotteryBuyTicket_Success, &Each<Event::lottery_gem_purchased>},
    {MessageType::Model_Pet_RefreshVariation_Success, &PurchaseByPrice<Event::pet_mutation_gem_refreshed>},
    {MessageType::Model_PurchaseShufflesReward_Success, &Purchase<Event::tower_chest_gem_purchased>},
    {MessageType::Model_PurchaseSteps_Success, &Purchase<Event::step_gem_purchased>},
    {MessageType::LevelMap_ExtendCurrencyCollection, &Each<Event::map_bonus_storage_gem_purchased>},
    {MessageType::Model_ExtendedPackSlotSuccess, &WholePurchase<Event::equipment_bag_gem_purchased>},
    {MessageType::Model_DarkRushPurchaseAttackTime_Success, &WholePurchase<Event::darkrush_gem_purchased>},
    {MessageType::Model_Pet_PurchaseSlot_Success, &TellPetSlot},
    {MessageType::Model_UpgradeStaminaLimit, &Each<Event::stamina_storage_gem_purchased>},
    {MessageType::Model_PurchaseStaminaSuccess, &TellStamina},
    {MessageType::Model_DailyHealthCollectReward_Success, &TellHabit},
    {MessageType::Model_DailyHealthRecover_Success, &Purchase<Event::fit_backtrack_gem_purchased>},
    {MessageType::Model_Rune_ActivePlace_Success, &TellMine},
    {MessageType::Model_Rune_MineRune_Success, &TellRune},
    {MessageType::Model_Rune_ExtendPackage_Success, &PurchaseByPrice<Event::glyph_bag_slot_gem_purchased>},
    {MessageType::Model_Hero_Skillrefresh_Success, &TellNewPassiveSkill},
    {MessageType::Shop_Guild_RefreshComplete, &Each<Event::guild_shop_gem_refreshed>},
};

}  // namespace

void AnalyticsController::Init() {
    for (const Rule& rule : RULES)
        MessageCenter::AddListener(rule.message, MessageEvent::To<&AnalyticsController::OnTold>(this));
}

void AnalyticsController::OnTold(Message& message) {
    for (const Rule& rule : RULES)
        if (MessageTypeExtension::ToNameString(rule.message) == message.Name) rule.tell(message);
}

}  // namespace game
