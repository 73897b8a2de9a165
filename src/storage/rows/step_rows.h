#pragma once
#include "storage/row.h"

// Steps, and what they are turned into.
namespace game {

// Always empty, but the table is in all players' files.
struct DBConvertFieldModel {
    int32_t id = 0;
    int32_t convertId = 0;

    ROW(DBConvertFieldModel, id, convertId)
};

// One day of steps; the key is the day, as 2026-12-22.
struct DBStepActivity {
    std::string date;
    int32_t totalSteps = 0;
    int32_t usedSteps = 0;              // converted or spent
    int32_t collectedRewardLevels = 0;  // one bit for each conversion field
    double energyRate = 0;
    int32_t syncOption = 0;
    double calorie = 0;
    double BMI = 0;
    double healthValue = 0;

    ROW(DBStepActivity, date, totalSteps, usedSteps, collectedRewardLevels, energyRate, syncOption, calorie,
        BMI, healthValue)
};

// A source of steps.
struct DBSyncModel {
    int32_t option = 0;
    int32_t state = 0;
    bool isCurrent = false;
    int64_t readTime = 0;  // the last moment of which it has told, in Unix seconds

    ROW(DBSyncModel, option, state, isCurrent, readTime)
};

// Body data. There is only one row.
struct DBPersonalHealthyDataModel {
    FixedKey<10086> DATA_ID;
    int64_t Date = 0;  // ticks, with the kind of date in the two highest bits
    int32_t Gender = 0;
    double Cm = 0;
    double Ft = 0;
    double Kg = 0;
    double LBS = 0;

    ROW(DBPersonalHealthyDataModel, DATA_ID, Date, Gender, Cm, Ft, Kg, LBS)
};

// The watch chests of a day.
struct DBAppleWatchBoxModel {
    std::string date;
    int32_t claimedCount = 0;

    ROW(DBAppleWatchBoxModel, date, claimedCount)
};

}  // namespace game
