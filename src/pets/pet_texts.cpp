#include "pets/pet_texts.h"

#include <fmt/format.h>

#include <array>

#include "app/percentage_custom_format.h"
#include "app/string_custom_format.h"
#include "app/texts.h"
#include "engine/base/log.h"
#include "player/user_texts.h"
#include "proto/pets_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr int32_t NUMBER_ATTRIBUTE = 1;

struct Quality {
    const char* key;
    const char* color;
};
constexpr std::array QUALITIES{
    Quality{"Pet.classtype.all", "#ffffff"}, Quality{"Pet.classtype.rare1", "#70dcff"},
    Quality{"Pet.classtype.rare2", "#ba63ff"}, Quality{"Pet.classtype.rare3", "#e2b864"},
    Quality{"Pet.classtype.rare4", "#ee6e24"}};

const Quality* FindQuality(int32_t quality) {
    return quality >= 0 && size_t(quality) < QUALITIES.size() ? &QUALITIES[size_t(quality)] : nullptr;
}

}  // namespace

std::string PetTexts::GetPetName(int32_t petId) { return GetText(fmt::format("pet.name.{}", petId)); }
std::string PetTexts::GetPetEffectTargetDesc(int32_t petId) {
    return GetText(fmt::format("pet.effectTarget.{}", petId));
}

std::string PetTexts::GetPetQualityName(int32_t quality) {
    const Quality* known = FindQuality(quality);
    return known ? GetText(known->key) : fmt::format("quality number is : {} which is illegal", quality);
}
std::string PetTexts::GetPetQualityNameWithColor(int32_t quality) {
    return GetPetNameWithColor(GetPetQualityName(quality), quality);
}

std::string PetTexts::GetPetNameWithColor(int32_t petId) {
    const auto* pet = GetConfig<PBPetConfig>(petId);
    return GetPetNameWithColor(petId, pet ? pet->petquality() : 0);
}
std::string PetTexts::GetPetNameWithColor(int32_t petId, int32_t quality) {
    return GetPetNameWithColor(GetPetName(petId), quality);
}
std::string PetTexts::GetPetNameWithColor(const std::string& petName, int32_t quality) {
    const Quality* known = FindQuality(quality);
    return fmt::format("<color={}>{}</color>", known ? known->color : QUALITIES[0].color, petName);
}

std::string PetTexts::GetPetAttributeShowString(CustomDouble attrValue, int32_t showType) {
    if (showType == 2 || showType == 3) return PercentageCustomFormat::ToPercentage(attrValue);
    if (showType != 1)
        engine::LogError("GetPetAttributeShowString Error, Unsupport type:" + std::to_string(showType));
    return attrValue.ToString();
}

std::string PetTexts::GetPetAttirbuteDescString(int32_t attributeId) {
    return GetPetAttirbuteDescString(attributeId, GetText(fmt::format("pet.attribute.{}", attributeId)));
}

std::string PetTexts::GetPetAttirbuteDescString(int32_t attributeId, const std::string& attributeDesc) {
    const auto* row = GetConfig<PBPetAttributeConfig>(attributeId);
    if (!row) engine::LogError(fmt::format("attributeConfig is null:{}", attributeId));
    if (!row || row->petattributetype() != NUMBER_ATTRIBUTE) return attributeDesc;
    return StringCustomFormat::CustomFormat(
        attributeDesc, UserTexts::GetAttributeName(row->attributebaseid()),
        UserTexts::GetPropertyValueString(row->attributebaseid(), row->attributebasevalue()));
}

std::string PetTexts::GetPetBandAttirbuteDescString(int32_t attributeId) {
    return GetText("pet.bandattribute.desc") + GetPetAttirbuteDescString(attributeId);
}

}  // namespace game
