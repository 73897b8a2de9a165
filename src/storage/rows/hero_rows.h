#pragma once
#include "storage/row.h"

// Heroes, their teams, gear, runes and pets.
namespace game {

// A hero. The gear bar is Base64 of its save; older files hold it as bytes in hero_gears.
struct DBHeroModel {
    std::string Id;
    int32_t hero_id = 0;
    int32_t hero_level = 0;
    int32_t hero_growthStars = 0;
    int32_t hero_classID = 0;
    std::string hero_clothesMap;     // slots and skins by turns, each followed by a comma
    std::string hero_initialSkills;  // SKILL_BAR and the two skills, a line each
    std::string hero_passiveSkills;  // ids, each followed by a comma
    bool hero_isNew = false;
    Blob hero_gears;
    double hero_power_records = 0;
    std::string newGearBarByteString;

    ROW(DBHeroModel, Id, hero_id, hero_level, hero_growthStars, hero_classID, hero_clothesMap,
        hero_initialSkills, hero_passiveSkills, hero_isNew, hero_gears, hero_power_records,
        newGearBarByteString)
};

// One place of the two stage teams: 1 to 6 and 7 to 12.
struct DBHeroFormation {
    int32_t slotOrder = 0;
    std::string heroId;

    ROW(DBHeroFormation, slotOrder, heroId)
};

// One place of the tournament team.
struct DBTournamentHeroFormation {
    int32_t slotOrder = 0;
    std::string heroId;

    ROW(DBTournamentHeroFormation, slotOrder, heroId)
};

// A piece of gear.
struct DBGearModel {
    std::string uuid;
    int32_t gear_id = 0;
    int32_t gear_level = 0;
    int32_t gear_star_level = 0;
    std::string gear_random_attribute_ids;  // Base64 of their save
    bool lock_status = false;

    ROW(DBGearModel, uuid, gear_id, gear_level, gear_star_level, gear_random_attribute_ids, lock_status)
};

// The latest piece of one kind of gear, as the server is to know it.
struct DBGearStatsModel {
    std::string uuid;
    int32_t gear_id = 0;
    std::string gear_random_attribute_ids;  // Base64 of their save

    ROW(DBGearStatsModel, uuid, gear_id, gear_random_attribute_ids)
};

// A rune.
struct DBRuneModel {
    std::string id;
    int32_t configId = 0;
    bool belongHero = false;
    std::string belongHeroId;
    int32_t belongHeroSlot = 0;
    int32_t growExp = 0;
    int32_t level = 0;
    bool lockStatus = false;

    ROW(DBRuneModel, id, configId, belongHero, belongHeroId, belongHeroSlot, growExp, level, lockStatus)
};

// A rune mining place.
struct DBMiningModel {
    int32_t packageId = 0;
    bool active = false;
    std::string lastMiningAsyncTime;
    bool hasFirstMiningTime = false;

    ROW(DBMiningModel, packageId, active, lastMiningAsyncTime, hasFirstMiningTime)
};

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
