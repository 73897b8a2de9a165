/*
 * Moves the player's quests from being handed out to being paid. A message of play is looked up in
 * the rule table, turned into a step and passed to the quests of the matching conditions; a quest
 * that counts it is saved, and becomes claimable once it has enough. A click on claim goes to the
 * server first, and a successful answer pays the rewards and hands out the quests that follow. All
 * this works on QuestDictionary, keyed by condition and then by quest id. Init must find the
 * stored quests already in it, because an empty one is taken for a new player.
 */
#include "quests/quest_controller.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

#include "app/badge_rule.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "explore/explore_controller.h"
#include "gear/gear_controller.h"
#include "heroes/hero_controller.h"
#include "net/api_manager.h"
#include "pets/pet_controller.h"
#include "player/currency_price_model.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/game_actions.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "proto/explore_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/quests_config.pb.h"
#include "quests/quest_model.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/rows/quest_rows.h"

namespace game {
namespace {

using Torvane::Game::PBQuestConfig;
using State = QuestModel::QuestState;
using Condition = QuestCondition;

// What a message counts for; nothing when it is about something else.
using Reader = std::optional<QuestStep> (*)(const Message& message);

template <int32_t CURRENCY>
std::optional<QuestStep> ReadSpending(const Message& message) {
    // Both spending rules hear the same message, so each passes over the other's currency. A
    // change without "spent" moves neither.
    if (message.Get<int32_t>("int") != CURRENCY || !message.Has("spent")) return {};
    return QuestStep{.count = int32_t(message.Get<CustomDouble>("spent"))};
}
template <bool IS_PASSIVE>
std::optional<QuestStep> ReadSkill(const Message& message) {
    // Two rules share the skill message and exactly one of them accepts it, so the power quests
    // that both name are advanced once per skill-up, not twice.
    if (message.Get<bool>(Identifies::HERO_SKILL_PASSIVE_FLAG) != IS_PASSIVE) return {};
    return QuestStep{};
}
std::optional<QuestStep> ReadSteps(const Message& message) {
    return QuestStep{.count = message.Get<int32_t>("DeltaSteps")};
}
std::optional<QuestStep> ReadVictory(const Message& message) {
    return QuestStep{.stageId = message.Get<int32_t>(Identifies::BATTLE_STAGE),
                     .star = message.Get<int32_t>(Identifies::BATTLE_STAR)};
}

// What players do, and the quests that it moves, in this order.
struct Rule {
    MessageType message;
    std::vector<int32_t> conditions;
    // Null when the message itself is all that counts; OnPlayed then uses a default step.
    Reader read = nullptr;
};
const std::vector<Rule>& GetRules() {
    // Init subscribes from this table and OnPlayed reads it, so a new row is enough to make a
    // message count. A message may stand in several rows, with a reader to tell them apart.
    static const std::vector<Rule> RULES{
        {MessageType::Model_Hero_Levelup_Success,
         {Condition::HERO_UPGRADE_LEVEL, Condition::HERO_CONTAIN_POW_COUNT,
          Condition::HERO_CONTAIN_LEVEL_COUNT}},
        {MessageType::Model_Hero_Starup_Success,
         {Condition::HERO_UPGRADE_STAR, Condition::HERO_CONTAIN_STAR_COUNT,
          Condition::HERO_CONTAIN_POW_COUNT}},
        {MessageType::Model_Hero_Skillup_Success,
         {Condition::SKILL_ACTIVE_UPGRADE, Condition::HERO_CONTAIN_POW_COUNT},
         &ReadSkill<false>},
        {MessageType::Model_Hero_Skillup_Success,
         {Condition::SKILL_PASSIVE_UPGRADE, Condition::HERO_CONTAIN_POW_COUNT},
         &ReadSkill<true>},
        {MessageType::Model_Hero_Skillreplace_Success, {Condition::HERO_CONTAIN_POW_COUNT}},
        {MessageType::View_SelectedHeroSkinChanged, {Condition::HERO_CONTAIN_POW_COUNT}},
        {MessageType::Model_Hero_ObtainNewHero, {Condition::HERO_CONTAIN_STAR_COUNT}},
        {MessageType::Battle_PVE_ResultWin,
         {Condition::STAGE_CHALLENGE_TIMES, Condition::STAGE_RANDOM_CHALLENGE_TIMES,
          Condition::PASS_SPECIAL_STAGE, Condition::PASS_STAGE_COUNT},
         &ReadVictory},
        {MessageType::Battle_PVP_ResultWin, {Condition::PVP_BATTLE_TIMES}},
        {MessageType::Battle_PVP_ResultFailed, {Condition::PVP_BATTLE_TIMES}},
        {MessageType::Model_CollectSteps_Successed, {Condition::COLLECT_STEP_COUNT}, &ReadSteps},
        {MessageType::UpdateTech, {Condition::TECHNOLOGY_UPGRADE_TIMES}},
        {MessageType::Model_Ads_WatchedRewardVideo, {Condition::ADVERTISE_WACHED_TIMES}},
        {MessageType::Model_UpdateGearLevel_Success, {Condition::GEAR_UPGRADE_LEVEL}},
        {MessageType::Model_UpdateGearStarLevel_Success, {Condition::GEAR_UPGRADE_STAR}},
        {MessageType::Model_CurrencyChanged, {Condition::SPEND_COIN}, &ReadSpending<CurrencyType::COIN>},
        {MessageType::Model_CurrencyChanged,
         {Condition::SPEND_STAMINA},
         &ReadSpending<CurrencyType::STAMINA>},
        {MessageType::Battle_DarkRush_ResultWin, {Condition::PASS_DARK_RUSH_COUNT}},
        {MessageType::Model_Rune_Obtain, {Condition::OBTAIN_GLYPH}},
    };
    return RULES;
}

bool IsOfPass(int32_t kind) {
    return kind == QuestKind::PASS_DAILY_QUEST || kind == QuestKind::PASS_WEEKLY_QUEST;
}

// Lower ranks are listed first. The quest can't be const, since asking for its state may start it
// over.
int GetRank(QuestModel& quest) {
    const State state = quest.State();
    return state == State::Submitable ? 0 : state == State::Progress ? 1 : 2;
}

}  // namespace

void QuestController::Init() {
    const auto listen = [](MessageType type, const MessageEvent& event) {
        // Keeps a handler from being added twice, both when Init runs again and when several rules
        // name the same message.
        if (!MessageCenter::CheckListenerRegisted(type, event)) MessageCenter::AddListener(type, event);
    };
    listen(MessageType::Model_User_LevelUp, MessageEvent::To<&QuestController::OnUserLevelUp>(this));
    for (const Rule& rule : GetRules())
        listen(rule.message, MessageEvent::To<&QuestController::OnPlayed>(this));
    listen(MessageType::View_Quest_OnClickSubmit,
           MessageEvent::To<&QuestController::OnClickSubmitQuest>(this));
    listen(MessageType::Pass_Reset, MessageEvent::To<&QuestController::OnPassReset>(this));
    listen(MessageType::Day_Changed, MessageEvent::To<&QuestController::OnDayChanged>(this));

    // Must come before the explore and pass quests: it does nothing once the player has any quest,
    // so theirs would keep a new player from getting his first list.
    InitQuestList();
    RefreshExploreQuest();
    RefreshPassQuest();
    RefreshState();
}

// ------------------------------------------------------------------------------------------------ questions

QuestController::Quests QuestController::GetQuests() const {
    // The list is a copy but the quests are shared: a change to one is seen everywhere, and one
    // that is removed during a loop lives on until the loop lets go of it.
    Quests quests;
    for (const auto& [condition, held] : model().QuestDictionary)
        for (const auto& [id, quest] : held) quests.push_back(quest);
    return quests;
}

QuestController::Quests QuestController::GetQuests(int32_t condition) const {
    Quests quests;
    if (const auto* held = model().QuestDictionary.Find(condition))
        for (const auto& [id, quest] : *held) quests.push_back(quest);
    return quests;
}

QuestController::Quest QuestController::GetQuestModel(int32_t questId) const {
    // The dictionary is keyed by condition first, and only the config row tells which one belongs
    // to an id. Without a row the quest isn't found.
    const auto* row = GetConfig<PBQuestConfig>(questId);
    const auto* held = row ? model().QuestDictionary.Find(row->questconditiontype()) : nullptr;
    const Quest* quest = held ? held->Find(questId) : nullptr;
    return quest ? *quest : nullptr;
}

bool QuestController::IsQuestFinish(int32_t condition, int32_t questId) const {
    const auto* held = model().QuestDictionary.Find(condition);
    const Quest* quest = held ? held->Find(questId) : nullptr;
    // A quest that he doesn't hold counts as not finished. Main quests are taken out once they are
    // paid, so this can tell of them only until then.
    if (!quest) return false;
    const State state = (*quest)->State();
    return state == State::Finish || state == State::Discard;
}

int32_t QuestController::CountQuests(int32_t kind) const {
    return int32_t(
        std::ranges::count(GetQuests(), kind, [](const Quest& quest) { return quest->GetKind(); }));
}

int32_t QuestController::GetSubmitableQuestCount(int32_t kind) const {
    return int32_t(std::ranges::count_if(GetQuests(), [kind](const Quest& quest) {
        // Asking for the state starts an overdue quest over, so yesterday's claimable ones are not
        // counted.
        return quest->GetKind() == kind && quest->State() == State::Submitable;
    }));
}

void QuestController::ForgetNewBadge() {
    // Saves only when the flag was really set; the badge is refreshed either way.
    if (std::exchange(model().flagModel.showNew_QuestRefresh, false)) STORED_FLAGS.save(model());
    BadgeRule::Refresh(BadgeType::Home_Button_Quest);
}

QuestController::Quests QuestController::GetListedQuests(int32_t kind) const {
    Quests quests = GetQuests();
    std::erase_if(quests, [kind](const Quest& quest) {
        if (quest->GetKind() != kind) return true;
        const State state = quest->State();
        // A finished quest stays listed when entry 0 of this column is not 0, and is dropped when
        // it is 0.
        if (state == State::Finish) return Column(quest->config()->hidequest()).Get(0) == 0;
        return state != State::Progress && state != State::Submitable;
    });
    SortTheQuest(quests);
    return quests;
}

void QuestController::SortTheQuest(Quests& quests) {
    // Equal ranks go by id. With 3 finished, 7 in progress and 9 claimable, the order is 9, 7, 3.
    std::ranges::sort(quests, {}, [](const Quest& quest) { return std::pair(GetRank(*quest), quest->ID()); });
}

int32_t QuestController::GetRewardExp(const Message& submitted, const UserModel&) {
    const auto quest = submitted.Get<Quest>("QuestModel");
    // Fractions are cut off, so 12.9 gives 12. A message without a quest gives 0.
    return quest ? int32_t(CustomDouble(std::trunc(quest->GetQuestRewardPlayerEXP()))) : 0;
}

// ------------------------------------------------------------------------------------- which quests he has

bool QuestController::IsAdmitted(const Row& row) const {
    // Both level limits are inclusive. A quest that he already holds is refused, so a repeated
    // refresh can't replace it and lose its progress.
    const int32_t level = model().UserLevel();
    if (GetQuestModel(row.questid()) || level < row.minplayerlevel() || level > row.maxplayerlevel())
        return false;
    if (row.prequestid() == 0) return true;
    const auto* held = model().QuestDictionary.Find(row.questconditiontype());
    const Quest* before = held ? held->Find(row.prequestid()) : nullptr;
    // Only Finish opens the way here; Discard, which IsQuestFinish accepts too, does not.
    return before && (*before)->State() == State::Finish;
}

QuestController::Quest QuestController::Add(const Row& row) {
    // The new quest sets its own first state, waiting or in progress. Nothing is saved here; that
    // is left to the caller.
    const auto quest = std::make_shared<QuestModel>(row.questid());
    model().QuestDictionary[row.questconditiontype()][row.questid()] = quest;
    return quest;
}

void QuestController::Remove(const QuestModel& quest) {
    DeleteRow(model(), quest);
    // The dictionary gives up its share here, so the caller must hold a pointer of his own for as
    // long as he uses the quest.
    if (auto* held = model().QuestDictionary.Find(quest.GetCondition())) held->erase(quest.ID());
}

// Only for a new player; the save that ends his login writes them.
void QuestController::InitQuestList() {
    if (!GetQuests().empty()) return;
    for (const Row& row : GetAllConfigs<PBQuestConfig>())
        if (IsAdmitted(row)) Add(row);
    // This condition is counted from the heroes that he owns, so those he has already count
    // without waiting for a message.
    Advance(Condition::HERO_CONTAIN_STAR_COUNT, {});
}

void QuestController::BeginWithTodaysSteps(const Quest& quest) {
    // Saved first, because UpdateProgressWhenGenerate saves only when something has counted.
    SaveRow(model(), *quest);
    if (quest->GetCondition() != Condition::COLLECT_STEP_COUNT) return UpdateProgressWhenGenerate(quest);
    // Steps taken before the quest came count as well: with 4,000 today and 3,000 needed, it is
    // claimable at once and its count is cut to 3,000.
    quest->SetCurrentCount(player<StepDays>().GetTodayActivity().totalSteps);
    UpdateModelState(quest);
}

void QuestController::RefreshExploreQuest(bool isNewDay) {
    const auto* area = player<ExploreController>().GetNewestArea();
    if (!area) return;
    const Column ofArea(area->explorequests());
    bool hasSome = false;
    for (const Quest& quest : GetQuests()) {
        if (quest->GetKind() != QuestKind::EXPLORE_QUEST) continue;
        const bool isOfArea = std::ranges::any_of(
            area->explorequests(), [&](const auto& entry) { return entry.value() == quest->ID(); });
        // NeedReset only compares dates and leaves the quest as it is. Asking for its state here
        // would date it anew, and a quest of an old area would then pass for one of today.
        if (!isOfArea && (isNewDay || quest->NeedReset())) {
            Remove(*quest);
        } else {
            hasSome = true;
            UpdateProgressWhenGenerate(quest);
        }
    }
    // A single quest that was kept, even one of an older area, holds back the new area's quests
    // until a later refresh.
    if (hasSome) return;
    for (const auto& entry : ofArea)
        if (const auto* row = GetConfig<PBQuestConfig>(entry.value()); row && IsAdmitted(*row))
            BeginWithTodaysSteps(Add(*row));
}

void QuestController::RefreshPassQuest() {
    // Daily and weekly ones are counted together: while he has one of either kind, none of the
    // other is added.
    if (CountQuests(QuestKind::PASS_DAILY_QUEST) + CountQuests(QuestKind::PASS_WEEKLY_QUEST) > 0) return;
    for (const Row& row : GetAllConfigs<PBQuestConfig>())
        if (IsOfPass(row.questtypeid()) && IsAdmitted(row)) BeginWithTodaysSteps(Add(row));
}

void QuestController::RefreshState() {
    for (const Quest& quest : GetQuests()) {
        quest->Reset();
        // A pass quest that has just started over is at 0, though his heroes, level or stages may
        // already fulfil it. This also catches up on what wasn't counted while the pass was not
        // valid, which is why a pass reset comes here.
        if (IsOfPass(quest->GetKind())) UpdateProgressWhenGenerate(quest);
    }
}

// The quests of the new day are dated anew only after those of an old area have gone by their dates.
void QuestController::OnDayChanged(Message&) {
    const SaveScope scope(player().UserId());
    RefreshExploreQuest(true);
    RefreshState();
    // What could be claimed yesterday no longer calls him.
    std::map<int32_t, Quest> kinds;
    // The update depends on nothing but the kind, so one quest of each is enough; emplace keeps
    // the first.
    for (const Quest& quest : GetQuests()) kinds.emplace(quest->GetKind(), quest);
    for (const auto& [kind, quest] : kinds) SendQuestBadgeUpdate(*quest);
}

void QuestController::OnUserLevelUp(Message&) {
    const SaveScope scope(player().UserId());
    const int32_t level = model().UserLevel();
    for (const Row& row : GetAllConfigs<PBQuestConfig>()) {
        const bool isTimed =
            row.questtypeid() == QuestKind::DAILY_QUEST || row.questtypeid() == QuestKind::WEEKLY_QUEST;
        if (const Quest quest = GetQuestModel(row.questid())) {
            // The highest level still belongs to the quest: with a maximum of 30, it goes at 31.
            if (row.maxplayerlevel() >= level) continue;
            // A claim under way may still hold this quest. Its answer looks at the state again,
            // and Discard keeps it from paying.
            quest->SetState(State::Discard);
            Remove(*quest);
        } else if (isTimed && level >= row.minplayerlevel() && level <= row.maxplayerlevel()) {
            // Only daily and weekly quests join on a level-up, and they do so without a look at
            // the quest before them.
            SaveRow(model(), *Add(row));
        }
    }
    // Comes after the loop, so quests that he has just outgrown can't become claimable any more.
    Advance(Condition::USER_REACH_LEVEL, {});
}

// ------------------------------------------------------------------------------------------------- progress

void QuestController::OnPlayed(Message& message) {
    for (const Rule& rule : GetRules()) {
        // No stop at the first match, as later rules may name the same message.
        if (MessageTypeExtension::ToNameString(rule.message) != message.Name) continue;
        const std::optional<QuestStep> step = rule.read ? rule.read(message) : QuestStep{};
        // An empty step means that the message was about something else, such as another currency;
        // a default step still counts.
        if (!step) continue;
        for (const int32_t condition : rule.conditions) Advance(condition, *step);
    }
}

void QuestController::Advance(int32_t condition, const QuestStep& step) {
    // Runs over a copy, since a badge or message sent on the way may change the lists. Quests that
    // refuse the step are neither saved nor announced.
    for (const Quest& quest : GetQuests(condition))
        if (quest->Advance(condition, step)) UpdateModelState(quest);
}

void QuestController::UpdateProgressWhenGenerate(const Quest& quest) {
    // These conditions can be read from what the player has now; the others need a message. A
    // quest has one condition, so at most one of these fits. Calling this again does no harm: hero
    // counts are set rather than added, and a level or stage quest is claimable after one success.
    for (const int32_t condition : {Condition::USER_REACH_LEVEL, Condition::HERO_CONTAIN_LEVEL_COUNT,
                                    Condition::HERO_CONTAIN_STAR_COUNT, Condition::HERO_CONTAIN_POW_COUNT,
                                    Condition::PASS_SPECIAL_STAGE})
        if (quest->Advance(condition)) return UpdateModelState(quest);
}

void QuestController::UpdateModelState(const Quest& quest) {
    // Surplus is dropped: 2,900 of 3,000 steps and 250 more make 3,150, which is stored as 3,000.
    // The old state isn't looked at, so callers must pass only quests in progress, or a finished
    // one would become claimable again.
    if (quest->CurrentCount() >= quest->NeedCount()) {
        quest->SetCurrentCount(quest->NeedCount());
        quest->SetState(State::Submitable);
        SendQuestBadgeUpdate(*quest);
    }
    // Outside the branch, so partial progress is kept too.
    SaveRow(model(), *quest);
}

void QuestController::SendQuestBadgeUpdate(const QuestModel& quest) const {
    const int32_t kind = quest.GetKind();
    if (kind == QuestKind::EXPLORE_QUEST)
        return MessageCenter::SendMessage(TypableMessage(MessageType::Explore_Quest_Update, this));
    if (IsOfPass(kind))
        return MessageCenter::SendMessage(
            TypableMessage(MessageType::Pass_Quest_Update, this).Add("type", kind));
    // A kind without a tab of its own here falls to the main one. The home button is refreshed
    // along with the tab, because its rule looks at the same quests.
    const BadgeType tab = kind == QuestKind::DAILY_QUEST    ? BadgeType::Quest_Tab_Daily
                          : kind == QuestKind::WEEKLY_QUEST ? BadgeType::Quest_Tab_Weekly
                                                            : BadgeType::Quest_Tab_Mainline;
    for (const BadgeType badge : {tab, BadgeType::Home_Button_Quest}) BadgeRule::Refresh(badge);
}

// ------------------------------------------------------------------------------------------------- claiming

// The answer counts for this login only: the next one has read the quest anew, and could pay it again.
void QuestController::OnClickSubmitQuest(Message& message) {
    const Quest quest = GetQuestModel(message.Get<int32_t>("QuestID"));
    // Asking for the state also starts over a quest whose day or week has ended, so a late click
    // on yesterday's reward finds nothing to claim. A second click during a request is dropped.
    if (!quest || quest->isBeingClaimed || quest->State() != State::Submitable) return;
    // Set only after the state was checked: from here on the quest can't start over, so one
    // claimed just before midnight is still claimable when the answer comes.
    quest->isBeingClaimed = true;
    const auto answered = [quest, self = engine::Ref<QuestController>(this)](const Response& response) {
        // The controller may be gone and the quest discarded by now, so both are checked again.
        // The captured pointer keeps the quest alive even if it has left the lists.
        if (self && response.isSuccess && quest->State() == State::Submitable) self->Finish(quest);
        // Cleared after a failure too, so that he can try again, and only after Finish, so that
        // the quest can't start over while it is being paid.
        quest->isBeingClaimed = false;
    };
    GameActions& actions = player<GameActions>();
    switch (quest->GetKind()) {
        case QuestKind::NORMAL_QUEST: {
            marchlit::protobuf::QuestClaimMainRewardRequest request;
            request.set_questid(quest->ID());
            return actions.Send(APIManager::Request_QuestClaimMainReward, request, answered,
                                GameActions::InTutorial::Allow);
        }
        case QuestKind::EXPLORE_QUEST:
            // The requests for explore and pass quests name no quest; the main and daily ones
            // carry the id.
            return actions.Send(APIManager::Request_QuestClaimExploreReward,
                                marchlit::protobuf::ExpeditionClaimQuestRewardRequest(), answered);
        case QuestKind::PASS_DAILY_QUEST:
        case QuestKind::PASS_WEEKLY_QUEST:
            return actions.Send(APIManager::Request_QuestClaimPassReward,
                                marchlit::protobuf::BattlePassCompleteQuestRequest(), answered);
        // Weekly quests go this way too, with any kind not named above.
        default: {
            marchlit::protobuf::QuestClaimDailyRewardRequest request;
            request.set_questid(quest->ID());
            return actions.Send(APIManager::Request_QuestClaimDailyReward, request, answered);
        }
    }
}

void QuestController::FinishQuest(int32_t condition, int32_t questId) {
    const auto* held = model().QuestDictionary.Find(condition);
    // Hands over a copy of the pointer: Finish may remove the entry that this one points into.
    if (const Quest* quest = held ? held->Find(questId) : nullptr) Finish(Quest(*quest));
}

void QuestController::Finish(const Quest& quest) {
    const Row* row = quest->config();
    if (!row) return;
    const int32_t gears = Column(row->questrewardgearids()).Count();
    // Checked before anything changes, so with too little room no reward is given and the quest
    // keeps its state.
    if (gears > 0 && !player<GearController>().CheckGearPackageAwable(gears))
        return ShowTips("rpg.common.package.full");

    const SaveScope scope(player().UserId());
    // Set before the rewards and followers, because a follower asks whether this quest is finished
    // when it chooses its first state.
    quest->SetState(State::Finish);
    FinishQuest_GetReward(*row);
    // A negative time marks a quest that begins again as soon as it is paid.
    if (row->questcompletetime() < 0) quest->ResetData();
    // Some quests count finished daily ones; these move now.
    if (quest->GetKind() == QuestKind::DAILY_QUEST) Advance(Condition::FINISH_DAILY_TASK, {});
    // Has to come before the removal below: a follower that no longer finds this quest would be
    // left waiting for it.
    HandOutFollowers(quest->ID());
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_Quest_SubmitSuccess).Add("QuestModel", quest));
    SendQuestBadgeUpdate(*quest);
    // The experience may have raised his level, and that may have taken the quest away.
    if (GetQuestModel(quest->ID()) == quest) {
        if (quest->GetKind() == QuestKind::NORMAL_QUEST)
            Remove(*quest);
        else
            SaveRow(model(), *quest);
    }
    player<Wallet>().SaveCurrencyQuantities();
}

void QuestController::FinishQuest_GetReward(const Row& row) {
    CurrencyPriceModel::Amounts currencies;
    const Column currencyAmounts(row.questrewardcurrencynum());
    // Ids and amounts are two lists matched by position, and a currency named twice adds up: ids 1
    // and 1 with amounts 50 and 30 give 80.
    for (const auto& entry : Column(row.questrewardcurrencyids()))
        currencies[entry.value()] += currencyAmounts.Get(entry.key());
    player<Wallet>().EarnCurrency(CurrencyPriceModel(currencies), false);

    for (const auto& entry : Column(row.questrewardheroids()))
        player<HeroController>().ObtainHeroModel(entry.value());
    for (const auto& entry : Column(row.questrewardgearids()))
        player<GearController>().ObtainGearModel(entry.value());
    // One save after the last piece of gear instead of one for each.
    if (row.questrewardgearids_size() > 0) player<GearController>().SaveAllGears();

    OrderedMap<int32_t, CustomDouble> fragments;
    const Column fragmentAmounts(row.questrewardpetnum());
    // Pets and their amounts are matched by position, like the currencies.
    for (const auto& entry : Column(row.questrewardpetids()))
        fragments[entry.value()] = fragmentAmounts.Get(entry.key());
    player<PetController>().ObtainFragment(fragments, true);
}

// Whatever his level.
void QuestController::HandOutFollowers(int32_t finishedId) {
    for (const Row& row : GetAllConfigs<PBQuestConfig>()) {
        if (row.prequestid() != finishedId) continue;
        Quest follower = GetQuestModel(row.questid());
        if (!follower)
            follower = Add(row);
        else if (follower->State() == State::Wait_PreQuest)
            follower->SetState(State::Progress);
        else
            continue;
        // Counts what he has already reached. Steps are not among that, so a follower about steps
        // begins at 0 even late in the day.
        UpdateProgressWhenGenerate(follower);
        // Needed even so, since the call above saves nothing when nothing counted.
        SaveRow(model(), *follower);
    }
}

}  // namespace game
