#include "account/views/login_server.h"

#include "account/member_login.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "proto/messages.pb.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"

namespace game {
namespace {

struct LoginServerItemViewModel {
    std::string serverID;
    std::string serverName;
    bool isNew = false;
    bool isHot = false;
    bool hasAccount = false;  // on this phone
    bool isSelected = false;
};

LoginServerItemViewModel MakeItem(const Torvane::Game::PBServerServerModel& server,
                                  const std::string& selected) {
    const std::string& id = server.serverid();
    return {.serverID = id,
            .serverName = MemberLogins::TranslateServerName(server.servername()),
            .isNew = server.status() == "new",
            .isHot = server.status() == "hot",
            .hasAccount = std::ranges::any_of(AppModels::MemberModels(),
                                              [&](const auto& member) { return member.serverID == id; }),
            .isSelected = id == selected};
}

}  // namespace

class LoginServerItemView : public CollectionViewCell {
  public:
    void UpdateContent(const LoginServerItemViewModel& server) {
        SetText("serverName",
                fmt::format("<color=#a9a9ff>{}</color> {}", engine::EscapeMarkup(server.serverID),
                            engine::EscapeMarkup(server.serverName)));
        SetText("flag/Text", GetText(server.isNew ? "badge.content.new" : "badge.content.hot"));
        for (const auto& [part, isShown] :
             {std::pair("select", server.isSelected), std::pair("flag", server.isNew || server.isHot),
              std::pair("hasAccount", server.hasAccount)})
            ShowPart(part, isShown);
        BindClick([this, id = server.serverID] {
            MessageCenter::SendMessage(TypableMessage(MessageType::View_GetServer_SelectedServer, this)
                                           .Add(Identifies::SERVER_ID, id));
        });
    }
};

AlertPageModel LoginServer::GenAlertPageModel(
    const std::string& currentServerID,
    std::shared_ptr<const marchlit::protobuf::ServerGetResponseData> serverConfigs) {
    auto model = std::make_shared<LoginServerAlertModel>();
    model->serverConfigs = std::move(serverConfigs);
    model->currentServerID = currentServerID;
    AlertPageModel alert{.title = GetText("login.server.select"), .range = {0, 0, 630, 800}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "LoginServer";
    alert.model = std::move(model);
    return alert;
}

LoginServer::LoginServer()
    : m_servers({.cell = "LoginServerItemView", .size = {0, 84}, .space = {0, 10}},
                CellGrid::FillWith<LoginServerItemView>([this](auto& cell, int item) {
                    if (const auto shown = GetModel<LoginServerAlertModel>())
                        cell.UpdateContent(MakeItem(shown->serverConfigs->servers(item), m_currentServerID));
                })) {}

void LoginServer::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&LoginServer::OnServerSelected>(MessageType::View_GetServer_SelectedServer);
    BindClick("serverInfo/SureButton", [this] { OnClickedSureButton(); });
}

void LoginServer::UpdateContents() {
    const auto shown = GetModel<LoginServerAlertModel>();
    engine::Node* content = GetNode().Find("content");
    if (!shown || !content) return;
    if (m_currentServerID.empty()) m_currentServerID = shown->currentServerID;
    Run(m_servers.Show(*content, shown->serverConfigs ? shown->serverConfigs->servers_size() : 0));
}

void LoginServer::OnServerSelected(Message& message) {
    m_currentServerID = message.Get<std::string>(Identifies::SERVER_ID);
    UpdateContents();
}

void LoginServer::OnClickedSureButton() {
    if (m_currentServerID.empty()) return;
    MessageCenter::SendMessage(TypableMessage(MessageType::View_GetServer_ClickedButton, this)
                                   .Add(Identifies::SERVER_ID, m_currentServerID));
    BaseAlert::CloseAlert(AlertTagIdentifies::LOGIN_SERVER);
}

static const engine::RegisterComponent s_loginServerItemView =
    engine::ComponentFields<LoginServerItemView, CollectionReusableView>("LoginServerItemView");
static const engine::RegisterComponent s_loginServer = engine::ComponentFields<LoginServer>("LoginServer");

}  // namespace game
