#pragma once
#include "storage/row.h"

// The tables of the app database: what this installation remembers.
namespace game {

// The one row about this installation: who plays, on which server, in which language.
struct DBAppModel {
    std::string Id = "1";
    std::string uuid;  // of the installation
    std::string currentUserId;
    int64_t serverTimeUTCWhenLoginFinished = 0;  // Unix seconds, of the very first login
    int64_t installTimestamp = 0;                // Unix seconds
    int32_t RateGameAlertShowCount = 0;
    int64_t RateGameAlertLastShowTime = 0;  // Unix seconds
    std::string RateGameAlertShowLastVersion;
    std::string RatedGameVersion;  // unused, as the next one and patchVersion
    int32_t RateGameOption = 0;
    bool isSetDefaultLanguage = false;
    std::string CurrentLanguageAbbreviation;
    int32_t patchVersion = 0;
    std::string dataAppVersion;  // of the app that ran last
    bool giveRewardForDeleteApp = false;
    std::string token;
    bool isAutoConnectedGooglePlay = false;
    bool isCloseConnectGooglePlay = false;
    std::string currentServerID;
    int32_t isDevServer = 0;
    bool gdprApproved = false;
    bool showSiriShortCutComplete = false;
    bool needRetore = false;              // the next login takes the server's copy
    int64_t attAlertPageDisplayTime = 0;  // ticks

    ROW(DBAppModel, Id, uuid, currentUserId, serverTimeUTCWhenLoginFinished, installTimestamp,
        RateGameAlertShowCount, RateGameAlertLastShowTime, RateGameAlertShowLastVersion, RatedGameVersion,
        RateGameOption, isSetDefaultLanguage, CurrentLanguageAbbreviation, patchVersion, dataAppVersion,
        giveRewardForDeleteApp, token, isAutoConnectedGooglePlay, isCloseConnectGooglePlay, currentServerID,
        isDevServer, gdprApproved, showSiriShortCutComplete, needRetore, attAlertPageDisplayTime)
};

// An account that has signed in on this device.
struct DBMemberModel {
    std::string userID;
    std::string serverID;
    std::string token;

    ROW(DBMemberModel, userID, serverID, token)
};

}  // namespace game
