#include "ui/widgets/player_row.h"

#include "account/social_user_model.h"
#include "app/app_state.h"
#include "app/texts.h"
#include "assets/icon_lookups.h"
#include "engine/draw/text_layout.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {

void MarkOwn(const engine::Component& row, const char* name, bool isOwn) {
    if (auto* text = row.GetNode().Find<engine::Text>(name))
        text->SetColor(isOwn ? engine::Color{255, 212, 90} : engine::Color{});
}

void PlayerRow::OnActivate() {
    CollectionViewCell::OnActivate();
    BindClick([this] {
        if (const auto clicked = m_clicked) clicked();
    });
}

void PlayerRow::ShowPlayer(const SocialUserModel& player, bool isSelected, std::function<void()> clicked) {
    m_clicked = std::move(clicked);
    SetText("nameText", engine::EscapeMarkup(player.userName));
    const UserContext* viewer = AppState::CurrentUserContext();
    MarkOwn(*this, "nameText", viewer && viewer->model().shortId == player.shortId);
    SetText("info/levelText", GetText("LV.{0}", player.userLevel));
    if (auto* avatar = GetNode().Find<engine::Image>("avatar"))
        avatar->SetSprite(IconLookups::LoadSocialProfileSprite(player.userAvatar));
    if (auto* flag = GetNode().Find<engine::Image>("cuntryImage")) {
        flag->SetSprite(SpriteCache::GetSprite(player.country));
        flag->GetNode().SetActive(flag->GetSprite() != nullptr);
    }
    ShowPart("selected", isSelected);
}

}  // namespace game
