#pragma once
#include "app/custom_double.h"
#include "player/user_context.h"

namespace game {

// What steps and time become: energy for heroes, stamina for battles.
class Energy : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // --- energy. A step's worth grows with the player's level and talents; each day keeps the price at which
    // it began.
    CustomDouble GetEnergyFromSteps(int32_t steps) const;
    static CustomDouble GetEnergyFromSteps(int32_t steps, CustomDouble rate) { return steps * rate; }
    CustomDouble GetBaseEnergyFromSteps(int32_t steps) const;  // without talents
    void UpdateTodayEnergyRate();

    // How much energy the player's store holds. It is only shown: nothing that he earns is lost.
    CustomDouble GetEnergyLimit() const;
    float GetEnergyLimitProgress() const;
    // Seconds until steps are worth converting again.
    double GetRefreshSecondsForStepConvert() const;
    // Whether a day before today holds steps that would bring at least 1 energy.
    bool HasActivityStepConvertEnergy();

    // --- stamina. A point comes back every 8 minutes until there are as many as the player can have.
    void HandleStaminaBusinessLogic(double totalDeltaSeconds);
    double GetNeedSecondsToFillStamina() const;
    // Once a day a video brings some.
    bool CanGetStaminaFromWatchAd() const;

  private:
    double GetMissingStamina() const;
};

}  // namespace game
