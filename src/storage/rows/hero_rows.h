#pragma once
#include "storage/row.h"

// Heroes and their teams.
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

}  // namespace game
