#pragma once
#include "storage/row.h"

// The player's wallet, timers, avatars and accounts.
namespace game {

// One currency of the wallet.
struct DBCurrencyQuantity {
    int32_t currencyId = 0;
    double earned = 0;
    double spent = 0;

    ROW(DBCurrencyQuantity, currencyId, earned, spent)
};

// How far something that comes back with time has come.
struct DBTimerRecordModel {
    int32_t type = 0;
    double needSeconds = 0;    // of the current period
    double activeSeconds = 0;  // of these, how many have passed
    double checkTime = 0;      // when that was worked out, in Unix seconds

    ROW(DBTimerRecordModel, type, needSeconds, activeSeconds, checkTime)
};

// An avatar that the player may choose; the key is its place in his list.
struct DBPlayerAvataModel {
    int32_t Key = 0;
    int32_t AvataId = 0;

    static DBPlayerAvataModel ConvertToDBModel(int32_t key, int32_t id) { return {key, id}; }

    ROW(DBPlayerAvataModel, Key, AvataId)
};

// A social account that is bound to the player.
struct DBUserSocialProfileModel {
    std::string id;
    int32_t platform = 0;
    std::string email;
    std::string gender;
    std::string userName;
    std::string picture;

    ROW(DBUserSocialProfileModel, id, platform, email, gender, userName, picture)
};

// Whatever is kept by a name, such as the day that he has begun.
struct DBKVPair {
    std::string key;
    std::string value;

    ROW(DBKVPair, key, value)
};

// Something that is counted only once for each player.
struct DBAnalyticsModel {
    uint32_t Id = 0;
    int32_t flagType = 0;
    bool flagValue = false;

    ROW(DBAnalyticsModel, Id, flagType, flagValue)
};

}  // namespace game
