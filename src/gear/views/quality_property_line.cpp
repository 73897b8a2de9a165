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
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tool_tips_page.h"
#include "ui/widgets/value_change.h"

namespace game {
namespace {

constexpr engine::Color PLAIN{255, 255, 255, 255}, GAIN{0x9b, 0xf0, 0x3c, 255}, LOSS{0xff, 0x9f, 0x7a, 255};

// A piece may give the same attribute twice.
CustomDouble GetSum(const std::vector<QualityPropertyLineModel>& lines,
                    const QualityPropertyLineModel& like) {
    CustomDouble sum = 0;
    for (const QualityPropertyLineModel& line : lines)
        if (line.propertyId == like.propertyId && line.mixAttribute == like.mixAttribute) sum += line.value;
    return sum;
}

}  // namespace

void QualityPropertyLine::UpdateContent(const QualityPropertyLineModel& model) {
    ShowPart("background", model.showBG);
    SetText("nameText", model.name);
    if (auto* number = GetNode().Find<engine::Text>("numberText")) {
        number->SetText(UserTexts::GetAttributeValueFormatString(model.propertyId, model.value));
        number->SetColor(model.better > 0 ? GAIN : model.better < 0 ? LOSS : PLAIN);
    }
    const auto* attribute = GetConfig<Torvane::Game::PBAttributeMapConfig>(model.propertyId);
    if (auto* change = GetNode().Find<ValueChange>("change"))
        change->Follow(model.owner, model.value, attribute ? attribute->attributevalueshowtype() : 1);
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
             .mixAttribute = row->mixattribute(),
             .owner = fmt::format("{} {} {}", gear.InstanceID, row->attributeid(), row->mixattribute())});
    return lines;
}

std::vector<QualityPropertyLineModel> CompareValues(const GearModel& gear, const GearModel& worn) {
    auto lines = ListValues(gear);
    const auto wornLines = ListValues(worn);
    for (QualityPropertyLineModel& line : lines) {
        const CustomDouble now = GetSum(wornLines, line), then = GetSum(lines, line);
        line.better = then > now ? 1 : then < now ? -1 : 0;
        line.owner.clear();
    }
    return lines;
}

static const engine::RegisterComponent s_qualityPropertyLine =
    engine::ComponentFields<QualityPropertyLine>("QualityPropertyLine");

}  // namespace game
