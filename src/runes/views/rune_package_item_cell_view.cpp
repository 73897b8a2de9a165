#include "runes/views/rune_package_item_cell_view.h"

#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_model.h"
#include "runes/rune_texts.h"
#include "runes/views/rune_icon.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/level_star_icon_with_background_view.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tool_tips_page.h"

namespace game {

void RunePackageItemCellView::UpdateContent(const RunePackageItemCellViewModel& model) {
    const auto* config = model.rune ? model.rune->config() : nullptr;
    ShowPart("empty", !model.rune);
    ShowPart("icon", config != nullptr);
    ShowPart("currentSelect", model.selected);
    ShowPart("checkFlag", model.rightCheck);
    ShowPart("lock", model.rune && model.rune->lockStatus);
    auto* button = GetNode().Get<ButtonCom>();
    if (button) {
        button->GetOnClick().RemoveAll();
        button->onPointDown().RemoveAll();
        button->onPointUp().RemoveAll();
        button->SetInteractable(model.rune != nullptr);
        if (model.clickEvent) button->GetOnClick().Add(model.clickEvent);
        if (config && model.isNamedWhileHeld)
            ShowTipWhileHeld(*button, [id = config->glyphbaseid()](const engine::PointerEvent& event) {
                ToolTipsPage::ShowTips(RuneTexts::GetRuneName(id), "", event.position, false);
            });
    }
    auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>("icon");
    if (!icon || !config) return;
    InitRuneIcon(*icon);
    SetRuneLevelStarIconContent(*config, !model.isMaterial, *icon);
    if (button) button->SetTargetGraphics({icon->GetIconImage()});
}

static const engine::RegisterComponent s_runePackageItemCellView =
    engine::ComponentFields<RunePackageItemCellView, CollectionReusableView>("RunePackageItemCellView");

}  // namespace game
