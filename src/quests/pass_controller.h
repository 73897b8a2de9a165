#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "app/badge_type.h"
#include "player/reward.h"
#include "player/user_context.h"

namespace game {

class Message;
struct PassModel;

// The season pass: a ladder of rewards that ends with its season. Quests of its own bring points, a hundred
// for each level; levels can be bought, too.
class PassController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Takes up the present season, and each later one on the day on which it begins.
    void Init();
    PassModel& GetPass();
    // Whether a season runs, and the player takes part in it.
    bool IsValid();

    void AddPassPoint(int32_t value);
    // Opens the second row of rewards.
    void BuyPassVip();

    // --- rewards. The server is asked first; what he has won is then shown to him
    bool CanReceivePassRewards();
    void ReceivePassRewards();
    void ReceivePassReward(int32_t level, bool isVip);
    // The first level with a gift that he hasn't claimed, whether or not he has reached it.
    int32_t FindNextGiftLevel();

    // --- levels for gems
    int32_t GetLevelPrice(int32_t targetLevel);
    // Runs the action once they are his. A toast says why when nothing comes of it.
    void BuyLevels(int32_t targetLevel, std::function<void()> bought);

    // Tells the analytics of his first look at the season.
    void LogEnterEvent();

  private:
    using Rewards = std::vector<CommonItemModel>;
    struct Claim {
        int32_t level;
        bool isVip;
    };

    void CheckPassRefresh();
    void SavePass();
    void EmitBadge(BadgeType type) const;

    std::vector<Claim> FindGiftsLeft(int32_t lastLevel);
    std::vector<Claim> FindClaimable();
    void AskAndClaim(std::function<std::vector<Claim>(PassController&)> choose);
    Rewards Grant(const std::vector<Claim>& claims);
    Rewards ClaimPassRewards(const Rewards& rewards);

    void OnUserLevelUp(Message& message);
    void OnDayChanged(Message&) { CheckPassRefresh(); }
    void OnPassQuestUpdate(Message& message);
    void OnPassExpired(Message& message);
};

}  // namespace game
