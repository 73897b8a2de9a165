#include "gear/views/gear_slot_cell_view.h"

#include <algorithm>

#include "app/identifies.h"
#include "app/message_center.h"
#include "assets/icon_lookups.h"
#include "assets/packed_assets.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "engine/ui/layouts.h"
#include "engine/ui/text.h"
#include "gear/gear_bar.h"
#include "gear/gear_model.h"
#include "gear/gear_texts.h"

namespace game {

GearSlotCellModel::GearSlotCellModel(const GearModel& gear, const GearBar& worn)
    : iconPath(GearTexts::GetGearIcon(gear.Id)),
      isPartOfSet(gear.IsPartOfSet()),
      isEquiped(worn.IsGearWeared(&gear)),
      levels(gear.GearLevel),
      stars(gear.GearStarLevel),
      uuid(gear.InstanceID),
      qualityLevel(gear.QualityLevel),
      isLock(gear.LockStatus),
      configID(gear.Id) {}

void GearSlotCellView::UpdateContent(const GearSlotCellModel& model) {
    const bool isEmpty = model.type == GearCellViewType::Empty,
               isLocked = model.type == GearCellViewType::Lock, isPiece = !isEmpty && !isLocked;
    const int quality = isPiece ? model.qualityLevel : 0;
    if (auto* background = GetNode().Get<engine::Image>())
        background->SetSprite(SpriteCache::GetSprite(IconLookups::GetGearQualityBackgroundName(quality)));
    if (auto* border = GetNode().Find<engine::Image>("border"))
        border->SetSprite(SpriteCache::GetSprite(IconLookups::GetGearQualityFrameName(quality)));
    if (auto* icon = GetNode().Find<engine::Image>("icon"))
        icon->SetSprite(isPiece ? model.iconPath : nullptr);
    SetText("level", GearTexts::GetGearLevelString(model.levels));

    ShowPart("icon", isPiece);
    ShowPart("level", isPiece);
    ShowPart("selector", model.isSelected);
    ShowPart("empty", isEmpty);
    ShowPart("lock", isLocked);
    ShowPart("selected", model.isEquiped);
    ShowMark(m_warning, "GearSlotEmptyFlag", "empty", isEmpty && model.isAnyGearCanBeUsed);
    ShowMark(m_badge, "GearSlotBadageFlag", "badage", model.isNew);
    UpdateStars(model.stars);
}

void GearSlotCellView::UpdateAsSettingCell(const GearSlotCellModel& model, int rowIndex) {
    BindClick([this, rowIndex] {
        MessageCenter::SendMessage(TypableMessage(MessageType::View_GearSettingPage_SlotViewClicked, this)
                                       .Add(Identifies::GEAR_BAR_LOCATION, rowIndex));
    });
    UpdateContent(model);
}

// More stars than fit side by side overlap.
void GearSlotCellView::UpdateStars(int stars) {
    engine::Node* bar = GetNode().Find("stars_bar");
    if (!bar) return;
    bar->SetActive(stars > 0);
    const int count = std::min(stars, bar->GetChildCount());
    for (int i = 0; i < bar->GetChildCount(); ++i) bar->GetChild(i)->SetActive(i < count);
    constexpr float WIDTH = 120, STAR = 24;
    const float room = WIDTH - STAR * float(count);
    if (auto* layout = bar->Get<engine::GridLayout>())
        layout->SetSpacing({room < 0 ? room / float(count - 1) : 0, 0});
}

void GearSlotCellView::ShowMark(engine::Ref<engine::Node>& mark, const char* templateName, const char* name,
                                bool isShown) {
    if (!mark && isShown) {
        const TemplateRef source = PackedAssets::LoadTemplate("ab_ui.ab", templateName);
        mark = source ? source->Instantiate(&GetNode()) : nullptr;
        if (mark) mark->SetName(name);
    }
    if (mark) mark->SetActive(isShown);
}

static const engine::RegisterComponent s_gearSlotCellView =
    engine::ComponentFields<GearSlotCellView, CollectionReusableView>("GearSlotCellView");

}  // namespace game
