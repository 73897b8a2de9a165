#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "mail/invite_code_controller.h"
#include "mail/invite_code_model.h"
#include "mail/views/invite_boxes.h"
#include "player/user_model.h"
#include "tournament/views/social_user_content_view.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/base_view.h"

namespace game {
namespace {

constexpr const char *RULES = "bindInfo/title/detailButton", *SEND = "bindInfo/bindField/usedButton";

void ShowRules() {
    ShowInviteRules(AlertTagIdentifies::INVITE_CODE_BIND_RULE, "inviteCode.bindRule.title",
                    GetText("inviteCode.bindRule.tipsDesc", InviteCodeModel::BIND_BELOW_LEVEL));
}

}  // namespace

// Where a newcomer enters the code of the friend who brought him. From then on it shows that friend.
class InviteCodeBindContentView : public BaseView {
  public:
    void OnActivate() override {
        BaseView::OnActivate();
        Listen<&InviteCodeBindContentView::UpdateContent>(MessageType::Model_InviteCode_BindSuccess);
        BindClick(RULES, &ShowRules);
        BindClick(SEND, [this] { OnClickedUseCodeButton(); });
        UpdateContent();
        player<InviteCodeController>().ForgetBindMark();
    }

  private:
    void UpdateContent() {
        const UserModel& user = AppState::CurrentUserContext()->model();
        const InviteCodeModel& invite = *user.inviteCodeModel;
        const bool isBound = invite.bindMember != nullptr;
        const bool canBind = !isBound && !invite.bindInviteCodeComplete &&
                             InviteCodeModel::BindCodeFunctionOpen(user.UserLevel());
        ShowPart("bindTarget", isBound);
        ShowPart("bindField", canBind);
        ShowPart("reward", canBind);
        ShowPart("letters", isBound);
        ShowPart("notAllow", !isBound && !canBind);
        SetText("title/Text",
                GetText(isBound ? "inviteCode.bind.completeDesc" : "inviteCode.bind.inputCodeDesc"));
        SetText("notAllow/Text",
                GetText("inviteCode.bind.notAllowedDesc", InviteCodeModel::BIND_BELOW_LEVEL));
        if (auto* friendView = GetNode().Find<SocialUserContentView>("bindInfo/bindTarget");
            friendView && isBound)
            friendView->UpdateContents(*invite.bindMember);
        BaseView::SetText(SEND, GetText("inviteCode.bind.useButton"));
        ShowInviteRewards(GetNode(), InviteSide::Newcomer);
    }

    // As he has written it: the server knows what counts as a code.
    void OnClickedUseCodeButton() {
        auto* field = GetNode().Find<engine::InputField>("bindInfo/bindField/InputField");
        if (field && !field->GetText().empty())
            player<InviteCodeController>().InviteCode_BindCode(field->GetText());
    }

    void ShowPart(const std::string& part, bool isShown) { BaseView::ShowPart("bindInfo/" + part, isShown); }
    void SetText(const std::string& part, const std::string& text) {
        BaseView::SetText("bindInfo/" + part, text);
    }
};

static const engine::RegisterComponent s_inviteCodeBindContentView =
    engine::ComponentFields<InviteCodeBindContentView>("InviteCodeBindContentView");

}  // namespace game
