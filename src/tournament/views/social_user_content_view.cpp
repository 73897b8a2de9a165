#include "tournament/views/social_user_content_view.h"

#include "account/member_login.h"
#include "account/social_user_model.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "tournament/views/champion.h"

namespace game {
namespace {

constexpr float CARD_HEIGHT = 296, GUILD_HEIGHT = 46, SPACE = 12;

std::string Format(const char* key, const std::string& value) { return GetText(key, value); }

}  // namespace

void SocialUserContentView::UpdateContents(const SocialUserModel& player) {
    Set("nameText", engine::EscapeMarkup(player.userName));
    Set("levelText",
        Format("tournament.player.lv", fmt::format("<color=#a9a9ffff>{}</color>", player.userLevel)));
    Set("guildText", player.guildName.empty()
                         ? ""
                         : Format("tournament.player.guild", engine::EscapeMarkup(player.guildName)));
    Set("serverText", Format("setting.account.server", MemberLogins::GetServerName(player.serverID)));
    Set("power/back/number", player.maxPower.ToString());
    if (auto* avatar = GetNode().Find<engine::Image>("info/avatar"))
        avatar->SetSprite(IconLookups::LoadSocialProfileSprite(player.userAvatar));
    ShowChampion(GetNode(), player, false);
    SetCardHeight(CARD_HEIGHT - (player.guildName.empty() ? GUILD_HEIGHT : 0));
    if (auto* flag = GetNode().Find<engine::Image>("info/country")) {
        flag->SetSprite(SpriteCache::GetSprite(player.country));
        flag->GetNode().SetActive(flag->GetSprite() != nullptr);
    }
}

// The garden takes what the card leaves. Where there is none, the card stays as it is.
void SocialUserContentView::SetCardHeight(float height) {
    engine::Node *card = GetNode().Find("info"), *garden = GetNode().Find("garden");
    if (!card || !garden) return;
    card->SetSize(engine::Axis::Vertical, height);
    garden->SetOffsetMax({0, -height - SPACE});
}

void SocialUserContentView::Set(const std::string& path, const std::string& text) {
    SetText("info/" + path, text);
}

static const engine::RegisterComponent s_socialUserContentView =
    engine::ComponentFields<SocialUserContentView>("SocialUserContentView");

}  // namespace game
