#include "app/message.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "mail/invite_code_controller.h"
#include "mail/invite_code_model.h"
#include "mail/views/invite_boxes.h"
#include "native/native_wrappers.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/base_view.h"
#include "ui/buttons/common_button.h"

namespace game {
namespace {

constexpr const char *SHARE_RULES = "shareInfo/title/detailButton", *COPY = "shareInfo/code/parseButton",
                     *FOLLOWERS = "buttonContent/usedDetailButton";

const UserModel& Model() { return AppState::CurrentUserContext()->model(); }
bool IsOpen() { return InviteCodeModel::InviteCodeFunctionOpen(Model().UserLevel()); }

void ShowShareRules() {
    ShowInviteRules(AlertTagIdentifies::INVITE_CODE_SHARE_RULE, "inviteCode.shareRule.title",
                    GetText("inviteCode.shareRule.tipsDesc", InviteCodeModel::SHARE_FROM_LEVEL));
}

void CopyCode() {
    NativeClipboardWrapper::ExportStringToClipboard(Model().inviteCodeModel->inviteCode);
    ShowTips("inviteCode.share.copySuccess");
}

void AskForFollowers() {
    if (!IsOpen())
        return Dialogs::Current().ShowTips(
            GetText("invite.share.clickedFollowersNotAllow", InviteCodeModel::SHARE_FROM_LEVEL));
    player<InviteCodeController>().InviteCode_GetFollowers(1);
}

}  // namespace

// The player's own code, how many friends came with it, and what he gets as they grow.
class InviteCodeShareContentView : public BaseView {
  public:
    void OnActivate() override {
        BaseView::OnActivate();
        Listen<&InviteCodeShareContentView::OnGetFollowersSuccess>(
            MessageType::Model_InviteCode_GetFollowersSuccess);
        BindClick(SHARE_RULES, &ShowShareRules);
        BindClick(COPY, &CopyCode);
        BindClick(FOLLOWERS, &AskForFollowers);
        UpdateContent();
    }

  private:
    void UpdateContent() {
        const InviteCodeModel& invite = *Model().inviteCodeModel;
        const bool isOpen = IsOpen();
        ShowPart("shareInfo/code", isOpen);
        ShowPart("shareInfo/notAllow", !isOpen);
        SetText("shareInfo/title/numberUsed",
                isOpen ? GetText("inviteCode.share.codeUsed", invite.followerCount) : "");
        SetText("shareInfo/code/Text", invite.inviteCode);
        SetText("shareInfo/notAllow/Text",
                GetText("invite.share.notAllowByLevelLimited", InviteCodeModel::SHARE_FROM_LEVEL));
        if (auto* followers = GetNode().Find<CommonButton>(FOLLOWERS)) {
            followers->SetButtonStyle({.isAvailable = isOpen, .isGreenBackgound = true},
                                      CommonButton::ENABLE_COLOR, CommonButton::DISABLE_COLOR);
            followers->SetLabel(GetText("inviteCode.share.usedFriendButton"));
        }
        ShowInviteRewards(GetNode(), InviteSide::Friend);
        player<InviteCodeController>().ForgetShareMark();
    }

    void OnGetFollowersSuccess(Message& answer) {
        if (!BaseAlert::IsAlertOpen(AlertTagIdentifies::INVITE_CODE_FOLLOWERS)) OpenInviteFollowers(answer);
    }
};

static const engine::RegisterComponent s_inviteCodeShareContentView =
    engine::ComponentFields<InviteCodeShareContentView>("InviteCodeShareContentView");

}  // namespace game
