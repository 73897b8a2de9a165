#pragma once
#include <memory>
#include <string>

#include "ui/alerts/base_alert_component.h"
#include "ui/collection/cell_grid.h"

namespace marchlit::protobuf {
class ServerGetResponseData;
}

namespace game {

class Message;

struct LoginServerAlertModel : BaseAlertComModel {
    std::shared_ptr<const marchlit::protobuf::ServerGetResponseData> serverConfigs;
    std::string currentServerID;
};

// All servers of the game, to choose one. The message View_GetServer_ClickedButton tells which; what follows
// is up to whoever has opened it, under the tag LOGIN_SERVER.
class LoginServer : public BaseAlertComponent {
  public:
    static AlertPageModel GenAlertPageModel(
        const std::string& currentServerID,
        std::shared_ptr<const marchlit::protobuf::ServerGetResponseData> serverConfigs);

    LoginServer();

    void OnActivate() override;
    void UpdateContents() override;

  private:
    void OnServerSelected(Message& message);
    void OnClickedSureButton();

    std::string m_currentServerID;
    CellGrid m_servers;
};

}  // namespace game
