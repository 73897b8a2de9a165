#pragma once
#include "storage/row.h"

// Letters and invitations.
namespace game {

// A mail. The date is a text for display; dateBinary is the date itself.
struct DBMailModel {
    std::string UUID;
    std::string id;  // the same as UUID
    std::string title;
    std::string date;
    int64_t dateBinary = 0;
    bool collected = false;
    std::string body;
    std::string rewords;   // JSON
    std::string mailType;  // by name; a reward when empty
    std::string guildID;

    ROW(DBMailModel, UUID, id, title, date, dateBinary, collected, body, rewords, mailType, guildID)
};

// Invitations.
struct DBInviteCodeModel {
    std::string modelID = "InviteModelIndetifier";
    bool generateInviteCodeComplete = false;
    bool claimRewardLevelOneComplete = false;
    bool claimRewardLevelTwoComplete = false;
    bool claimRewardLevelThreeComplete = false;
    bool bindInviteCodeComplete = false;
    bool showNewBindCodeFlag = false;
    bool showNewInviteCodeFlag = false;
    bool migrateOldDataComplete = false;

    ROW(DBInviteCodeModel, modelID, generateInviteCodeComplete, claimRewardLevelOneComplete,
        claimRewardLevelTwoComplete, claimRewardLevelThreeComplete, bindInviteCodeComplete,
        showNewBindCodeFlag, showNewInviteCodeFlag, migrateOldDataComplete)
};

}  // namespace game
