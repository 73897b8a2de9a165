#pragma once
#include <cstdint>
#include <string>

#include "app/custom_double.h"
#include "app/date_time.h"

namespace Torvane::Game {
class PBQuestConfig;
class PBQuestModel;
}  // namespace Torvane::Game

namespace game {

struct DBQuestModel;

// The kinds of quests, as the table numbers them.
struct QuestKind {
    enum : int32_t {
        NORMAL_QUEST = 1,  // the main line: gone once claimed, and followed by the next one
        DAILY_QUEST = 2,
        WEEKLY_QUEST = 3,
        EXPLORE_QUEST = 4,     // of the newest area that the player explores, anew each day
        PASS_DAILY_QUEST = 5,  // both count only while a season runs
        PASS_WEEKLY_QUEST = 6,
    };
};

// What quests count, as the table numbers it. A, B and C are the parameters of the quest's row.
struct QuestCondition {
    enum : int32_t {
        USER_REACH_LEVEL = 1,  // A
        HERO_UPGRADE_LEVEL = 2,
        HERO_UPGRADE_STAR = 3,
        SKILL_ACTIVE_UPGRADE = 4,
        SKILL_PASSIVE_UPGRADE = 5,
        EQUIP_UPGRADE_LEVEL = 6,           // nothing moves it
        EQUIP_UPGRADE_STAR = 7,            // nothing moves it
        STAGE_CHALLENGE_TIMES = 8,         // stage A, B times, with C stars
        STAGE_RANDOM_CHALLENGE_TIMES = 9,  // the same with a stage that is drawn for the player
        HERO_CONTAIN_STAR_COUNT = 10,      // A heroes of B stars
        HERO_CONTAIN_LEVEL_COUNT = 11,     // A heroes of level B
        HERO_CONTAIN_POW_COUNT = 12,       // A heroes of power B
        EQUIP_EQUIPING_STAR_COUNT = 13,    // nothing moves it
        EQUIP_EQUIPING_LEVEL_COUNT = 14,   // nothing moves it
        ITEM_SPECIAL_EXCHANGE = 15,        // nothing moves it
        PVP_BATTLE_TIMES = 16,
        TECHNOLOGY_UPGRADE_TIMES = 17,
        ADVERTISE_WACHED_TIMES = 18,
        COLLECT_STEP_COUNT = 19,
        GEAR_UPGRADE_LEVEL = 20,
        GEAR_UPGRADE_STAR = 21,
        FINISH_DAILY_TASK = 22,
        PASS_SPECIAL_STAGE = 23,  // stage A with C stars, also if he has won it long ago
        SPEND_STAMINA = 24,
        SPEND_COIN = 25,
        PASS_STAGE_COUNT = 26,
        PASS_DARK_RUSH_COUNT = 27,
        OBTAIN_GLYPH = 28,
    };
};

// What has just happened, as far as quests ask for it.
struct QuestStep {
    CustomDouble count = 1;
    int32_t stageId = 0;  // of a won battle, with the stars that it earned
    int32_t star = 0;
};

// One of the signed-in player's quests: its row of the table, and how far he is. Daily and weekly ones begin
// anew in time: whoever looks at one brings it up to date first, so nobody ever sees yesterday's.
struct QuestModel {
    enum class QuestState : int32_t {
        Progress = 0,
        Submitable = 1,  // done, and not claimed yet
        Finish = 2,
        Discard = 3,  // the player has grown out of it
        Wait_PreQuest = 4,
    };

    // One that he has just got.
    explicit QuestModel(int32_t id);
    explicit QuestModel(const DBQuestModel& row);
    explicit QuestModel(const Torvane::Game::PBQuestModel& record);
    DBQuestModel ToDBModel() const;
    Torvane::Game::PBQuestModel ConvertToProtoBuffer() const;

    int32_t ID() const { return m_id; }
    // Nothing for a quest that the tables no longer know: it is kept, and stands still.
    const Torvane::Game::PBQuestConfig* config() const;
    int32_t GetKind() const;  // 0 without a row
    int32_t GetCondition() const;

    QuestState State();
    void SetState(QuestState state);
    CustomDouble CurrentCount();
    void SetCurrentCount(CustomDouble count);
    int32_t ChallengeStageID();
    CustomDouble NeedCount() const;

    // Counts a step towards this condition. False when it doesn't concern the quest, which then stays as it
    // is.
    bool Advance(int32_t condition, const QuestStep& step = {});

    // Starts the quest over.
    void ResetData();
    // Starts it over if its day or week has ended.
    void Reset();
    // Whether a day has passed since it began.
    bool NeedReset() const;

    // While the server is asked whether the player may claim it, no new day takes the quest away from him.
    bool isBeingClaimed = false;

    // In the language of the moment.
    std::string GetName() const;
    std::string GetDescString();
    double GetQuestRewardPlayerEXP() const;

  private:
    void TakeRow(const DBQuestModel& row);
    bool IsQuestEnable(int32_t condition);
    bool IsOver() const;
    int32_t ChooseStage() const;

    int32_t m_id = 0;
    DateTime m_lastSysncTime;  // when it began, universal
    CustomDouble m_currentCount;
    QuestState m_state = QuestState::Progress;
    int32_t m_challengeStageID = 0;
};

}  // namespace game
