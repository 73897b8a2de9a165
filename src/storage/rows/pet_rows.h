#pragma once
#include "storage/row.h"

// Pets and their teams.
namespace game {

// A pet.
struct DBPetModel {
    std::string uuid;
    int32_t configId = 0;
    int32_t growStar = 0;
    int32_t growLevel = 0;
    int32_t upgradeFailedTime = 0;
    std::string variationCollectionByteString;  // Base64 of their save
    bool isNew = false;
    bool banEvolveBadge = false;

    ROW(DBPetModel, uuid, configId, growStar, growLevel, upgradeFailedTime, variationCollectionByteString,
        isNew, banEvolveBadge)
};

// Fragments on the way to a pet.
struct DBPetFragmentModel {
    int32_t id = 0;
    double fragmentCount = 0;
    bool isNew = false;

    ROW(DBPetFragmentModel, id, fragmentCount, isNew)
};

// One place of a pet formation; the key is the kind of formation times 100 and the place.
struct DBPetFormationModel {
    int32_t orderId = 0;
    std::string petId;
    bool purchaseState = false;

    ROW(DBPetFormationModel, orderId, petId, purchaseState)
};

}  // namespace game
