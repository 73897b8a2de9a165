#include "account/profile_updates.h"

#include "account/social_accounts.h"
#include "app/app_state.h"
#include "app/message_center.h"
#include "engine/base/log.h"
#include "native/sdks.h"
#include "net/api_manager.h"
#include "net/outcome.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/messages.pb.h"

namespace game {
namespace {

using namespace marchlit::protobuf;

// The pairs of messages lie side by side: the failure follows the success.
ResponseCallback TellWith(MessageType success) {
    return [success](const Response& response) {
        if (response.isSuccess) return MessageCenter::SendMessage(TypableMessage(success));
        TellOutcome(MessageType(int32_t(success) + 1), response);
    };
}

UserModel& GetModel() { return AppState::CurrentUserContext()->model(); }

// Whether it is another one than the server knows; from now on it is this one.
bool TakeNew(std::string& known, const std::string& id) {
    if (known == id) return false;
    known = id;
    return true;
}

}  // namespace

void ProfileUpdates::MemberUpdate_BasicInfo(const UserSocialProfileModel* profile) {
    MemberUpdateBasicInfoRequest request;
    auto* info = request.mutable_basicinfo();
    info->set_username(GetModel().userName);
    if (profile) {
        info->set_email(profile->email);
        info->set_gender(profile->gender);
    }
    APIManager::Request_MemberUpdateBasicInfo(
        request, TellWith(MessageType::Model_LoginFlow_MemberUpdateBasicInfoSuccessed));
}

void ProfileUpdates::MemberUpdate_UserName(const std::string& userName) {
    MemberUpdateUserNameRequest request;
    request.set_username(userName);
    APIManager::Request_MemberUpdateUserName(request,
                                             TellWith(MessageType::Model_MemberUpdate_UserNameSuccessed));
}

void ProfileUpdates::MemberUpdate_UserAvatar(const std::string& avatar) {
    MemberUpdateUserAvatarRequest request;
    request.set_useravatar(avatar);
    APIManager::Request_MemberUpdateUserAvatar(request,
                                               TellWith(MessageType::Model_MemberUpdate_UserAvatarSuccessed));
}

void ProfileUpdates::MemberUpdate_UserCountry(const std::string& country) {
    MemberUpdateCountryRequest request;
    request.set_country(country);
    APIManager::Request_MemberUpdateCountry(request,
                                            TellWith(MessageType::Model_MemberUpdate_UserCountrySuccessed));
}

void ProfileUpdates::MemberUpdate_UserLanguage(const std::string& language) {
    MemberUpdateLanguageRequest request;
    request.set_language(language);
    APIManager::Request_MemberUpdateLanguage(request,
                                             TellWith(MessageType::Model_MemberUpdate_UserLanguageSuccessed));
}

void ProfileUpdates::MemberUpdate_AdId() {
    MemberUpdateAdIdRequest request;
    request.set_androidadid(Sdks::ads->GetAdvertisingId());
    const bool isPhoneNew = TakeNew(GetModel().AndroidAdId, request.androidadid());
    const std::string facebookId = Sdks::social->GetUserId();
    const bool isFacebookNew = !facebookId.empty() && TakeNew(GetModel().FbId, facebookId);
    if (!isPhoneNew && !isFacebookNew) return;
    if (!facebookId.empty()) request.set_fbid(facebookId);
    APIManager::Request_MemberUpdateAdId(request, [](const Response& response) {
        if (!response.isSuccess) engine::LogInfo("the advertising ids aren't updated");
    });
}

void ProfileUpdates::MemberUpdate_PartialData(bool showLoading, const std::string& gearStatsData,
                                              ResponseCallback callback) {
    MemberUpdatePartialDataRequest request;
    request.set_gearstatsdata(gearStatsData);
    request.set_userlevel(GetModel().UserLevel());
    APIManager::Request_MemberUpdatePartialData(showLoading, request, std::move(callback));
}

}  // namespace game
