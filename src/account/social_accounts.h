#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "storage/rows/player_rows.h"

namespace Torvane::Game {
class PBSNSUserModel;
class PBUserSocialProfileModel;
}  // namespace Torvane::Game

namespace game {

enum class SNSPlatform : int32_t {
    None = 0,
    SinaWeibo = 1,
    Facebook = 2,
    GameCenter = 3,
    GooglePlay = 4,
    Halvora = 5,
    Wechat = 6,
    Apple = 7
};

// An account of another maker's network that is bound to the player: by it he finds his save on a new phone.
struct SNSUserModel {
    SNSPlatform snsPlatform = SNSPlatform::None;
    std::string snsUserId;
    std::string snsServer;  // the network's name as the server knows it; may be empty

    SNSUserModel() = default;
    SNSUserModel(SNSPlatform platform, std::string userId, std::string server = "")
        : snsPlatform(platform), snsUserId(std::move(userId)), snsServer(std::move(server)) {}
    explicit SNSUserModel(const Torvane::Game::PBSNSUserModel& record);
    Torvane::Game::PBSNSUserModel ConvertToProtoBuffer() const;

    // The same account, whatever the server calls the network.
    bool IsSameAccount(const SNSUserModel& other) const {
        return snsPlatform == other.snsPlatform && snsUserId == other.snsUserId;
    }
    friend bool operator==(const SNSUserModel&, const SNSUserModel&) = default;
};

// What a network tells of the player himself.
struct UserSocialProfileModel : DBUserSocialProfileModel {
    UserSocialProfileModel() = default;
    explicit UserSocialProfileModel(const DBUserSocialProfileModel& row) : DBUserSocialProfileModel(row) {}
    explicit UserSocialProfileModel(const Torvane::Game::PBUserSocialProfileModel& record);

    // Takes over what the network's reply, a JSON object, tells. The name keeps its first letters.
    void UpdateProfile_Facebook(const std::string& reply);

    const DBUserSocialProfileModel& ToDBModel() const { return *this; }
    Torvane::Game::PBUserSocialProfileModel ConvertToProtoBuffer() const;
};

// Bound accounts and networks as the player's row keeps them: in JSON. Reading skips what is damaged, and an
// empty text leaves the list as it is.
using SNSUsers = std::vector<std::shared_ptr<SNSUserModel>>;
std::string WriteSNSUsers(const SNSUsers& users);
void ReadSNSUsers(const std::string& text, SNSUsers& users);
std::string WriteSNSPlatforms(const std::vector<SNSPlatform>& platforms);
void ReadSNSPlatforms(const std::string& text, std::vector<SNSPlatform>& platforms);

}  // namespace game
