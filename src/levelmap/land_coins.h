#pragma once
#include <cstdint>
#include <vector>

#include "app/date_time.h"
#include "player/user_context.h"

namespace game {

struct CurrencyGeneratorModel;
struct StageGroupModel;

// What won lands gather while the player is away, until he collects it.
class LandCoins : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Each land's timer goes by the id of its stage group.
    static const std::vector<int32_t>& GetAllStageGroupIDs();
    // The lands that gather something by now.
    std::vector<int32_t> GetProducingLands() const;
    // With its stores; nothing for a land that has none yet.
    StageGroupModel* FindLand(int32_t stageGroupId) const;
    // Lets a won land gather each of its currencies from now on. Its stores are full for the first time.
    void BeginToGather(int32_t stageGroupId);
    // Adds what so many seconds have brought.
    void HandleLevelMapCurrencyGenerator(int32_t stageGroupId, double seconds);

    // --- the stores
    static double GetGatheredPerSecond(const CurrencyGeneratorModel& generator);
    // What a land can hold of a currency. Nothing ever fills one that its table no longer knows.
    double GetStoreLimit(const CurrencyGeneratorModel& generator) const;
    bool CheckLevelMapCollectFull() const;
    // 0 when nothing is being gathered.
    double GetSecondsToNextFullStore() const;
    // At least 1 of something.
    bool HasSomethingToCollect(int32_t stageGroupId) const;

    // Asks the server, and then for a video if he wants to earn twice as much.
    void CollectGroup(int32_t stageGroupId, bool withVideo);
    // All lands at once; open from a certain stage on.
    void CollectAllGroups();

    // --- larger stores, in all lands at once
    int32_t GetExtensionCount(int32_t currency) const;
    // In gems; 0 when there is none any more.
    int32_t GetExtensionPrice(int32_t currency) const;
    // False when he can't pay, or when the stores are as large as they get.
    bool ExtendStorage(int32_t currency);

  private:
    void ShowVideo(int32_t stageGroupId);
    void Earn(const std::vector<int32_t>& lands, int32_t factor);
    // What was gathered and the time up to which it was: written apart, a time would count twice.
    void Save();

    DateTime m_lastSave;
};

}  // namespace game
