#include <vector>

#include "account/social_user_model.h"
#include "app/message.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "mail/invite_code_controller.h"
#include "mail/invite_code_model.h"
#include "mail/views/invite_boxes.h"
#include "player/user_model.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/cell_grid.h"
#include "ui/pager/server_pages.h"
#include "ui/widgets/player_row.h"

namespace game {
namespace {

constexpr int NUMBERS_IN_A_ROW = 6;
constexpr CellGrid::Look CELLS{.cell = "InviteCodeFollowersListCellView",
                               .size = {306, 98},
                               .space = {14, 20},
                               .margins = {.top = 20, .bottom = 20}};

struct InviteCodeFollowersAlertModel : BaseAlertComModel {
    int totalPage = 0;
    int followCount = 0;  // on all pages, when the list was opened
    std::vector<SocialUserModel> socialUserModels;
    int pageIndex = 1;

    void ReadPage(const Message& answer) {
        socialUserModels = answer.Get<std::vector<SocialUserModel>>("SocialModelList");
        pageIndex = answer.Get<int>("SocialPageIndex");
        totalPage = answer.Get<int>("SocialTotalPage");
    }
};

}  // namespace

// Somebody who came with the player's code.
class InviteCodeFollowersListCellView : public PlayerRow {
  public:
    void UpdateContent(const SocialUserModel& follower) {
        ShowPlayer(follower, false, nullptr);
        SetText("info/levelText", GetText("tournament.player.lv", follower.userLevel));
    }
};

// The friends who came with the player's code, two in a row, page by page.
class InviteCodeFollowers : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&InviteCodeFollowers::OnReceiveFollowersContent>(
            MessageType::Model_InviteCode_GetFollowersSuccess);
    }

    void UpdateContents() override {
        const auto shown = GetModel<InviteCodeFollowersAlertModel>();
        if (!shown) return;
        m_followers = shown->socialUserModels;
        Run(m_cells.Show(GetNode(), int(m_followers.size())));
        m_pages.Show(GetNode(), shown->pageIndex, shown->totalPage, NUMBERS_IN_A_ROW);
        ShowPart("nothing", m_followers.empty());
        SetText("count", GetText("inviteCode.apprentice.listDesc", shown->followCount));
    }

  private:
    void OnReceiveFollowersContent(Message& answer) {
        if (const auto shown = GetModel<InviteCodeFollowersAlertModel>()) shown->ReadPage(answer);
        UpdateContents();
    }

    std::vector<SocialUserModel> m_followers;
    CellGrid m_cells{CELLS,
                     CellGrid::FillWith<InviteCodeFollowersListCellView>(
                         [this](auto& cell, int place) { cell.UpdateContent(m_followers[size_t(place)]); })};
    ServerPages m_pages{[](int page) { player<InviteCodeController>().InviteCode_GetFollowers(page); }};
};

void OpenInviteFollowers(const Message& answer) {
    auto shown = std::make_shared<InviteCodeFollowersAlertModel>();
    shown->ReadPage(answer);
    shown->followCount = AppState::CurrentUserContext()->model().inviteCodeModel->followerCount;
    AlertPageModel alert{.title = GetText("inviteCode.apprentice.title"), .range = {0, 0, 690, 900}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "InviteCodeFollowers";
    alert.model = shown;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::INVITE_CODE_FOLLOWERS);
}

static const engine::RegisterComponent s_inviteCodeFollowersListCellView =
    engine::ComponentFields<InviteCodeFollowersListCellView, CollectionReusableView>(
        "InviteCodeFollowersListCellView");
static const engine::RegisterComponent s_inviteCodeFollowers =
    engine::ComponentFields<InviteCodeFollowers>("InviteCodeFollowers");

}  // namespace game
