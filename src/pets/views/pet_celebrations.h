#pragma once
#include <cstdint>
#include <string>

#include "app/custom_double.h"

namespace game {

struct PetGetNewPageModel;

// How a pet's try for a star has ended.
struct PetStarupPageModel {
    int32_t petId = 0;
    int32_t petStar = 0, level = 0;  // after it
    bool isGenPassiveSkill = false, isGenInitialSkill = false;
    bool isStarupSuccess = false;
    std::string originSuccessRate, targetSuccessRate;  // of the next try, when this one has failed
    int32_t maxLevel = 0, lostFragment = 0;
    CustomDouble backFragmentCount;
};

struct PetStarupPage {
    static void OpenAnimation(const PetStarupPageModel& model);
};
struct PetGetNewPage {
    static void OpenAnimation(const PetGetNewPageModel& model);
};

}  // namespace game
