#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "guild/guild_controller.h"
#include "guild/guild_models.h"
#include "guild/views/guild_boxes.h"
#include "player/dialogs.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

constexpr GuildBox DETAIL_BOX{AlertTagIdentifies::GUILD_DETAIL_BOX, "guild.detail.title", "GuildDetailBox",
                              960};

struct GuildDetailAlertViewModel : BaseAlertComModel {
    std::shared_ptr<GuildModel> guild;
    bool disableJoinButtonStatus = false;
};

}  // namespace

// A guild as others see it: who leads it, how many it has, what it says of itself.
class GuildDetailBox : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&GuildDetailBox::OnApplied>(MessageType::Model_Guild_Apply_Waiting_Success);
        Listen<&GuildDetailBox::OnJoined>(MessageType::Model_Guild_Apply_Enter_Success);
    }

    void UpdateContents() override {
        const auto shown = GetModel<GuildDetailAlertViewModel>();
        if (!shown) return;
        const GuildModel& guild = *shown->guild;
        SetText("info/detail/back/guildName", engine::EscapeMarkup(guild.guildName));
        SetText("info/detail/back/guildLevel", GetText("LV.{0}", guild.guildLevel));
        SetText("info/detail/president/name", engine::EscapeMarkup(guild.leaderUserName));
        SetText("info/detail/member/name", fmt::format("{}/{}", guild.memberNumber, guild.maxMemberNumber));
        SetText("desc/Text", engine::EscapeMarkup(guild.guildDesc));
        SetText("levelLimited", GetText("guild.detail.maskLevel", guild.autoAcceptableLevel));
        auto* join = FindPart<ButtonCom>("JoinButton");
        if (!join) return;
        join->GetNode().SetActive(!shown->disableJoinButtonStatus);
        // It can still be pressed, and the server tells why not.
        if (auto* ground = join->GetNode().Get<engine::Image>())
            ground->SetSprite(SpriteCache::GetSprite(
                guild.memberNumber < guild.maxMemberNumber ? "btn_common_green" : "btn_common_disabled"));
        if (shown->disableJoinButtonStatus) FillRoomOfButton(join->GetNode().GetHeight());
        SetAction(join, [id = guild.guildID] { player<GuildController>().Guild_RequestApplyEnterGuild(id); });
    }

  private:
    void FillRoomOfButton(float height) {
        if (engine::Node* words = GetNode().Find("desc"))
            words->SetOffsetMin(words->GetOffsetMin() - engine::Vec2{0, height});
        if (engine::Node* level = GetNode().Find("levelLimited"))
            level->SetAnchoredPosition(level->GetAnchoredPosition() - engine::Vec2{0, height});
    }

    void OnApplied(Message&) { ShowTips("guild.detail.applySuccess"); }
    void OnJoined(Message&) {
        ShowTips("guild.applyEnter.success");
        DETAIL_BOX.Close();
    }
};

void OpenGuildDetailBox(std::shared_ptr<GuildModel> guild, bool disableJoinButtonStatus) {
    if (!guild) return;
    auto shown = std::make_shared<GuildDetailAlertViewModel>();
    shown->guild = std::move(guild);
    shown->disableJoinButtonStatus = disableJoinButtonStatus;
    DETAIL_BOX.Open(shown);
}

static const engine::RegisterComponent s_guildDetailBox =
    engine::ComponentFields<GuildDetailBox>("GuildDetailBox");

}  // namespace game
