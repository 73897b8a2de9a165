/*
 * Draws one place of the gear bag or of the selling window, with a piece in it or free.
 * UpdateContent sets the parts anew on each call, so a cell can pass from one piece to another;
 * for a free place it stops before the icon, whose part is hidden then.
 */
#include "gear/views/gear_backpack_item_cell_view.h"

#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "gear/gear_model.h"
#include "gear/views/gear_icon.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {
namespace {

constexpr float SIZE = 122, STAR_OFFSET = -5;
constexpr int STAR_SIZE = 20, LEVEL_SIZE = 20, ICON_MARGIN = 11, GROUND_MARGIN = 5;

}  // namespace

void GearBackpackItemCellView::UpdateContent(const GearBackpackItemCellViewModel& model) {
    const bool isPiece = model.gear != nullptr;
    ShowPart("empty", !isPiece);
    ShowPart("gear", isPiece);
    ShowPart("cover", isPiece && model.isSelling && !model.isSelected);
    ShowPart("slected", isPiece && model.isSelected);
    ShowPart("check", isPiece && model.isSelected);
    ShowPart("lock", isPiece && model.gear->LockStatus);
    auto* button = GetNode().Get<ButtonCom>();
    if (button) {
        // The action of the piece shown before has to go first, or one tap would run both.
        button->GetOnClick().RemoveAll();
        button->SetInteractable(isPiece);
        if (model.clickedAction) button->GetOnClick().Add(model.clickedAction);
    }
    auto* icon = GetNode().Find<LevelStarIconWithBackgroundView>("gear");
    if (!icon || !isPiece) return;
    // The measures are set once per icon; later calls only change what it shows.
    if (!icon->IsInited())
        icon->Init(SIZE, SIZE, STAR_SIZE, LEVEL_SIZE, ICON_MARGIN, STAR_OFFSET, GROUND_MARGIN);
    SetGearLevelStarViewContent(*model.gear, *icon);
    if (button) button->SetTargetGraphics({icon->GetIconImage()});
}

static const engine::RegisterComponent s_gearBackpackItemCellView =
    engine::ComponentFields<GearBackpackItemCellView, CollectionReusableView>("GearBackpackItemCellView");

}  // namespace game
