#include <algorithm>
#include <vector>

#include "app/identifies.h"
#include "app/message.h"
#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "guild/guild_members.h"
#include "guild/guild_models.h"
#include "guild/views/guild_boxes.h"
#include "guild/views/guild_people.h"
#include "player/user_model.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/row_list.h"
#include "ui/pager/server_pages.h"
#include "ui/widgets/player_row.h"

namespace game {
namespace {

using Id = Identifies;
using Member = std::shared_ptr<GuildSocialMemberModel>;

constexpr GuildBox MEMBER_BOX{AlertTagIdentifies::GUILD_MEMBER_LIST_BOX, "guild.memberList",
                              "GuildMemberList", 1140};
constexpr RowList::Look MEMBER_ROWS{.cell = "GuildMemberListCellView", .height = 104, .space = 8};

struct GuildMemberListAlertModel : BaseAlertComModel {
    std::vector<Member> pageMembers;
    int pageIndex = 1;
    int totalPage = 0;
};

std::shared_ptr<GuildMemberListAlertModel> ReadMembers(const Message& answer) {
    return ReadGuildPage(answer, &GuildMemberListAlertModel::pageMembers, Id::GUILD_MEMBER_LIST);
}

}  // namespace

// A member: besides himself, his rank, what he has done for the guild, and when he was last there.
class GuildMemberListCellView : public PlayerRow {
  public:
    void UpdateContent(const Member& member, bool isSelected) {
        ShowPlayer(*member, isSelected,
                   [member] { player<GuildMembers>().Guild_RequestGetMemberGuildData(member); });
        SetText("point", member->contributePoint.ToString());
        SetText("status", TellLastOnlineTime(*member));
        if (auto* badge = GetNode().Find<engine::Image>("info/leader")) {
            badge->SetSprite(IconLookups::GetGuildLeaderSprite(member->vocationType));
            badge->GetNode().SetActive(badge->GetSprite() != nullptr);
        }
    }
};

// The people of the player's guild, page by page. Whatever happens to one of them while it is open, it shows
// without asking again.
class GuildMemberList : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        using Type = MessageType;
        Listen<&GuildMemberList::OnPage>(Type::Model_Guild_GetMembers_Success);
        Listen<&GuildMemberList::OnMember>(Type::Model_Guild_GetMember_Success);
        Listen<&GuildMemberList::OnKicked>(Type::Model_Guild_KickMember_Success);
        Listen<&GuildMemberList::OnLeaderChanged>(Type::Model_Guild_TransferLeader_Success);
        Listen<&GuildMemberList::OnRankChanged>(Type::Model_Guild_ChangeMemberRank_Success);
    }

    void UpdateContents() override {
        const auto shown = GetModel<GuildMemberListAlertModel>();
        if (!shown) return;
        m_pages.Show(GetNode(), shown->pageIndex, shown->totalPage);
        Reload();
    }

  private:
    std::vector<Member>& GetMembers() const {
        return static_cast<GuildMemberListAlertModel&>(*model).pageMembers;
    }
    void Reload() { Run(m_rows.Show(GetNode(), int(GetMembers().size()))); }

    // Nothing when he is on another page.
    Member Find(const std::string& shortId) const {
        const auto found =
            std::ranges::find(GetMembers(), shortId, [](const Member& m) { return m->shortId; });
        return found == GetMembers().end() ? nullptr : *found;
    }

    void OnPage(Message& answer) { BaseAlertComponent::UpdateContents(ReadMembers(answer)); }
    void OnMember(Message& answer) {
        const auto profile = answer.Get<std::shared_ptr<SocialUserModel>>(Id::SOCIAL_MODEL);
        const Member member = profile ? Find(profile->shortId) : nullptr;
        if (!member) return;
        m_selected = member->shortId;
        Reload();
        OpenGuildMemberInfo(member);
    }
    void OnKicked(Message& message) {
        if (std::erase(GetMembers(), Find(message.Get<std::string>(Id::GUILD_MEMBER_SHORT_ID))) > 0) Reload();
    }
    void OnLeaderChanged(Message& message) {
        const Member leader = Find(message.Get<std::string>(Id::GUILD_MEMBER_SHORT_ID));
        if (!leader) return;
        const UserModel& user = AppState::CurrentUserContext()->model();
        if (const Member own = Find(user.shortId)) own->vocationType = user.guildVovation;
        leader->vocationType = GuildMemberVocation::Leader;
        Reload();
    }
    void OnRankChanged(Message& message) {
        const Member member = Find(message.Get<std::string>(Id::GUILD_MEMBER_SHORT_ID));
        if (!member) return;
        member->vocationType = message.Get<GuildMemberVocation>(Id::GUILD_CHANGE_VOCATION);
        Reload();
    }

    std::string m_selected;  // whom he has looked at last
    RowList m_rows{MEMBER_ROWS, RowList::FillWith<GuildMemberListCellView>([this](auto& cell, int row) {
                       const Member& member = GetMembers()[size_t(row)];
                       cell.UpdateContent(member, member->shortId == m_selected);
                   })};
    ServerPages m_pages{[](int page) { player<GuildMembers>().Guild_GetPageMembers(page); }};
};

void OpenGuildMemberList(const Message& answer) { MEMBER_BOX.Open(ReadMembers(answer)); }

static const engine::RegisterComponent s_guildMemberListCellView =
    engine::ComponentFields<GuildMemberListCellView, CollectionReusableView>("GuildMemberListCellView");
static const engine::RegisterComponent s_guildMemberList =
    engine::ComponentFields<GuildMemberList>("GuildMemberList");

}  // namespace game
