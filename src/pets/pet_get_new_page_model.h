#pragma once
#include <cstdint>

namespace game {

// What the page that welcomes a new pet shows.
struct PetGetNewPageModel {
    int32_t petId = 0;  // row of PBPetConfig
    bool isNew = true;
    int32_t quality = 0;
    int32_t petStar = 0;
};

}  // namespace game
