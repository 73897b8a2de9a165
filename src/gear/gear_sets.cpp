#include "gear/gear_sets.h"

#include "gear/gear_model.h"
#include "proto/gear_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {

using namespace Torvane::Game;

namespace {

bool IsEffectNumber(const PBGearAttributeConfig& attribute) {
    return Column(attribute.gearattributetype()).Get(0) == GearModel::NUMBER_ATTRIBUTE_TYPE;
}

}  // namespace

const PBGearAttributeConfig* FindSetEffect(int32_t setId, int32_t pieces) {
    const auto* set = GetConfig<PBGearSetConfig>(setId);
    if (!set) return nullptr;
    const PBGearAttributeConfig* effect = nullptr;
    const Column needs(set->activenums()), effects(set->gearattributeids());
    for (const IntEntry& need : needs)
        if (need.value() == pieces) effect = GetConfig<PBGearAttributeConfig>(effects.Get(need.key()));
    return effect;
}

void AddSetNumbers(AttributeTable& attributes, int32_t setId, int32_t pieces) {
    for (int32_t worn = 1; worn <= pieces; ++worn) {
        const auto* effect = FindSetEffect(setId, worn);
        if (!effect || !IsEffectNumber(*effect)) continue;
        const auto* number =
            GetConfig<PBGearNumericalAttributeConfig>(Column(effect->gearnumericalattributeids()).Get(0));
        if (number) attributes[number->attributeid()] += number->attributebasevalue();
    }
}

}  // namespace game
