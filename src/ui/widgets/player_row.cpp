#include "ui/widgets/player_row.h"

#include "account/social_user_model.h"
#include "assets/icon_lookups.h"
#include "engine/draw/text_layout.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/buttons/button_com.h"

namespace game {

void PlayerRow::OnActivate() {
    CollectionViewCell::OnActivate();
    if (auto* button = GetNode().Get<ButtonCom>())
        button->GetOnClick().Add([this] {
            if (const auto clicked = m_clicked) clicked();
        });
}

void PlayerRow::OnDeactivate() {
    CollectionViewCell::OnDeactivate();
    if (auto* button = GetNode().Get<ButtonCom>()) button->GetOnClick().RemoveAll();
}

void PlayerRow::ShowPlayer(const SocialUserModel& player, bool isSelected, std::function<void()> clicked) {
    m_clicked = std::move(clicked);
    SetText("nameText", engine::EscapeMarkup(player.userName));
    SetText("info/levelText", fmt::format("LV.{}", player.userLevel));
    if (auto* avatar = GetNode().Find<engine::Image>("avatar"))
        avatar->SetSprite(IconLookups::LoadSocialProfileSprite(player.userAvatar));
    if (auto* flag = GetNode().Find<engine::Image>("cuntryImage")) {
        flag->SetSprite(SpriteCache::GetSprite(player.country));
        flag->GetNode().SetActive(flag->GetSprite() != nullptr);
    }
    ShowPart("selected", isSelected);
}

}  // namespace game
