#include "pets/pet_texts.h"

#include "app/percentage_custom_format.h"
#include "engine/base/log.h"

namespace game {

std::string PetTexts::GetPetAttributeShowString(CustomDouble attrValue, int32_t showType) {
    if (showType == 2 || showType == 3) return PercentageCustomFormat::ToPercentage(attrValue);
    if (showType != 1)
        engine::LogError("GetPetAttributeShowString Error, Unsupport type:" + std::to_string(showType));
    return attrValue.ToString();
}

}  // namespace game
