#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "player/user_context.h"

namespace Torvane::Game {
class PBQuestConfig;
}

namespace game {

class Message;
struct QuestModel;
struct QuestStep;

// The player's quests: which ones he has, how far he is, and what he gets for them. It hears what all other
// rooms tell, and they know nothing of it: a table in quest_controller.cpp says which message moves which
// quests.
class QuestController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Quest = std::shared_ptr<QuestModel>;
    using Quests = std::vector<Quest>;

    // Listens from now on, and brings the lists up to date.
    void Init();

    // Nothing when he doesn't have it.
    Quest GetQuestModel(int32_t questId) const;
    // Also when he has grown out of it.
    bool IsQuestFinish(int32_t condition, int32_t questId) const;
    // What the quest pages list of a kind: what he can claim first, then what he is at, then what is done.
    Quests GetListedQuests(int32_t kind) const;
    int32_t GetSubmitableQuestCount(int32_t kind) const;
    // He has seen what is new: it no longer calls him from the home screen.
    void ForgetNewBadge();

    // Hands out the quests of the newest area, unless he still has some. Those of other areas end with their
    // day.
    void RefreshExploreQuest(bool isNewDay = false);
    void RefreshPassQuest();

    // Gives him what the quest promises, whatever its state, and what follows it. A full gear bag stops it.
    void FinishQuest(int32_t condition, int32_t questId);

    // The player's experience for the quest that a message tells of.
    static int32_t GetRewardExp(const Message& submitted, const UserModel& model);

    static void SortTheQuest(Quests& quests);

  private:
    using Row = Torvane::Game::PBQuestConfig;

    // Copies: what is done with a quest may change the lists.
    Quests GetQuests() const;
    Quests GetQuests(int32_t condition) const;
    int32_t CountQuests(int32_t kind) const;

    // --- which quests he has
    void InitQuestList();
    bool IsAdmitted(const Row& row) const;
    Quest Add(const Row& row);
    void Remove(const QuestModel& quest);
    void BeginWithTodaysSteps(const Quest& quest);
    void RefreshState();

    // --- progress
    void Advance(int32_t condition, const QuestStep& step);
    void UpdateModelState(const Quest& quest);
    void UpdateProgressWhenGenerate(const Quest& quest);
    void SendQuestBadgeUpdate(const QuestModel& quest) const;

    // --- claiming
    void Finish(const Quest& quest);
    void FinishQuest_GetReward(const Row& row);
    void HandOutFollowers(int32_t finishedId);

    void OnPlayed(Message& message);
    void OnUserLevelUp(Message& message);
    void OnDayChanged(Message& message);
    void OnPassReset(Message&) { RefreshState(); }
    void OnClickSubmitQuest(Message& message);
};

}  // namespace game
