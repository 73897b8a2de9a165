/*
 * Keeps the count, state and date of one quest and works out how a step of play changes them.
 * Daily and weekly quests start over lazily: the accessors for state, count and stage call Reset
 * first, which compares the stored date with the current day or week. Even a plain question can
 * therefore change the quest and save it. Advance only changes the count, and its caller then has
 * to settle the state and save. Goals and kinds are read from the config row, and a quest without
 * one falls back to neutral values.
 */
#include "quests/quest_model.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/app_state.h"
#include "app/badge_rule.h"
#include "app/static_random.h"
#include "app/texts.h"
#include "heroes/hero_model.h"
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "player/day_change.h"
#include "player/feature_gates.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "player/user_model.h"
#include "proto/levelmap_config.pb.h"
#include "proto/quests_config.pb.h"
#include "proto/quests_records.pb.h"
#include "quests/pass_controller.h"
#include "quests/quest_controller.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"
#include "storage/rows/quest_rows.h"

namespace game {
namespace {

using Torvane::Game::PBQuestConfig;
using Torvane::Game::PBQuestModel;

// The stage for a random challenge when he hasn't passed any yet.
constexpr int32_t FIRST_MAIN_STAGE = 10101;

const RecordCopy<DBQuestModel, PBQuestModel> QUEST_RECORD({{"Id", "quest_id"}});

UserModel& GetUser() { return AppState::CurrentUserContext()->model(); }

bool IsWeekly(int32_t kind) {
    return kind == QuestKind::WEEKLY_QUEST || kind == QuestKind::PASS_WEEKLY_QUEST;
}
// Main quests are neither daily nor weekly, so no date makes them start over.
bool IsDaily(int32_t kind) {
    return kind == QuestKind::DAILY_QUEST || kind == QuestKind::EXPLORE_QUEST ||
           kind == QuestKind::PASS_DAILY_QUEST;
}

template <class Test>
CustomDouble CountHeroes(Test test) {
    return std::ranges::count_if(GetUser().OwnedHeros, [&](const auto& hero) { return test(*hero); });
}

// The button of the home screen tells that there are new quests.
void RefreshNewBadge() {
    bool& isShown = GetUser().flagModel.showNew_QuestRefresh;
    // Already shown means already saved, so when many quests start over together only the first
    // one saves and refreshes.
    if (std::exchange(isShown, true)) return;
    STORED_FLAGS.save(GetUser());
    BadgeRule::Refresh(BadgeType::Home_Button_Quest);
}

}  // namespace

QuestModel::QuestModel(int32_t id) : m_id(id) { ResetData(); }
// A stored quest is taken as it was, even if its day is over; the first accessor that is called
// starts it over.
QuestModel::QuestModel(const DBQuestModel& row) { TakeRow(row); }
QuestModel::QuestModel(const PBQuestModel& record) { TakeRow(QUEST_RECORD.ToRow(record)); }

void QuestModel::TakeRow(const DBQuestModel& row) {
    m_id = row.Id;
    m_lastSysncTime = DateTime::ParseOrMin(row.lastSysncTime).WithKind(DateTimeKind::Utc);
    m_currentCount = row.currentProgress;
    // A stored number outside the known states becomes Progress. The check relies on Wait_PreQuest
    // being the last state.
    const bool isState = row.questState >= 0 && row.questState <= int32_t(QuestState::Wait_PreQuest);
    m_state = isState ? QuestState(row.questState) : QuestState::Progress;
    m_challengeStageID = row.challengeStageId;
}

DBQuestModel QuestModel::ToDBModel() const {
    // Takes the fields directly and not the accessors: writing a quest down must not start it
    // over.
    return {.Id = m_id,
            .lastSysncTime = AppClock::FormatDateTimeToString(m_lastSysncTime),
            .currentProgress = m_currentCount,
            .questState = int32_t(m_state),
            .challengeStageId = m_challengeStageID};
}
PBQuestModel QuestModel::ConvertToProtoBuffer() const { return QUEST_RECORD.ToRecord(ToDBModel()); }

const PBQuestConfig* QuestModel::config() const { return GetConfig<PBQuestConfig>(m_id); }
int32_t QuestModel::GetKind() const { return config() ? config()->questtypeid() : 0; }
int32_t QuestModel::GetCondition() const { return config() ? config()->questconditiontype() : 0; }

QuestModel::QuestState QuestModel::State() {
    Reset();
    return m_state;
}
void QuestModel::SetState(QuestState state) {
    // Any overdue start happens first; otherwise the next accessor would wipe the state that is
    // set here. SetCurrentCount does the same for the count.
    Reset();
    m_state = state;
}
CustomDouble QuestModel::CurrentCount() {
    Reset();
    return m_currentCount;
}
void QuestModel::SetCurrentCount(CustomDouble count) {
    Reset();
    m_currentCount = count;
}
int32_t QuestModel::ChallengeStageID() {
    Reset();
    return m_challengeStageID;
}

// Which parameter holds the goal depends on the condition. For stage challenges the first one
// names the stage, so the second is the number of wins; a level or a special stage is simply
// reached or not. For heroes by stars, 3 and 5 mean three heroes with at least five stars.
CustomDouble QuestModel::NeedCount() const {
    const PBQuestConfig* row = config();
    if (!row) return 1;
    switch (row->questconditiontype()) {
        case QuestCondition::USER_REACH_LEVEL:
        case QuestCondition::PASS_SPECIAL_STAGE:
            return 1;
        case QuestCondition::STAGE_CHALLENGE_TIMES:
        case QuestCondition::STAGE_RANDOM_CHALLENGE_TIMES:
        case QuestCondition::ITEM_SPECIAL_EXCHANGE:
            return row->questparameterb();
        default:
            return row->questparametera();
    }
}

// ------------------------------------------------------------------------------------------------- counting

bool QuestModel::IsQuestEnable(int32_t condition) {
    // State comes first, so a step on a new day counts for the new day and not for the old one.
    // Only quests in progress take steps.
    if (State() != QuestState::Progress || GetCondition() != condition) return false;
    switch (GetKind()) {
        case QuestKind::DAILY_QUEST:
            return player<FeatureGates>().IsFunctionOpen_DailyTask();
        case QuestKind::PASS_DAILY_QUEST:
        case QuestKind::PASS_WEEKLY_QUEST:
            // Pass quests stand still while the pass is not valid.
            return player<PassController>().IsValid();
        default:
            return true;
    }
}

// Hero conditions set the count from what he owns now, so it can also fall and the step's own
// count is ignored; the others add the step. True means that the step was accepted, even if the
// number is the same as before.
bool QuestModel::Advance(int32_t condition, const QuestStep& step) {
    if (!IsQuestEnable(condition)) return false;
    const int32_t a = config()->questparametera(), b = config()->questparameterb(),
                  stars = config()->questparameterc();
    switch (condition) {
        case QuestCondition::USER_REACH_LEVEL:
            if (GetUser().UserLevel() < a) return false;
            m_currentCount = 1;
            return true;
        case QuestCondition::HERO_CONTAIN_STAR_COUNT:
            m_currentCount = CountHeroes([b](const HeroModel& hero) { return hero.stars() >= b; });
            return true;
        case QuestCondition::HERO_CONTAIN_LEVEL_COUNT:
            m_currentCount = CountHeroes([b](const HeroModel& hero) { return hero.level >= b; });
            return true;
        case QuestCondition::HERO_CONTAIN_POW_COUNT:
            m_currentCount = CountHeroes([b](const HeroModel& hero) { return hero.Power() >= b; });
            return true;
        case QuestCondition::STAGE_CHALLENGE_TIMES:
            // The right stage with too few stars doesn't count; more stars than asked for do.
            if (step.stageId != a || step.star < stars) return false;
            break;
        case QuestCondition::STAGE_RANDOM_CHALLENGE_TIMES:
            if (step.stageId != m_challengeStageID || step.star < stars) return false;
            break;
        case QuestCondition::PASS_SPECIAL_STAGE:
            // Looks at all the stages that he has passed and not at the step, so a stage won
            // before the quest came counts too.
            if (std::ranges::none_of(GetUser().passedStages, [&](const auto& stage) {
                    return stage->stageId == a && stage->starCount >= stars;
                }))
                return false;
            break;
        default:
            break;
    }
    m_currentCount += step.count;
    return true;
}

// -------------------------------------------------------------------------------------------- starting over

void QuestModel::ResetData() {
    // Discard is final: a quest that he has outgrown never comes back to life by date.
    if (m_state == QuestState::Discard) return;
    m_lastSysncTime = AppClock::UtcNow();
    m_currentCount = 0;
    m_state = QuestState::Progress;
    const PBQuestConfig* row = config();
    if (!row) return;
    const auto* before = GetConfig<PBQuestConfig>(row->prequestid());
    // Asking for the earlier quest can start that one over as well. If both are daily, a new day
    // leaves this one waiting until the earlier one is finished again.
    if (row->prequestid() != 0 &&
        !(before && player<QuestController>().IsQuestFinish(before->questconditiontype(), row->prequestid())))
        m_state = QuestState::Wait_PreQuest;
    if (row->questconditiontype() == QuestCondition::STAGE_RANDOM_CHALLENGE_TIMES)
        m_challengeStageID = ChooseStage();
}

int32_t QuestModel::ChooseStage() const {
    // A stage fixed in the config wins over chance.
    if (config()->questparametera() != 0) return config()->questparametera();
    const auto& passed = GetUser().passedStages;
    if (passed.empty()) return FIRST_MAIN_STAGE;
    return passed[size_t(StaticRandom::Next(int32_t(passed.size())))]->stageId;
}

bool QuestModel::NeedReset() const { return player<DayChange>().HasBegunSince(m_lastSysncTime); }

bool QuestModel::IsOver() const {
    // Weekly quests go by the week alone; a new day leaves them as they are.
    if (IsWeekly(GetKind())) return player<DayChange>().HasWeekBegunSince(m_lastSysncTime);
    return IsDaily(GetKind()) && NeedReset();
}

void QuestModel::Reset() {
    // During a claim the quest must stay as it is until the answer comes, even past midnight.
    if (isBeingClaimed || !IsOver()) return;
    // Dated before anything else: the badge refreshed below may ask this very quest for its state,
    // which would lead back here without end if it were still overdue.
    m_lastSysncTime = AppClock::UtcNow();
    const FeatureGates& gates = player<FeatureGates>();
    if ((GetKind() == QuestKind::DAILY_QUEST && gates.IsFunctionOpen_DailyTask()) ||
        (GetKind() == QuestKind::WEEKLY_QUEST && gates.IsFunctionOpen_WeekTask()))
        RefreshNewBadge();
    ResetData();
    // Saved here, because whoever asked a question doesn't know that it changed the quest.
    SaveRow(GetUser(), *this);
}

// --------------------------------------------------------------------------------------------- what it says

std::string QuestModel::GetName() const { return GetText(fmt::format("quest.item.name.{}", m_id)); }

std::string QuestModel::GetDescString() {
    const std::string key = fmt::format("quest.item.desc.{}", m_id);
    if (GetKind() != QuestKind::DAILY_QUEST && GetKind() != QuestKind::WEEKLY_QUEST) return GetText(key);
    // A sentence says "3,000 steps", though bars count them as "3K".
    if (GetCondition() != QuestCondition::STAGE_RANDOM_CHALLENGE_TIMES)
        return GetText(key, NeedCount(), double(NeedCount()));
    const int32_t stage = ChallengeStageID();
    return GetText(key, FeatureGates::GetStageShowName(stage),
                   StageProgress::GetStageDifficultName(StageProgress::GetDifficultyOf(stage)));
}

double QuestModel::GetQuestRewardPlayerEXP() const {
    if (!config()) return 0;
    // Test groups above 1 get their experience from the second column.
    return GetUser().ABTestFlag > 1 ? config()->questrewardplayerexp2() : config()->questrewardplayerexp();
}

}  // namespace game
