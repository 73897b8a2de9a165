#include "mail/invite_code_controller.h"

#include <vector>

#include "account/social_user_model.h"
#include "app/badge_rule.h"
#include "app/message_center.h"
#include "mail/invite_code_model.h"
#include "net/api_manager.h"
#include "player/announced_calls.h"
#include "player/stored_rows.h"
#include "proto/messages.pb.h"
#include "proto/server_records.pb.h"

namespace game {
namespace {

using namespace marchlit::protobuf;
using Torvane::Game::PBServerMemberModel;

constexpr AnnouncedCall ENTER{APIManager::Request_RecommendEnter, MessageType::Model_InviteCode_EnterSuccess,
                              MessageType::Model_InviteCode_EnterFailed};
constexpr AnnouncedCall BIND{APIManager::Request_RecommendBindCode, MessageType::Model_InviteCode_BindSuccess,
                             MessageType::Model_InviteCode_BindFailed};
constexpr AnnouncedCall CLAIM{.call = APIManager::Request_RecommendClaimReward,
                              .success = MessageType::Model_InviteCode_ClaimRewardSuccess,
                              .failure = MessageType::Model_InviteCode_ClaimRewardFailed,
                              .inBackground = true};
constexpr AnnouncedCall GET_FOLLOWERS{APIManager::Request_RecommendGetFollowers,
                                      MessageType::Model_InviteCode_GetFollowersSuccess,
                                      MessageType::Model_InviteCode_GetFollowersFailed};

bool HasBindMark() { return AppState::CurrentUserContext()->model().inviteCodeModel->showNewBindCodeFlag; }
bool HasShareMark() { return AppState::CurrentUserContext()->model().inviteCodeModel->showNewInviteCodeFlag; }
bool HasMark() { return HasBindMark() || HasShareMark(); }

const BadgeRule s_button(BadgeType::Home_Button_InviteCode, &HasMark);
const BadgeRule s_other(BadgeType::Home_Button_Other, &HasMark);
const BadgeRule s_share(BadgeType::InviteCode_Share, &HasShareMark);
const BadgeRule s_bind(BadgeType::InviteCode_Bind, &HasBindMark);

void UpdateBadges(BadgeType tab) {
    for (const BadgeType type : {tab, BadgeType::Home_Button_InviteCode, BadgeType::Home_Button_Other})
        BadgeRule::Refresh(type);
}

SocialUserModel MakeFriend(const PBServerMemberModel& member) {
    return {member, SocialUserModel::DataType::EmptyData};
}

}  // namespace

void InviteCodeController::Init() {
    MessageCenter::AddListener(MessageType::Model_User_LevelUp,
                               MessageEvent::To<&InviteCodeController::OnUserLevelUp>(this));
}

void InviteCodeController::Save() const { SaveRow(model(), *model().inviteCodeModel); }

// ------------------------------------------------------------------------------------------------- the calls

void InviteCodeController::InviteCode_EnterDetail() {
    RecommendEnterRequest request;
    request.set_userlevel(model().UserLevel());
    player<AnnouncedCalls>().Send(ENTER, request, [this](const APIResponseData& answer, Message&) {
        if (!answer.has_recommendenter()) return false;
        const auto& told = answer.recommendenter();
        InviteCodeModel& invite = *model().inviteCodeModel;
        invite.SetInviteCode(told.recommendcode(), model().UserLevel());
        invite.followerCount = told.followercount();
        invite.bindInviteCodeComplete = told.has_bindmember();
        if (told.has_bindmember())
            invite.bindMember = std::make_shared<SocialUserModel>(MakeFriend(told.bindmember()));
        Save();
        return true;
    });
}

// Whether the code may be entered is for the server to say.
void InviteCodeController::InviteCode_BindCode(const std::string& bindCode) {
    RecommendBindCodeRequest request;
    request.set_recommendcode(bindCode);
    player<AnnouncedCalls>().Send(BIND, request, [this](const APIResponseData& answer, Message&) {
        if (!answer.has_recommendbindcode()) return false;
        InviteCodeModel& invite = *model().inviteCodeModel;
        invite.bindInviteCodeComplete = true;
        invite.bindMember =
            std::make_shared<SocialUserModel>(MakeFriend(answer.recommendbindcode().bindmember()));
        ForgetBindMark();
        Save();
        return true;
    });
}

// The reward itself comes by letter.
void InviteCodeController::InviteCode_ClaimReward(int32_t claimRewardID) {
    RecommendClaimRewardRequest request;
    request.set_rewardid(claimRewardID);
    player<AnnouncedCalls>().Send(CLAIM, request, [this, claimRewardID](const APIResponseData&, Message&) {
        model().inviteCodeModel->ClaimRewardSuccess(claimRewardID);
        Save();
        return true;
    });
}

void InviteCodeController::InviteCode_GetFollowers(int32_t pageIndex) {
    RecommendGetFollowersRequest request;
    request.set_page(pageIndex);
    player<AnnouncedCalls>().Send(GET_FOLLOWERS, request,
                                  [pageIndex](const APIResponseData& answer, Message& success) {
                                      if (!answer.has_recommendgetfollowers()) return false;
                                      const auto& told = answer.recommendgetfollowers();
                                      std::vector<SocialUserModel> followers;
                                      for (const auto& member : told.followers())
                                          followers.push_back(MakeFriend(member));
                                      success.Add("SocialModelList", std::move(followers))
                                          .Add("SocialPageIndex", pageIndex)
                                          .Add("SocialTotalPage", told.totalpage());
                                      return true;
                                  });
}

// ------------------------------------------------------------------------------------------------- his level

void InviteCodeController::OnUserLevelUp(Message&) {
    const int32_t level = model().UserLevel();
    if (!InviteCodeModel::BindCodeFunctionOpen(level)) ForgetBindMark();
    if (InviteCodeModel::InviteCodeFunctionOpen(level) && ShowShareMark()) Save();
    if (const int32_t reward = model().inviteCodeModel->GetClaimRewardEnableID(level); reward > 0)
        InviteCode_ClaimReward(reward);
}

void InviteCodeController::ForgetBindMark() {
    if (!std::exchange(model().inviteCodeModel->showNewBindCodeFlag, false)) return;
    UpdateBadges(BadgeType::InviteCode_Bind);
    Save();
}

void InviteCodeController::ForgetShareMark() {
    if (!std::exchange(model().inviteCodeModel->showNewInviteCodeFlag, false)) return;
    UpdateBadges(BadgeType::InviteCode_Share);
    Save();
}

// Until he has seen his own code.
bool InviteCodeController::ShowShareMark() {
    InviteCodeModel& invite = *model().inviteCodeModel;
    if (invite.generateInviteCodeComplete || std::exchange(invite.showNewInviteCodeFlag, true)) return false;
    UpdateBadges(BadgeType::InviteCode_Share);
    return true;
}

}  // namespace game
