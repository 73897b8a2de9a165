#include "app/identifies.h"
#include "app/message.h"
#include "app/texts.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "guild/guild_controller.h"
#include "guild/guild_models.h"
#include "guild/views/guild_boxes.h"
#include "mail/mail_message_controller.h"
#include "mail/mail_model.h"
#include "mail/views/mail_com.h"
#include "player/dialogs.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

constexpr const char* TAG = "MAIL_INVITE";

struct InvitationModel : BaseAlertComModel {
    std::string id;
};

}  // namespace

// A guild asks the player to join it. Whatever he answers, the letter is then done with.
class MailInviteGuildCom : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&MailInviteGuildCom::OnJoined>(MessageType::Model_Guild_Join_Success);
        Listen<&MailInviteGuildCom::OnDetail>(MessageType::Model_Guild_GetDetail_Success);
        Listen<&MailInviteGuildCom::OnDeleteSuccess>(MessageType::Mail_Request_Delete_Success);
        Listen<&MailInviteGuildCom::OnLettersCame>(MessageType::Mail_Request_Get_Success);
    }

    void UpdateContents() override {
        const auto shown = GetModel<InvitationModel>();
        const auto mail = shown ? player<MailMessageController>().FindMail(shown->id) : nullptr;
        if (!mail) return;
        SetText("contents/message/Viewport/desc", engine::EscapeMarkup(mail->body));
        SetAction(FindPart<ButtonCom>("buttonContent/sureButton"),
                  [guild = mail->guildID] { player<GuildController>().Guild_RequestJoinGuild(guild); });
        SetAction(FindPart<ButtonCom>("detailButton"),
                  [guild = mail->guildID] { player<GuildController>().Guild_GetDetail(guild); });
        BindClick("buttonContent/refuseButton", [this] { Delete(); });
    }

  private:
    void OnJoined(Message&) {
        ShowTips("guild.applyEnter.success");
        Delete();
    }
    // He joins by the letter, not as anybody else would.
    void OnDetail(Message& answer) {
        OpenGuildDetailBox(answer.Get<GuildController::Guild>(Identifies::GUILD_DETAIL), true);
    }
    void OnDeleteSuccess(Message&) { BaseAlert::CloseAlert(std::string(TAG)); }
    void OnLettersCame(Message&) {
        if (const auto shown = GetModel<InvitationModel>()) CloseLetterIfGone(shown->id, TAG);
    }
    void Delete() {
        if (const auto shown = GetModel<InvitationModel>())
            player<MailMessageController>().RequestDeleteMail(shown->id);
    }
};

void OpenInvitation(const std::string& id) {
    auto shown = std::make_shared<InvitationModel>();
    shown->id = id;
    AlertPageModel alert{.title = GetText("alert.title.mail"), .range = {0, 0, 690, 800}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "MailInviteGuildCom";
    alert.model = shown;
    BaseAlert::ShowAlert(alert, std::string(TAG));
}

static const engine::RegisterComponent s_mailInviteGuildCom =
    engine::ComponentFields<MailInviteGuildCom>("MailInviteGuildCom");

}  // namespace game
