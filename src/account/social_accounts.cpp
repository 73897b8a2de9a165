#include "account/social_accounts.h"

#include <nlohmann/json.hpp>

#include "account/player_name.h"
#include "app/enum_extension.h"
#include "proto/account_records.pb.h"

namespace game {
namespace {

using nlohmann::json;

using Torvane::Game::PBSNSUserModel;
using Torvane::Game::PBUserSocialProfileModel;

std::string ToText(const json& value) { return value.dump(-1, ' ', false, json::error_handler_t::replace); }

// The elements of an array; none when the text is no array.
json::array_t ReadArray(const std::string& text) {
    const json array = json::parse(text, nullptr, false);
    return array.is_array() ? array.get<json::array_t>() : json::array_t();
}

std::string GetMember(const json& object, const char* member) {
    const auto found = object.find(member);
    return found != object.end() && found->is_string() ? found->get<std::string>() : "";
}

}  // namespace

SNSUserModel::SNSUserModel(const PBSNSUserModel& record)
    : SNSUserModel(SNSPlatform(record.sns_platform()), record.sns_user_id(), record.sns_server()) {}

PBSNSUserModel SNSUserModel::ConvertToProtoBuffer() const {
    PBSNSUserModel record;
    record.set_sns_platform(int32_t(snsPlatform));
    record.set_sns_user_id(snsUserId);
    record.set_sns_server(snsServer);
    return record;
}

UserSocialProfileModel::UserSocialProfileModel(const PBUserSocialProfileModel& record) {
    id = record.id();
    platform = int32_t(EnumExtension::ToEnum(record.platform(), SNSPlatform::None));
    email = record.email();
    gender = record.gender();
    userName = record.user_name();
    picture = record.picture();
}

void UserSocialProfileModel::UpdateProfile_Facebook(const std::string& reply) {
    platform = int32_t(SNSPlatform::Facebook);
    const json object = json::parse(reply, nullptr, false);
    if (!object.is_object()) return;
    const auto take = [&](const char* member, std::string& text) {
        const auto found = object.find(member);
        if (found != object.end()) text = found->is_string() ? found->get<std::string>() : ToText(*found);
    };
    take("name", userName);
    take("email", email);
    take("gender", gender);
    take("picture", picture);
    userName = FirstLetters(userName, PlayerName::LONGEST);
}

PBUserSocialProfileModel UserSocialProfileModel::ConvertToProtoBuffer() const {
    PBUserSocialProfileModel record;
    record.set_id(id);
    record.set_platform(std::string(EnumExtension::ToNameString(SNSPlatform(platform))));
    record.set_email(email);
    record.set_gender(gender);
    record.set_user_name(userName);
    record.set_picture(picture);
    return record;
}

std::string WriteSNSUsers(const SNSUsers& users) {
    json array = json::array();
    for (const auto& user : users)
        array.push_back({{"snsPlatform", int32_t(user->snsPlatform)},
                         {"snsUserId", user->snsUserId},
                         {"snsServer", user->snsServer}});
    return ToText(array);
}

void ReadSNSUsers(const std::string& text, SNSUsers& users) {
    if (text.empty()) return;
    users.clear();
    for (const json& user : ReadArray(text)) {
        const auto platform = user.find("snsPlatform");
        if (!user.is_object() || platform == user.end() || !platform->is_number_integer()) continue;
        users.push_back(std::make_shared<SNSUserModel>(SNSPlatform(platform->get<int32_t>()),
                                                       GetMember(user, "snsUserId"),
                                                       GetMember(user, "snsServer")));
    }
}

std::string WriteSNSPlatforms(const std::vector<SNSPlatform>& platforms) {
    json array = json::array();
    for (const SNSPlatform platform : platforms) array.push_back(int32_t(platform));
    return ToText(array);
}

void ReadSNSPlatforms(const std::string& text, std::vector<SNSPlatform>& platforms) {
    if (text.empty()) return;
    platforms.clear();
    for (const json& platform : ReadArray(text))
        if (platform.is_number_integer()) platforms.push_back(SNSPlatform(platform.get<int32_t>()));
}

}  // namespace game
