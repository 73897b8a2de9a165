#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "app/date_time.h"
#include "player/formation.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBBlackStageConfig;
class PBServerEventDarkRushModel;
}  // namespace Torvane::Game

namespace game {

struct DarkRushModel;

// One stage of the dark rush as pages show it.
struct DarkRushStageModel {
    int32_t stageID = 0;
    int32_t currentChallenges = 0;     // today's tries so far
    int32_t spendTimeCurrencyNum = 0;  // gems for the next one: 0 for a free one, -1 when there is none left
    int32_t historyRecord = 0;         // the most waves that he has beaten there
    std::vector<DayOfWeek> openDays;
    std::string refreshTime;  // the universal time at which another stage opens, such as "00:00"
    const Torvane::Game::PBBlackStageConfig* stageConfig = nullptr;
    bool isOpen = false;
};

// The daily event: as many waves as the player can stand. Each day another stage is open, and another dark
// buff rules it.
class DarkRushController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Asks the server which stages there are, and which of them is open. Model_RequestEventConfig_Success
    // brings the list to the event's page; the second form only brings the player's state up to date.
    void Request_EventGet();
    void Request_EventUpdate();

    int32_t GetOpenStageID() const { return m_openStageID; }  // 0 before the server has said it

    // A battle on the open stage, or the loot of his best one without a battle. Asks him first when it costs
    // gems, and tells him what stands in the way.
    void Attack(int32_t stageID) { BeginTry(stageID, Try::Battle); }
    void Raid(int32_t stageID) { BeginTry(stageID, Try::Raid); }

    // Nothing for a stage that the server has never named.
    std::shared_ptr<DarkRushModel> FindStage(int32_t stageID) const;
    void SaveTeam(int32_t stageID, int32_t groupOrder, const Formation<std::string>& team);

    // What a dark buff does for heroes and monsters, a line for each.
    static std::string GetBlackBuffDesc(int32_t blackBuffID);

  private:
    enum class Try { Battle, Raid };
    using Schedule = Torvane::Game::PBServerEventDarkRushModel;

    void Event_UpdateDarkRush(const Schedule& schedule);
    int32_t Event_RollDarkRushBuff(int32_t eventID) const;
    std::vector<DarkRushStageModel> Event_ConvertDarkRushStageContent(const Schedule& schedule) const;
    void TellOfNewEvent();

    std::vector<Formation<std::string>> GetTeams(const DarkRushModel& stage) const;
    // Tells the player when there is something in the way.
    bool CheckTry(int32_t stageID, Try kind) const;
    void BeginTry(int32_t stageID, Try kind);
    void AskServer(int32_t stageID, Try kind, int32_t price);
    void Fight(int32_t stageID);
    void SettleRaid(int32_t stageID);
    void FinishTry(int32_t stageID, int32_t waves);

    int32_t m_openStageID = 0;  // as the server last said
};

}  // namespace game
