#include "tournament/views/social_player_info.h"

#include "account/member_login.h"
#include "account/social_user_model.h"
#include "app/localization_service.h"
#include "app/string_custom_format.h"
#include "assets/icon_lookups.h"
#include "engine/draw/text_layout.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "tournament/views/social_hero_content_view.h"
#include "tournament/views/social_pet_content_view.h"
#include "ui/base_view.h"
#include "ui/buttons/button_com.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

std::string Format(const char* key, const std::string& value) {
    return StringCustomFormat::CustomFormat(LocalizationService::Instance().Get(key), value);
}

}  // namespace

// Who he is: his name and level, his guild, his server, his power.
class SocialUserContentView : public BaseView {
  public:
    void UpdateContents(const SocialUserModel& player) {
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
        if (auto* flag = GetNode().Find<engine::Image>("info/country")) {
            flag->SetSprite(SpriteCache::GetSprite(player.country));
            flag->GetNode().SetActive(flag->GetSprite() != nullptr);
        }
    }

  private:
    void Set(const std::string& path, const std::string& text) {
        if (auto* part = GetNode().Find<engine::Text>("info/" + path)) part->SetText(text);
    }
};

AlertPageModel SocialPlayerInfo::GenAlertPageModel(std::shared_ptr<SocialUserModel> player) {
    AlertPageModel alert{.title = LocalizationService::Instance().Get("tournament.player.title"),
                         .range = {0, 0, 690, 1030}};
    auto shown = std::make_shared<SocialPlayerInfoAlertModel>();
    shown->socialModel = std::move(player);
    alert.model = std::move(shown);
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "SocialPlayerInfo";
    return alert;
}

void SocialPlayerInfo::UpdateContents() {
    const auto shown = GetModel<SocialPlayerInfoAlertModel>();
    auto* tabs = FindPart<TabBarViewController>("content/TabBarViewController");
    if (!shown || !shown->socialModel || !tabs) return;
    const engine::Node* contents = tabs->contentsRoot();
    if (auto* user = contents->Find<SocialUserContentView>("content_1/userInfo"))
        user->UpdateContents(*shown->socialModel);
    if (auto* heroes = contents->Find<SocialHeroContentView>("content_2/heroInfo"))
        heroes->UpdateContents(shown->socialModel);
    if (auto* pets = contents->Find<SocialPetContentView>("content_3/petInfo"))
        pets->UpdateContent(shown->socialModel->GetPets());
    if (TabBar* bar = tabs->tabBar()) bar->tabBarItems()[0]->actionButton()->OnPointerClickWithoutSounds();
}

static const engine::RegisterComponent s_user =
    engine::ComponentFields<SocialUserContentView>("SocialUserContentView");
static const engine::RegisterComponent s_info = engine::ComponentFields<SocialPlayerInfo>("SocialPlayerInfo");

}  // namespace game
