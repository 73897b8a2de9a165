#pragma once
#include <string>

#include "net/response.h"

namespace game {

struct UserSocialProfileModel;

// Tells the server what other players may see of this one, after it has changed here. Each change is answered
// by a pair of messages; the player keeps it whatever the answer.
class ProfileUpdates {
  public:
    // With what a network tells of him, if there is such a profile.
    static void MemberUpdate_BasicInfo(const UserSocialProfileModel* profile);
    static void MemberUpdate_UserName(const std::string& userName);
    static void MemberUpdate_UserAvatar(const std::string& avatar);
    static void MemberUpdate_UserCountry(const std::string& country);
    static void MemberUpdate_UserLanguage(const std::string& language);
    // Only when one of them has changed since the last time.
    static void MemberUpdate_AdId();
    // The latest pieces of rare gear, with his level.
    static void MemberUpdate_PartialData(bool showLoading, const std::string& gearStatsData,
                                         ResponseCallback callback);
};

}  // namespace game
