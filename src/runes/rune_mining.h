#pragma once
#include <cstdint>
#include <memory>

#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace game {

class Message;
struct MiningModel;

// What one step of digging without a pause has led to.
enum class AutoMiningResult : int32_t { Empty = 0, Success = 1, NotEnoughCurrency = 2, PackageFull = 3 };

// The mines under the tower: energy digs a rune out of them, sometimes fragments for the rune shop, and now
// and then the way to a deeper mine. Places are named by their row of PBGlyphRandomConfig.
class RuneMining : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Place = std::shared_ptr<MiningModel>;

    // Its step of the login: makes the places that the player hasn't got yet.
    void Init();
    Place FindPlace(int32_t packageId) const;  // nothing when the tables don't know it

    // --- what the day allows
    bool HasFirstMiningTime(MiningModel& place) const;
    bool HasFreeMining(int32_t packageId) const;
    bool EnableMiningWatchAds() const;  // a video can open the richest mine
    CurrencyPriceModel GetMinePrice(MiningModel& place) const;

    // --- digging
    // Asks the server first.
    void MineRune(int32_t packageId, bool needPopUpResult);
    // One step of digging by itself, in the deepest mine that is open.
    AutoMiningResult AutoMiningRune();

    // --- opening the richest mine, for gems or for a video
    void ActiveGoldMiningPlace(bool watchAds, int32_t packageId);

  private:
    void OnDayChanged(Message&);
    void OnWatchAdsEnable(Message&);
    AutoMiningResult CheckMining(const Place& place) const;
    bool DigeRune(const Place& place, bool needPopUpResult);
    Place ActiveNextMiningPlace(const MiningModel& place);
    bool IsNextPlaceFound(int32_t packageId) const;
    int32_t MineRuneFragment(int32_t packageId);
    bool IsClosed(int32_t packageId) const;
    void AskForGems(int32_t packageId);
    void AskForVideo(int32_t packageId);
    void OpenForGems(int32_t packageId);
    void OpenForVideo(int32_t packageId);
};

}  // namespace game
