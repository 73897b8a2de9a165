#include "battle/views/battle_avatar_cell.h"

#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/buttons/button_com.h"

namespace game {

void BattleAvatarCell::UpdateContent(const Model& model) {
    constexpr engine::Color BRIGHT{255, 255, 255, 255}, GREY{110, 110, 120, 255};
    if (auto* icon = GetNode().Find<engine::Image>("icon")) {
        icon->SetSprite(model.icon);
        icon->SetColor(model.hasFallen ? GREY : BRIGHT);
    }
    ShowPart("ready", bool(model.skill));
    if (auto* skill = GetNode().Find<engine::Image>("ready/skill")) skill->SetSprite(model.skill);
    const bool hasWait = model.wait > 0 && !model.hasFallen;
    ShowPart("wait", hasWait);
    SetText("wait/Text", std::to_string(model.wait));
    if (auto* button = GetNode().Get<ButtonCom>()) {
        button->GetOnClick().RemoveAll();
        if (model.clickAction) button->GetOnClick().Add(model.clickAction);
    }
}

static const engine::RegisterComponent s_battleAvatarCell =
    engine::ComponentFields<BattleAvatarCell>("BattleAvatarCell");

}  // namespace game
