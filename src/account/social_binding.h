#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "app/date_time.h"

namespace Torvane::Game {
class PBServerMemberModel;
class PBServerUpdateInfoModel;
}  // namespace Torvane::Game
namespace marchlit::protobuf {
class MemberLoginResponseData;
}

namespace game {

struct SNSUserModel;
struct UserModel;
enum class SNSPlatform : int32_t;

// Binds accounts of other networks to the player, so that he finds his game again on another phone. The first
// binding of each network is thanked for with gems, once.
class SocialBinding {
  public:
    // Binds an account. When it belongs to another player already, he is asked which data he wants to keep.
    static void AccountConnect(SNSPlatform platform, const std::string& accountId, bool needMemberUpdate);
    // Takes the account over from that other player.
    static void AccountReplace(SNSPlatform platform, const std::string& accountId);
    static void AccountDisconnect(SNSPlatform platform, const std::string& accountId,
                                  const std::string& server, bool silent,
                                  std::function<void(bool)> onDone = {});

    // The buttons of the account settings.
    static void PerformSNSLogin(SNSPlatform platform);
    static void PerformSNSLogout(SNSPlatform platform);
    // Those that the phone's own game service keeps. When somebody else has signed in there since, the player
    // is bound to that account from now on.
    static void ShowAchievements();
    // Asks for the player's name and picture there.
    static void FacebookUserProfileAPI();

    // After each login: signs in with the phone's own game service, and takes over what the server knows.
    static void HandleUserSocialPlatformContent(const marchlit::protobuf::MemberLoginResponseData& login);

    static bool IsBindedToAnySNSPlatform();
    static bool HasBindedSNSPlatform(SNSPlatform platform);
    static const SNSUserModel* GetSNSUserModel(SNSPlatform platform);
    static void CheckThenRewardForAccountConnect(SNSPlatform platform);
    // The same for a player who isn't signed in. The caller saves him.
    static void RewardForAccountConnect(UserModel& model, SNSPlatform platform);

    // --- on any model
    static void AddSNSUser(UserModel& model, const SNSUserModel& user);
    static void RemoveSNSUser(UserModel& model, const SNSUserModel& user);
    static void RemoveBindedSNSPlatform(UserModel& model, SNSPlatform platform);
    // Replaces its bindings by those that the server knows.
    static void UpdateUserModelAccountsData(UserModel& model,
                                            const Torvane::Game::PBServerMemberModel& member);
    static void UpdateUserModelDeviceData(UserModel& model, const Torvane::Game::PBServerMemberModel& member);
    // When the server got a backup, by universal time; the empty time for never.
    static DateTime GetBackupTime(const Torvane::Game::PBServerUpdateInfoModel& info);
    static void UpdateBackupDevice(UserModel& model, const Torvane::Game::PBServerUpdateInfoModel& info);
};

}  // namespace game
