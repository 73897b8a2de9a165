#include <vector>

#include "account/cloud_backup.h"
#include "account/member_login.h"
#include "account/views/server_alerts.h"
#include "account/views/server_pager.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "proto/messages.pb.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/alerts/message_boxes.h"
#include "ui/pager/page_container_view.h"

namespace game {
namespace {

using Torvane::Game::PBServerServerModel;

constexpr int PER_PAGE = 3;

void ChangeOtherServer(const PBServerServerModel& server) {
    if (MemberLogins::MoveToServer(server)) SelectOtherServerComplete();
}

}  // namespace

struct ServerDetailAlertModel : BaseAlertComModel {
    std::vector<PBServerServerModel> serverDatas;
};

// The player's present game, and below it what he has on the other servers.
class ServerDetail : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        const auto shown = GetModel<ServerDetailAlertModel>();
        auto* pager = FindPart<PageContainerView>("detail/PageContainer");
        if (!shown || !pager || !pager->Content()) return;
        ServerDataItemCellView::ShowIn(pager->Content()->Find("content/currentData/local"), "LocalServer",
                                       ServerDataItemCellViewModel::MakeOwn());
        std::vector<ServerDataItemCellViewModel> cards;
        for (const PBServerServerModel& server : shown->serverDatas) cards.push_back(MakeCard(server));
        if (engine::Node* container = pager->Content()->Find("content/otherData/itemContent"))
            ShowServerPages(*pager, *container, PER_PAGE, std::move(cards));
    }

  private:
    static ServerDataItemCellViewModel MakeCard(const PBServerServerModel& server) {
        auto card = ServerDataItemCellViewModel::Make(server.member());
        card.serverId = server.serverid();
        card.serverName = MemberLogins::TranslateServerName(server.servername());
        card.emptyData = !server.has_member();
        card.showChooseButton = true;
        card.chooseAction = [card, server] {
            ConfirmServerData(card, {}, [server] {
                CloudBackup::MemberUpdate(true, [server] { ChangeOtherServer(server); });
            });
        };
        return card;
    }
};

void OpenServerDetail(const marchlit::protobuf::MemberCheckServersResponseData& reply) {
    auto model = std::make_shared<ServerDetailAlertModel>();
    for (const PBServerServerModel& server : reply.servers())
        if (server.serverid() != AppModels::appModel()->row.currentServerID)
            model->serverDatas.push_back(server);
    AlertPageModel alert{.title = GetText("dataConflict.alert.titleSelectServer"),
                         .range = {0, 0, 690, 1160}};
    alert.bundleName = "ab_startup.ab";
    alert.templateName = "ServerDetail";
    alert.model = model;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::SERVER_DETAIL);
}

void SelectOtherServerComplete() {
    MessageBox_OneButtonModel notice;
    notice.desc = GetText("setting.account.serverChange");
    notice.buttonText = GetText("setting.account.serverChangeOK");
    notice.clickedAction = &MemberLogins::QuitAppAfterSelectServer;
    notice.isHideCloseButton = notice.isFilterTutorial = notice.isOverlay = true;
    MessageBox_OneButton::OpenAlert(GetText("setting.account.serverChange.title"), notice);
}

static const engine::RegisterComponent s_serverDetail = engine::ComponentFields<ServerDetail>("ServerDetail");

}  // namespace game
