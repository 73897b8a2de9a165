#pragma once
#include <cstdint>
#include <string>

#include "player/currency_price_model.h"
#include "player/user_context.h"

namespace game {

struct HeroModel;

// What the celebration of a new star needs to know.
struct StarupPageModel {
    std::string handleHerol;  // the hero's id
    CustomDouble originPower;
    bool isGenPassiveSkill = false;
    bool isGenInitialSkill = false;  // a place for an active skill has opened

    friend bool operator==(const StarupPageModel&, const StarupPageModel&) = default;
};

// Stars are won one by one, with the server's consent. One of them leads to a new class.
class HeroStars : public UserGroup {
  public:
    using UserGroup::UserGroup;

    enum class HeroTransferActionType : int32_t {
        Free = 0,       // with the star that brings a new class
        CostGem = 1,    // later, from one of the higher classes to the other
        FirstTime = 2,  // like Free, but refused for any other star
    };
    static constexpr int32_t GEMS_OF_TRANSFER = 1500;

    // --- the next star
    // The player's level that it takes.
    int32_t GetStarLevelUpgradeNeed(int32_t stars) const;
    bool IsReachMaxStarLevelInCurrentVersion(int32_t stars) const;
    bool IsHeroCanUpdateStarLevel(int32_t stars) const;
    static int32_t GetHeroStarlevelLimit();
    int32_t GetHeroStarDeltaLevelByPrivilege() const;
    bool IsStarLevelUpgradeByPrivilege() const { return GetHeroStarDeltaLevelByPrivilege() > 0; }
    CurrencyPriceModel GetHeroStarLevelUpdateCurreny(const HeroModel& hero) const;
    bool IsAfforedStarLevelUpdate(const HeroModel& hero) const;
    // Nothing is missing for the next star.
    bool CanStarUp(const HeroModel& hero) const;
    // The last stars also take fruits; from 8 on there is nothing to show.
    static bool CanShowAdvancedEvolveMaterial(int32_t stars) { return stars > 6; }
    static bool IsReachLimitMaxStarLevel(int32_t stars) { return stars > 7; }

    // Asks the server; with its yes the hero gets the star and the player pays. A message tells of it.
    void UpdateHeroStars(const std::string& heroId);
    void TransferHeroClass(const std::string& heroId, int32_t targetId, HeroTransferActionType actionType);
    // The change itself: the player gets the first clothes of the class, and the hero wears them. The caller
    // saves both.
    static void TransferHeroClass(UserModel& user, HeroModel& hero, int32_t classId);
    static bool IsHeroTransferComplete(int32_t classId) { return classId % 10 != 1; }

  private:
    void RequestStar(const HeroModel& hero, int32_t classId);
    void HandleHeroEvolve(const std::string& heroId, int32_t toStars, int32_t classId);
    bool PayForOtherClass(HeroModel& hero, int32_t targetId);
    void ChangeClass(HeroModel& hero, int32_t classId);
};

}  // namespace game
