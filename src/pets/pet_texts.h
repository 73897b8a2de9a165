#pragma once
#include <cstdint>
#include <string>

#include "app/custom_double.h"

namespace game {

// How pets, and what they give, are shown.
class PetTexts {
  public:
    static std::string GetPetName(int32_t petId);
    // Whom it helps or weakens.
    static std::string GetPetEffectTargetDesc(int32_t petId);
    // In the colour of its quality.
    static std::string GetPetNameWithColor(int32_t petId);
    static std::string GetPetNameWithColor(int32_t petId, int32_t quality);
    static std::string GetPetNameWithColor(const std::string& petName, int32_t quality);
    static std::string GetPetQualityName(int32_t quality);  // 0 stands for all of them
    static std::string GetPetQualityNameWithColor(int32_t quality);

    // An amount for show type 1, a percentage for 2 and 3.
    static std::string GetPetAttributeShowString(CustomDouble attrValue, int32_t showType);
    // What a gift, a variation or a band does: its own text, or this one, with the attribute and its value
    // filled in.
    static std::string GetPetAttirbuteDescString(int32_t attributeId);
    static std::string GetPetAttirbuteDescString(int32_t attributeId, const std::string& attributeDesc);
    static std::string GetPetBandAttirbuteDescString(int32_t attributeId);
};

}  // namespace game
