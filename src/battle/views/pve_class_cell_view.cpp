#include "battle/views/pve_class_cell_view.h"

#include "assets/icon_lookups.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"

namespace game {

ButtonCom* PVEClassCellView::GetButton() const { return GetNode().Get<ButtonCom>(); }

void PVEClassCellView::UpdateContent(const PVEClassCellViewModel& model) {
    if (auto* bg = GetNode().Find<engine::Image>("bg")) bg->SetSprite(model.bg);
    ShowPart("chosen", model.selected);
    if (auto* icon = GetNode().Find<engine::Image>("icon")) {
        icon->GetNode().SetActive(bool(model.icon));
        icon->SetSprite(model.icon);
    }
    if (auto* text = GetNode().Find<engine::Text>("text")) {
        text->GetNode().SetActive(!model.text.empty());
        text->SetText(model.text);
    }
    if (ButtonCom* button = GetButton()) {
        button->GetOnClick().RemoveAll();
        if (model.clickAction) button->GetOnClick().Add(model.clickAction);
    }
}

std::vector<PVEClassCellViewModel> ListClassTabs(int32_t selectedClassType,
                                                 const std::function<void(int32_t classType)>& onChosen) {
    std::vector<PVEClassCellViewModel> tabs;
    for (const auto& row : GetAllConfigs<Torvane::Game::PBClassTypeConfig>()) {
        const int32_t classType = row.classtypeid();
        const bool isSelected = classType == selectedClassType;
        tabs.push_back({.classTypeId = classType,
                        .icon = IconLookups::GetClassIconSprite(row.classtypeiconid()),
                        .bg = isSelected
                                  ? IconLookups::GetClassIconButtonBackSprite(row.classiconbackground())
                                  : SpriteCache::GetButtonIconSprite(ViewItemType::Class_UnHit_BG),
                        .selected = isSelected,
                        .clickAction = [onChosen, classType] { onChosen(classType); }});
    }
    return tabs;
}

static const engine::RegisterComponent s_pVEClassCellView =
    engine::ComponentFields<PVEClassCellView>("PVEClassCellView");

}  // namespace game
