#pragma once
#include <string>

#include "app/custom_double.h"

namespace game {

// An offer to turn the unused steps of one day into energy: how much they bring as they are, with a video, or
// for gems.
struct StepAlertModel {
    std::string dayString;
    int32_t usedSteps = 0;  // of that day, when the offer was made
    CustomDouble steps;
    CustomDouble castGem;     // the price of the third way
    CustomDouble castHealth;  // their health value
    CustomDouble energy;
    CustomDouble energyWithAd;
    CustomDouble energyWithPay;
    bool canShowAd = true;
};

}  // namespace game
