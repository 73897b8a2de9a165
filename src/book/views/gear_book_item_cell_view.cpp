#include "book/views/gear_book_item_cell_view.h"

#include <algorithm>

#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "gear/gear_texts.h"
#include "gear/views/gear_detail_com.h"
#include "gear/views/gear_slot_cell_view.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/gear_config.pb.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/level_star_icon_with_background_view.h"

namespace game {
namespace {

constexpr float GEAR_SIZE = 124, HIDDEN_BRIGHTNESS = 0.4f;
constexpr int STAR_SIZE = 20, LEVEL_SIZE = 20, ICON_MARGIN = 11, STAR_OFFSET = -5, GROUND_MARGIN = 5;

}  // namespace

GearSlotCellModel MakeGearBookCell(const Torvane::Game::PBGearConfig& gear) {
    const auto& found = AppState::CurrentUserContext()->model().OwnedGearBooks;
    GearSlotCellModel cell;
    cell.configID = gear.gearid();
    cell.qualityLevel = gear.gearqualitylevel();
    cell.stars = gear.gearstarlevel();
    cell.iconPath = GearTexts::GetGearIcon(gear.gearid());
    cell.isSelected = std::ranges::find(found, gear.gearid()) != found.end();
    return cell;
}

void GearBookItemCellView::UpdateContent(const GearSlotCellModel& model) {
    m_gearId = model.configID;
    auto* view = GetNode().Find<LevelStarIconWithBackgroundView>("gear");
    if (!view) return;
    if (!view->IsInited())
        view->Init(GEAR_SIZE, GEAR_SIZE, STAR_SIZE, LEVEL_SIZE, ICON_MARGIN, STAR_OFFSET, GROUND_MARGIN);
    view->UpdateContents(
        SpriteCache::GetSprite(IconLookups::GetGearQualityBackgroundName(model.qualityLevel)), model.iconPath,
        SpriteCache::GetSprite(IconLookups::GetGearQualityFrameName(model.qualityLevel)), model.stars, "");
    engine::Image* icon = view->GetIconImage();
    if (!icon) return;
    icon->SetBrightness(model.isSelected ? 1 : HIDDEN_BRIGHTNESS);
    if (auto* button = GetNode().Find<ButtonCom>("gear")) button->SetTargetGraphics({icon});
}

void GearBookItemCellView::OnActivate() {
    BaseView::OnActivate();
    BindClick("gear", [this] {
        GearDetailCom::OpenGearDetailAlert(GearDetailCom::GenDetailComModel(m_gearId, true), false);
    });
}

static const engine::RegisterComponent s_gearBookItemCellView =
    engine::ComponentFields<GearBookItemCellView>("GearBookItemCellView");

}  // namespace game
