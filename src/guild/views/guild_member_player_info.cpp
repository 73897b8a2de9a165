#include "app/identifies.h"
#include "app/message.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "guild/guild_members.h"
#include "guild/guild_models.h"
#include "guild/views/guild_boxes.h"
#include "guild/views/guild_people.h"
#include "heroes/views/hero_on_stage.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "tournament/views/social_player_info.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/message_boxes.h"
#include "ui/base_view.h"
#include "ui/buttons/button_com.h"
#include "ui/stage/figure_stage.h"

namespace game {
namespace {

using Id = Identifies;
using Rank = GuildMemberVocation;

constexpr GuildBox PLAYER_BOX{AlertTagIdentifies::GUILD_MEMBER_BOX, "tournament.player.title",
                              "GuildMemberPlayerInfo", 1030};

struct GuildMemberPlayInfoAlertModel : SocialPlayerInfoAlertModel {
    std::shared_ptr<GuildSocialMemberModel> member;  // the same as its socialModel
};

template <Rank RANK>
void SetRank(const GuildSocialMemberModel& member) {
    player<GuildMembers>().Guild_RequestChangeMemberRank(member.shortId, RANK);
}

// What those who lead may do with a member, and the texts that ask whether they mean it: "….title", "….desc",
// "….cancel" and "….sure".
struct Action {
    const char* button;
    const char *caption, *question;
    void (*act)(const GuildSocialMemberModel& member);
    bool (*isOffered)(Rank viewer, Rank member);
    bool isFinal = false;  // there is no way back
};
constexpr Action ACTIONS[] = {
    {"knockOutButton", "guild.player.kickOut", "guild.alert.kickOut",
     [](const auto& member) { player<GuildMembers>().Guild_RequestKickMember(member.shortId); },
     [](Rank, Rank) { return true; }, true},
    {"transButton", "guild.player.trans", "guild.alert.transPersident",
     [](const auto& member) {
         player<GuildMembers>().Guild_RequestTransferLeader(member.shortId, member.userName);
     },
     [](Rank viewer, Rank) { return viewer == Rank::Leader; }, true},
    {"setViceLeaderButton", "guild.palyer.setViceLeader", "guild.alert.setViceLeader",
     &SetRank<Rank::ViceLeader>,
     [](Rank viewer, Rank member) {
         return viewer == Rank::Leader && (member == Rank::Elite || member == Rank::Normal);
     }},
    {"setEmitButton", "guild.player.setEmit", "guild.alert.setEmit", &SetRank<Rank::Elite>,
     [](Rank, Rank member) { return member == Rank::ViceLeader || member == Rank::Normal; }},
    {"setNormalButton", "guild.player.setNormal", "guild.alert.setNormal", &SetRank<Rank::Normal>,
     [](Rank, Rank member) { return member == Rank::ViceLeader || member == Rank::Elite; }}};

constexpr float ROOM_FOR_BUTTONS = 216;

void CloseQuestion() { BaseAlert::CloseAlert(AlertTagIdentifies::MESSAGE_BOX); }

}  // namespace

// What a member is and does in the guild, with his first hero beside it; and what those who lead may do with
// him.
class GuildMemberPlayerContentView : public BaseView {
  public:
    void UpdateContents(std::shared_ptr<GuildSocialMemberModel> member) {
        m_member = std::move(member);
        if (auto* badge = GetNode().Find<engine::Image>("rank")) {
            badge->SetSprite(IconLookups::GetGuildLeaderSprite(m_member->vocationType));
            badge->GetNode().SetActive(badge->GetSprite() != nullptr);
        }
        ShowFacts();
        UpdateButtonContent();
    }

    void OnActivate() override {
        BaseView::OnActivate();
        using Type = MessageType;
        Listen<&GuildMemberPlayerContentView::OnReceiveKickMemberSuccess>(
            Type::Model_Guild_KickMember_Success);
        Listen<&GuildMemberPlayerContentView::OnReceiveChangeMemberRankSuccess>(
            Type::Model_Guild_ChangeMemberRank_Success);
        Listen<&GuildMemberPlayerContentView::OnReceiveTransferLeaderSuccess>(
            Type::Model_Guild_TransferLeader_Success);
        for (const Action& action : ACTIONS)
            BindClick(std::string("buttonContent/") + action.button, [this, &action] { Ask(action); });
    }

  private:
    ButtonCom* GetButton(const Action& action) const {
        return GetNode().Find<ButtonCom>(std::string("buttonContent/") + action.button);
    }

    void ShowFacts() {
        SetText("facts/rank", GetText(fmt::format("guild.vocation.{}", int(m_member->vocationType))));
        SetText("facts/point", m_member->contributePoint.ToString());
        SetText("facts/status", TellLastOnlineTime(*m_member));
        for (const auto& hero : m_member->heroFormation)
            if (hero) return ShowHeroOnStage(GetNode().Find<FigureStage>("facts/stage"), *hero);
    }

    void UpdateButtonContent() {
        const UserModel& viewer = AppState::CurrentUserContext()->model();
        const bool canAct = IsLeading(viewer.guildVovation) && m_member->shortId != viewer.shortId;
        if (engine::Node* facts = GetNode().Find("facts"))
            facts->SetOffsetMin({0, canAct ? ROOM_FOR_BUTTONS : 0});
        for (const Action& action : ACTIONS) {
            ButtonCom* button = GetButton(action);
            if (!button) continue;
            button->GetNode().SetActive(canAct &&
                                        action.isOffered(viewer.guildVovation, m_member->vocationType));
            if (auto* text = button->GetNode().Find<engine::Text>("Text"))
                text->SetText(GetText(action.caption));
        }
    }

    void Ask(const Action& action) {
        if (!m_member) return;
        const std::string question = action.question;
        MessageBox_TwoButtonModel box;
        box.desc = GetText(question + ".desc", engine::EscapeMarkup(m_member->userName));
        box.leftText = GetText(question + ".cancel");
        box.rightText = GetText(question + ".sure");
        box.leftAction = &CloseQuestion;
        box.isLeftGreen = action.isFinal;
        box.rightAction = [member = m_member, act = action.act] { act(*member); };
        MessageBox_TwoButton::OpenAlert(GetText(question + ".title"), std::move(box));
    }

    void CloseAll(const char* tip) {
        CloseQuestion();
        PLAYER_BOX.Close();
        if (tip) ShowTips(tip);
    }
    void OnReceiveKickMemberSuccess(Message&) { CloseAll(nullptr); }
    void OnReceiveTransferLeaderSuccess(Message&) { CloseAll("guild.player.transferLeaderSuccess"); }
    void OnReceiveChangeMemberRankSuccess(Message& message) {
        const Rank rank = message.Get<Rank>(Id::GUILD_CHANGE_VOCATION);
        CloseAll(rank == Rank::ViceLeader ? "guild.player.setViceLeaderSuccess"
                 : rank == Rank::Elite    ? "guild.player.setEmitSuccess"
                 : rank == Rank::Normal   ? "guild.player.setNormal"
                                          : nullptr);
    }

    std::shared_ptr<GuildSocialMemberModel> m_member;
};

// A member of the player's guild: his profile, his heroes and his pets.
class GuildMemberPlayerInfo : public SocialPlayerInfo {
  public:
    void UpdateContents() override {
        SocialPlayerInfo::UpdateContents();
        const auto shown = GetModel<GuildMemberPlayInfoAlertModel>();
        auto* view =
            FindPart<GuildMemberPlayerContentView>("content/TabBarViewController/Contents/content_1/member");
        if (shown && view) view->UpdateContents(shown->member);
    }
};

void OpenGuildMemberInfo(std::shared_ptr<GuildSocialMemberModel> member) {
    auto shown = std::make_shared<GuildMemberPlayInfoAlertModel>();
    shown->socialModel = member;
    shown->member = std::move(member);
    PLAYER_BOX.Open(shown);
}

static const engine::RegisterComponent s_guildMemberPlayerContentView =
    engine::ComponentFields<GuildMemberPlayerContentView>("GuildMemberPlayerContentView");
static const engine::RegisterComponent s_guildMemberPlayerInfo =
    engine::ComponentFields<GuildMemberPlayerInfo>("GuildMemberPlayerInfo");

}  // namespace game
