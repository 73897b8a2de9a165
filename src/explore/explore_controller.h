#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "player/user_context.h"

namespace Torvane::Game {
class PBExploreAreaConfig;
}

namespace game {

class Message;
struct CommonItemModel;
struct ExploreTaskModel;

// Journeys of heroes who have nothing else to do. In each area that the player has found, one journey waits,
// is under way, or is over and its finds are waiting. ExploreTeams sends the heroes, ActionPoints pays them.
class ExploreController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Task = std::shared_ptr<ExploreTaskModel>;
    using Finds = std::vector<CommonItemModel>;

    static constexpr int32_t EXPLORE_REFRESH_COST = 50;  // gems
    static constexpr int32_t EXPLORE_REFRESH_LIMIT = 3;  // a day

    // Its step of the login: areas whose journey the tables have forgotten get another.
    void Init();

    // --- areas
    // Opens the next one; false when there is none, or when a stage must be won before.
    bool UnlockExploreArea();
    bool CanUnlockExploreArea() const { return FindUnlockableArea() != nullptr; }
    // The last one that he has opened; 0, and no row, before the first. A newer version of the game may have
    // opened more for him than this one knows: here he is at the end of those that it knows.
    int32_t GetNewestAreaId() const;
    const Torvane::Game::PBExploreAreaConfig* GetNewestArea() const;
    static std::string GetExploreAreaName(int32_t areaId);

    // --- journeys
    Task GetExploreTaskModel(int32_t exploreId) const;
    Task FindExploreTaskInArea(int32_t areaId) const;
    int32_t GetExploreTaskCountInArea(int32_t areaId) const;
    bool HasExploreTaskModelFinished() const;
    static std::string GetExploreTaskName(int32_t exploreId);
    static std::string GetExploreTaskRankIconName(int32_t rank);  // a sprite

    // Replaces those that nobody has begun.
    void RefreshExploreTask();
    // Until that happens by itself.
    double GetSecondsToRefresh() const;
    // The same at once, for gems. Runs the action when it is done, and when there was nothing to do.
    void RefreshExploreTaskManual(std::function<void()> onFinished);
    // Calls the heroes back. They find nothing, and what the journey has cost is returned.
    void RecallExploreTeam(int32_t exploreId);
    // Asks the server, then gives the player what his heroes have found, and tells the caller what it was:
    // nothing when they aren't back or the bag is full.
    void ClaimExploreRewards(int32_t exploreId, std::function<void(const Finds&)> onClaimed);

    // --- the marks that something waits
    bool TaskBadge() const { return m_taskBadge; }
    bool QuestBadge() const { return m_questBadge; }
    bool GetExploreBadge() const { return m_taskBadge || m_questBadge; }
    void EmitExploreTaskBadge(bool update);
    void EmitExploreQuestBadge(bool update);
    // Looks from time to time whether the heroes are back.
    void CheckExploreTaskTimer();
    void AddExploreTaskTimer(int32_t exploreId);

    // The timer's: half a day has passed.
    void HandleExploreRefreshBusinessLogic();

  private:
    const Torvane::Game::PBExploreAreaConfig* FindUnlockableArea() const;
    Task GenerateExploreTaskModel(const Torvane::Game::PBExploreAreaConfig& area) const;
    // Nothing when the area has no journey to offer.
    void AddTask(int32_t areaId);
    void RemoveTask(const Task& task);
    bool IsAnyWaiting() const;
    Finds ReceiveExploreRewards(int32_t exploreId);
    void OnTimerEventHandler(int exploreId);
    void OnExploreQuestUpdate(Message&);
    void UpdateExploreTaskBadge();
    void UpdateExploreQuestBadge();

    bool m_taskBadge = false;
    bool m_questBadge = false;
};

}  // namespace game
