#include "tournament/views/social_player_info.h"

#include "account/social_user_model.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "tournament/views/social_hero_content_view.h"
#include "tournament/views/social_pet_content_view.h"
#include "tournament/views/social_user_content_view.h"
#include "ui/buttons/button_com.h"
#include "ui/tabs/tab_bar.h"

namespace game {

AlertPageModel SocialPlayerInfo::GenAlertPageModel(std::shared_ptr<SocialUserModel> player) {
    AlertPageModel alert{.title = GetText("tournament.player.title"), .range = {0, 0, 690, 1030}};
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
        pets->UpdateContent(*shown->socialModel);
    if (TabBar* bar = tabs->tabBar()) bar->Choose(0);
}

static const engine::RegisterComponent s_socialPlayerInfo =
    engine::ComponentFields<SocialPlayerInfo>("SocialPlayerInfo");

}  // namespace game
