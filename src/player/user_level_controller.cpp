/*
 * Turns what the player does into EXP, and EXP into levels and rewards. Messages about upgrades,
 * won stages and submitted quests, and calls to OnSpendCurrency, all lead to AddActiveExp, which
 * raises the level as far as the EXP reaches. If the level changed, OnUserLevelUp grants the
 * rewards, saves, queues the popup and then tells the listeners.
 */
#include "player/user_level_controller.h"

#include "analytics/analytics_manager.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "gear/gear_controller.h"
#include "heroes/hero_controller.h"
#include "pets/pet_controller.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "player/wallet.h"
#include "proto/levelmap_config.pb.h"
#include "proto/player_config.pb.h"
#include "quests/quest_controller.h"
#include "rewards/page_paths.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/save_scope.h"

namespace game {
namespace {

using Torvane::Game::PBPlayerLevelConfig;

constexpr int32_t EXP_PER_UPGRADE = 5;
constexpr int32_t GEMS_PER_EXP = 20;

}  // namespace

void UserLevelController::Init() {
    const auto upgrade = MessageEvent::To<&UserLevelController::OnUpgrade>(this);
    for (const MessageType type :
         {MessageType::UpdateTech, MessageType::Model_Hero_Levelup_Success,
          MessageType::Model_Hero_Starup_Success, MessageType::Model_UpdateGearLevel_Success,
          MessageType::Model_UpdateGearStarLevel_Success})
        MessageCenter::AddListener(type, upgrade);
    MessageCenter::AddListener(MessageType::Battle_PVE_ResultWin,
                               MessageEvent::To<&UserLevelController::OnPassStage>(this));
    MessageCenter::AddListener(MessageType::Model_Quest_SubmitSuccess,
                               MessageEvent::To<&UserLevelController::OnSubmitQuest>(this));
}

// AddActiveExp saves nothing unless a level is reached, so the new EXP is written here, in the
// same scope.
void UserLevelController::OnUpgrade(Message&) {
    const SaveScope scope(player().UserId());
    AddActiveExp(EXP_PER_UPGRADE, true);
    player<Wallet>().SaveCurrencyQuantities();
}

void UserLevelController::OnPassStage(Message& message) {
    const auto* stage =
        GetConfig<Torvane::Game::PBStageConfig>(message.Get<int32_t>(Identifies::BATTLE_STAGE));
    // With false the reward page is queued but not shown at once. A stage without a row brings
    // nothing.
    if (stage) AddActiveExp(int32_t(stage->playerexprewardnum()), false);
}

void UserLevelController::OnSubmitQuest(Message& message) {
    AddActiveExp(QuestController::GetRewardExp(message, model()), true);
}

// 100 gems give 5 EXP. AddActiveExp takes an int32_t, so no fraction of a point is carried over.
void UserLevelController::OnSpendCurrency(int32_t type, CustomDouble price) {
    if (type == CurrencyType::GEM) AddActiveExp(price / GEMS_PER_EXP, true);
}

void UserLevelController::AddActiveExp(int32_t exp, bool popupReward) {
    // Holds the EXP within the current level, not a lifetime total, since each level reached takes
    // its cost away.
    CustomDouble& earned = model().currencyProperty[CurrencyType::EXP].Earned;
    earned += exp;
    const int32_t oldLevel = model().UserLevel();
    int32_t level = oldLevel;
    const auto* row = GetConfig<PBPlayerLevelConfig>(level);
    // One gain can cross several levels. If level 3 costs 100 and level 4 costs 150, 290 EXP at
    // level 3 become 190 at level 4 and 40 at level 5. Without a row for the current level the EXP
    // just adds up.
    while (row && earned >= row->exp()) {
        const auto* next = GetConfig<PBPlayerLevelConfig>(level + 1);
        if (!next) {
            earned = row->exp();  // the last level: nothing to gain any more
            break;
        }
        earned -= row->exp();
        ++level;
        row = next;
    }
    // A gain ends in one of two messages: this one if the level stayed, Model_User_LevelUp
    // otherwise. Whoever shows EXP has to listen to both.
    if (level == oldLevel)
        return MessageCenter::SendMessage(TypableMessage(MessageType::Model_User_ExpChanged));

    model().SetLevel(level);
    AnalyticsManager::LogEvent("user_level_reached", {{"level", std::to_string(level)}});
    OnUserLevelUp(oldLevel, level, popupReward);
}

void UserLevelController::OnUserLevelUp(int32_t oldLevel, int32_t newLevel, bool popupRewardNow) {
    const SaveScope scope(player().UserId());
    // Rewards enter the model before the saves below, and the page and the message follow after
    // them. The scope stays open to the end of the method, so it also spans what listeners do.
    const LevelUpPopupViewModel rewards = GrantRewards(oldLevel, newLevel);
    player<Wallet>().SaveCurrencyQuantities();
    if (!rewards.gears.empty()) player<GearController>().SaveAllGears();
    SaveUserModelOnly(model());

    ItemMap parameters;
    parameters.Set("ViewModel", rewards);
    Dialogs::Current().QueuePage(true, PagePaths::LevelUpPopup, parameters);
    if (popupRewardNow) Dialogs::Current().ShowQueuedPage();

    MessageCenter::SendMessage(TypableMessage(MessageType::Model_User_LevelUp)
                                   .Add(Identifies::OLD_LEVEL, oldLevel)
                                   .Add(Identifies::NEW_LEVEL, newLevel)
                                   .Add(Identifies::LEVEL_REWARD_PRICE, CurrencyPriceModel(rewards.currencys))
                                   .Add(Identifies::LEVEL_REWARD_GEAR, rewards.gears)
                                   .Add(Identifies::LEVEL_REWARD_HERO, rewards.heros)
                                   .Add(Identifies::LEVEL_REWARD_PET, rewards.petFragments)
                                   .Add(Identifies::LEVEL_NEED_POPUP, popupRewardNow));
}

// A level's rewards stand in the row of the level that is left: going from 3 to 5 grants rows 3
// and 4, not 5.
LevelUpPopupViewModel UserLevelController::GrantRewards(int32_t oldLevel, int32_t newLevel) {
    LevelUpPopupViewModel rewards{.oldLevel = oldLevel, .level = newLevel};
    for (int32_t level = oldLevel; level < newLevel; ++level) {
        const auto* row = GetConfig<PBPlayerLevelConfig>(level);
        if (!row) continue;
        // The two columns belong together by key: the amount for a currency is the one under the
        // same key. Equal currencies from several levels add up.
        const Column currencies(row->leveluprewardscurrencyid()), amounts(row->leveluprewardscurrencynum());
        for (const auto& currency : currencies)
            if (const double amount = amounts.Get(currency.key()); amount > 0)
                rewards.currencys[currency.value()] += amount;
        const Column gears(row->leveluprewardsitemid());
        for (const auto& gear : gears) {
            rewards.gears.push_back(gear.value());
            player<GearController>().ObtainGearModel(gear.value());
        }
        // Sent once for each level that brings gear, after all gear of that level has been
        // obtained.
        if (!gears.IsEmpty())
            MessageCenter::SendMessage(TypableMessage(MessageType::Model_User_EquipmentCollected, this));
        for (const auto& hero : Column(row->leveluprewardsheroid())) {
            rewards.heros.push_back(hero.value());
            player<HeroController>().ObtainHeroModel(hero.value());
        }
        const Column pets(row->leveluprewardspetid()), fragments(row->leveluprewardspetnum());
        for (const auto& pet : pets) rewards.petFragments[pet.value()] += fragments.Get(pet.key());
    }
    // Fragments and currencies are summed over all levels and handed out once here, while gear and
    // heroes were given in the loop.
    player<PetController>().ObtainFragment(rewards.petFragments, false);
    player<Wallet>().EarnCurrency(CurrencyPriceModel(rewards.currencys), true);
    return rewards;
}

}  // namespace game
