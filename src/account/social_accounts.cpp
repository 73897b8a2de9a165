#include "account/social_accounts.h"

#include "account/player_name.h"
#include "app/enum_extension.h"
#include "app/json_lists.h"
#include "engine/base/json.h"
#include "proto/account_records.pb.h"

namespace game {

using engine::Json;
using Torvane::Game::PBSNSUserModel;
using Torvane::Game::PBUserSocialProfileModel;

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
    const Json profile = Json::Parse(reply);
    const auto take = [&](const char* member, std::string& text) {
        const Json& told = profile[member];
        if (!told.IsNothing()) text = told.IsText() ? told.Text() : told.Write();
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
    Json::List list;
    for (const auto& user : users)
        list.push_back(Json::Object{{"snsPlatform", int32_t(user->snsPlatform)},
                                    {"snsUserId", user->snsUserId},
                                    {"snsServer", user->snsServer}});
    return Json(std::move(list)).Write();
}

void ReadSNSUsers(const std::string& text, SNSUsers& users) {
    if (text.empty()) return;
    users.clear();
    for (const Json& user : Json::Parse(text).Elements())
        if (user["snsPlatform"].IsWhole())
            users.push_back(std::make_shared<SNSUserModel>(SNSPlatform(user["snsPlatform"].Whole()),
                                                           user["snsUserId"].Text(),
                                                           user["snsServer"].Text()));
}

std::string WriteSNSPlatforms(const std::vector<SNSPlatform>& platforms) {
    std::vector<int32_t> ids;
    for (const SNSPlatform platform : platforms) ids.push_back(int32_t(platform));
    return WriteJsonIds(ids);
}

void ReadSNSPlatforms(const std::string& text, std::vector<SNSPlatform>& platforms) {
    if (text.empty()) return;
    platforms.clear();
    for (const int32_t id : ReadJsonIds(text)) platforms.push_back(SNSPlatform(id));
}

}  // namespace game
