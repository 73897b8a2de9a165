#include "gear/views/quality_property_line.h"

#include "assets/sprite_cache.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "gear/gear_model.h"
#include "player/user_texts.h"
#include "proto/gear_config.pb.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tool_tips_page.h"

namespace game {

void QualityPropertyLine::UpdateContent(const QualityPropertyLineModel& model) {
    ShowPart("background", model.showBG);
    SetText("nameText", model.name);
    SetText("numberText", UserTexts::GetAttributeValueFormatString(model.propertyId, model.value));
    if (auto* quality = GetNode().Find<engine::Image>("qualityIcon"))
        quality->SetSprite(SpriteCache::GetSprite(UserTexts::GetNumbericalQualityName(model.quality)));
    auto* button = GetNode().Get<ButtonCom>();
    if (!button) return;
    ShowTipWhileHeld(*button, [this, model](const engine::PointerEvent& event) {
        const auto finger = engine::ScreenToLocal(GetNode(), event.position);
        const bool isOnName = finger && finger->x <= 0;
        ToolTipsPage::ShowTips(isOnName ? UserTexts::GetAttributeNameKey(model.propertyId, model.mixAttribute)
                                        : UserTexts::GetAttributeQualityNameKey(model.quality),
                               isOnName ? UserTexts::GetAttributeDescKey(model.propertyId)
                                        : UserTexts::GetAttributeQualityDescKey(model.quality),
                               event.position, true);
    });
}

std::vector<QualityPropertyLineModel> ListValues(const GearModel& gear) {
    std::vector<QualityPropertyLineModel> lines;
    for (const auto* row : gear.GetAllNumericalAttributeConfigs())
        lines.push_back(
            {.name = UserTexts::GetAttributeShortName(row->attributeid(), row->mixattribute()),
             .propertyId = row->attributeid(),
             .quality = row->attributequalitylevel(),
             .value = GearModel::GetGearAttritebuteValue(*row, gear.GearStarLevel, gear.GearLevel, gear.Type),
             .showBG = lines.size() % 2 == 1,
             .mixAttribute = row->mixattribute()});
    return lines;
}

static const engine::RegisterComponent s_qualityPropertyLine =
    engine::ComponentFields<QualityPropertyLine>("QualityPropertyLine");

}  // namespace game
