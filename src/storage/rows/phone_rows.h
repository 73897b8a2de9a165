#pragma once
#include "storage/row.h"

// What concerns only this phone: no backup carries it.
namespace game {

// The last reading of the player's steps. Times are Unix seconds; 0 for never.
struct DBStepReading {
    int32_t id = 0;
    int64_t readTime = 0;
    int64_t localTime = 0;  // the same moment on the phone's clock
    int64_t countFrom = 0;  // what was walked before is in the days already

    ROW(DBStepReading, id, readTime, localTime, countFrom)
};

// What a day of steps holds beyond its source's count.
struct DBExtraSteps {
    std::string date;
    int32_t steps = 0;

    ROW(DBExtraSteps, date, steps)
};

// A server call that moves goods, and has no answer yet.
struct DBPaidCall {
    std::string id;
    std::string name;
    std::string request;  // Base64

    ROW(DBPaidCall, id, name, request)
};

}  // namespace game
