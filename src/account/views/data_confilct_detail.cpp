#include <optional>
#include <vector>

#include "account/cloud_backup.h"
#include "account/page_paths.h"
#include "account/social_accounts.h"
#include "account/views/server_alerts.h"
#include "account/views/server_pager.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/identifies.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "player/user_model.h"
#include "proto/messages.pb.h"
#include "startup/app_life.h"
#include "ui/alerts/alert_opener.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/pager/page_container_view.h"

namespace game {
namespace {

using Torvane::Game::PBServerAccountConflictModel;

// How the frame is shared between the present server's saves and those of the others.
struct Layout {
    int perPage;
    float currentHeight, otherHeight;
};
constexpr Layout WITH_CLOUD{2, 508, 490}, WITHOUT_CLOUD{3, 258, 660};

void CloseDetail() { BaseAlert::CloseAlert(AlertTagIdentifies::DATA_CONFLICT_DETAIL); }

// Fetches the save, and makes it the player's own.
void Restore(const PBServerAccountConflictModel& record, SNSPlatform platform, void (*follow)()) {
    CloudBackup::MemberRestore(record.token(), [record, platform, follow](std::unique_ptr<UserModel> model) {
        CloseServerDataConfirmation();
        if (CloudBackup::ChooseServerDataComplete(record, platform, std::move(model))) follow();
    });
}

}  // namespace

struct DataConfilctDetailAlertModel : BaseAlertComModel {
    std::vector<PBServerAccountConflictModel> conflictModels;
    SNSPlatform platform = SNSPlatform::None;
    std::string localAccountId;
};

// The account to which the player wanted to bind his game has games of its own: he chooses which one he goes
// on with.
class DataConfilctDetail : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen(MessageType::Model_LoginFlow_DataConflict_UseLocalDataFinished,
               [](Message&) { CloseDetail(); });
    }

    void UpdateContents() override {
        const auto shown = GetModel<DataConfilctDetailAlertModel>();
        auto* pager = FindPart<PageContainerView>("detail/PageContainer");
        engine::Node* content = pager && pager->Content() ? pager->Content()->Find("content") : nullptr;
        if (!shown || !content) return;

        std::vector<PBServerAccountConflictModel> others = shown->conflictModels;
        const auto cloud = std::ranges::find_if(others, &IsOnThisServer);
        const bool hasCloud = cloud != others.end();
        ShowThisServer(*content, *shown, hasCloud ? &*cloud : nullptr);
        if (hasCloud) others.erase(cloud);

        const Layout& layout = hasCloud ? WITH_CLOUD : WITHOUT_CLOUD;
        SetHeight(content->Find("currentData"), layout.currentHeight);
        SetHeight(content->Find("otherData"), layout.otherHeight);
        ShowPart(*content, "otherData", !others.empty());
        std::vector<ServerDataItemCellViewModel> cards;
        for (const auto& other : others) cards.push_back(MakeOtherCard(other, shown->platform));
        if (engine::Node* container = content->Find("otherData/itemContent"))
            ShowServerPages(*pager, *container, layout.perPage, std::move(cards));
    }

  private:
    static void SetHeight(engine::Node* area, float height) {
        if (area) area->SetSize(engine::Axis::Vertical, height);
    }

    static void ShowPart(engine::Node& content, const char* part, bool isShown) {
        if (engine::Node* node = content.Find(part)) node->SetActive(isShown);
    }
    static bool IsOnThisServer(const PBServerAccountConflictModel& record) {
        return record.member().serverid() == AppModels::appModel()->row.currentServerID;
    }

    // Two games on one server can't both go on: whoever takes one gives the other up.
    static void ShowThisServer(engine::Node& content, const DataConfilctDetailAlertModel& shown,
                               const PBServerAccountConflictModel* cloud) {
        for (const char* part : {"currentData/convert", "currentData/clould"})
            ShowPart(content, part, cloud != nullptr);
        std::optional<ServerDataItemCellViewModel> cloudCard;
        if (cloud) cloudCard = MakeCloudCard(*cloud, shown.platform);
        ServerDataItemCellViewModel localCard = MakeLocalCard(shown, cloudCard);
        localCard.isBest = !cloudCard || !cloudCard->HasComeFurtherThan(localCard);
        if (cloudCard) cloudCard->isBest = !localCard.isBest;
        ServerDataItemCellView::ShowIn(content.Find("currentData/local"), "LocalServer", localCard);
        if (cloudCard)
            ServerDataItemCellView::ShowIn(content.Find("currentData/clould"), "CloudServer", *cloudCard);
    }

    static ServerDataItemCellViewModel MakeOwnCard() {
        auto own = ServerDataItemCellViewModel::MakeOwn();
        own.localData = true;
        return own;
    }

    static ServerDataItemCellViewModel MakeChoosable(ServerDataItemCellViewModel card,
                                                     std::optional<ServerDataItemCellViewModel> lost,
                                                     std::function<void()> sureEvent) {
        card.showChooseButton = true;
        card.chooseAction = [card, lost, sureEvent] { ConfirmServerData(card, lost, sureEvent); };
        return card;
    }

    // Keeping what is on this phone takes the account away from the other game, if that is on this server.
    static ServerDataItemCellViewModel MakeLocalCard(
        const DataConfilctDetailAlertModel& shown, const std::optional<ServerDataItemCellViewModel>& cloud) {
        return MakeChoosable(
            MakeOwnCard(), cloud,
            [hasCloud = cloud.has_value(), platform = shown.platform, account = shown.localAccountId] {
                CloseServerDataConfirmation();
                if (hasCloud)
                    CloudBackup::ChooseLocalDataComplete(platform, account);
                else
                    CloseDetail();
            });
    }

    static ServerDataItemCellViewModel MakeCloudCard(const PBServerAccountConflictModel& record,
                                                     SNSPlatform platform) {
        auto card = ServerDataItemCellViewModel::Make(record.member());
        card.cloudData = true;
        return MakeChoosable(std::move(card), MakeOwnCard(),
                             [record, platform] { Restore(record, platform, &AppLife::RelaunchApp); });
    }

    // Nobody leaves for another server before his present game is safe.
    static ServerDataItemCellViewModel MakeOtherCard(const PBServerAccountConflictModel& record,
                                                     SNSPlatform platform) {
        std::optional<ServerDataItemCellViewModel> lost;
        if (IsOnThisServer(record)) lost = MakeOwnCard();
        return MakeChoosable(ServerDataItemCellViewModel::Make(record.member()), lost, [record, platform] {
            CloudBackup::MemberUpdate(
                true, [record, platform] { Restore(record, platform, &SelectOtherServerComplete); });
        });
    }
};

static const engine::RegisterComponent s_dataConfilctDetail =
    engine::ComponentFields<DataConfilctDetail>("DataConfilctDetail");

static const AlertOpener s_opener(PagePaths::DataConflictDetail, [](const ItemMap& parameters) {
    if (BaseAlert::IsAlertOpen(AlertTagIdentifies::DATA_CONFLICT_DETAIL)) return;
    auto model = std::make_shared<DataConfilctDetailAlertModel>();
    const auto reply =
        parameters.Get<marchlit::protobuf::AccountConnectResponseData>(Identifies::DATA_CONFLICT_MEMBERS);
    model->conflictModels.assign(reply.members().begin(), reply.members().end());
    model->platform = parameters.Get<SNSPlatform>(Identifies::DATA_CONFLICT_PLATFORM);
    model->localAccountId = parameters.Get<std::string>(Identifies::DATA_CONFLICT_LOCAL_ACCOUNT);
    AlertPageModel alert{.title = GetText("dataConflict.alert.titleSelectServer"),
                         .range = {0, 0, 690, 1160}};
    alert.bundleName = "ab_startup.ab";
    alert.templateName = "DataConfilctDetail";
    alert.hideCloseButton = true;
    alert.model = model;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::DATA_CONFLICT_DETAIL, true);
});

}  // namespace game
