#include "player/user_texts.h"

#include <fmt/format.h>

#include "app/percentage_custom_format.h"
#include "app/texts.h"
#include "engine/base/log.h"
#include "pets/pet_texts.h"
#include "player/currency_price_model.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

int32_t ShowTypeOf(int32_t attributeId) {
    const auto* row = GetConfig<Torvane::Game::PBAttributeMapConfig>(attributeId);
    return row ? row->attributevalueshowtype() : 0;
}

}  // namespace

std::string UserTexts::GetAttributeName(int32_t id) { return GetText(GetAttributeNameKey(id, 0)); }

std::string UserTexts::GetAttributeShortName(int32_t id, int32_t mix) {
    return mix != 0 ? GetText(GetAttributeNameKey(id, mix)) : GetAttributeShortNameKey(id);
}

std::string UserTexts::GetAttributeDesc(int32_t id) { return GetText(GetAttributeDescKey(id)); }

std::string UserTexts::GetAttributeNameKey(int32_t id, int32_t mix) {
    return mix != 0 ? fmt::format("attribute.name.special.{}", mix) : fmt::format("attribute.name.{}", id);
}

std::string UserTexts::GetAttributeShortNameKey(int32_t id) {
    return GetText(fmt::format("attribute.name.short.{}", id));
}

std::string UserTexts::GetAttributeDescKey(int32_t id) { return fmt::format("attribute.tips.desc.{}", id); }

std::string UserTexts::GetAttributeQualityNameKey(int32_t quality) {
    return fmt::format("attribute.quality.tips.title.{}", quality);
}

std::string UserTexts::GetAttributeQualityDescKey(int32_t quality) {
    return fmt::format("attribute.quality.tips.desc.{}", quality);
}

std::string UserTexts::GetNumbericalQualityName(int32_t quality) {
    static constexpr const char* NAMES[] = {"bg_score_c", "bg_score_b",  "bg_score_a",
                                            "bg_score_s", "bg_score_ss", "bg_score_sss"};
    return NAMES[quality >= 1 && quality <= 6 ? quality - 1 : 0];
}

std::string UserTexts::GetAttributeValueFormatString(int32_t attributeTypeID, CustomDouble value) {
    return FormatAttributeValue(value, ShowTypeOf(attributeTypeID));
}

bool UserTexts::IsAttributeValueShowValue(int32_t id) { return ShowTypeOf(id) == 1; }

std::string UserTexts::GetPropertyValueString(int32_t attributeId, CustomDouble value) {
    const auto* row = GetConfig<Torvane::Game::PBAttributeMapConfig>(attributeId);
    if (!row) {
        engine::LogWarning("attributeMap not found:" + std::to_string(attributeId));
        return value.ToString();
    }
    const std::string text = PetTexts::GetPetAttributeShowString(value, row->attributevalueshowtype());
    return value > 0 ? "+" + text : text;
}

std::string UserTexts::FormatAttributeValue(CustomDouble value, int32_t showType) {
    return showType == 2 || showType == 3 ? PercentageCustomFormat::ToPercentage(value) : value.ToString();
}

std::string UserTexts::GetSuitSpecialEffectName(int32_t id) {
    return GetText(fmt::format("gear.special.effect.{}", id));
}
std::string UserTexts::GetEquipName(int32_t id) { return GetText(fmt::format("equipment_name_{}", id)); }
std::string UserTexts::GetEquipDesc(int32_t id) { return GetText(fmt::format("equipment_desc_{}", id)); }
std::string UserTexts::GetEquipSetName(int32_t setId) {
    return GetText(fmt::format("equipment_set_name_{}", setId));
}
std::string UserTexts::GetEquipStroyText(int32_t id) { return GetEquipDesc(id); }

std::string UserTexts::GetClassName(int32_t id) { return GetText(fmt::format("hero.class.{}", id)); }
std::string UserTexts::GetClassTypeName(int32_t id) { return GetText(fmt::format("hero.classtype.{}", id)); }

std::string UserTexts::GetSkinPartName(int32_t partTypeId) {
    static constexpr const char* KEYS[] = {"hero.detail.clothes.armor", "hero.detail.clothes.helmet",
                                           "hero.detail.clothes.weapon", "hero.detail.clothes.off_hand"};
    return partTypeId >= 1 && partTypeId <= 4 ? GetText(KEYS[partTypeId - 1]) : std::string();
}

std::string UserTexts::GetClassIconName(int32_t id) { return fmt::format("name{}_class_icon", id); }
std::string UserTexts::GetCurrencyIconName(int32_t id) { return fmt::format("name{}_currency_icon", id); }
std::string UserTexts::GetCurrencyIcon(int32_t id) { return fmt::format("currency_icon_{}", id); }

std::string UserTexts::GetCurrencyPricesStringWithIcon(const CurrencyPriceModel& price) {
    const std::vector<int32_t> types = price.enabledCurrencyTypes();
    std::string text;
    for (const int32_t type : types) {
        if (!(price[type] > 0)) continue;
        text += GetCurrencyIconName(type) + " " + price[type].ToString();
        if (type != types.back()) text += ' ';
    }
    return text;
}

int32_t Util::HeroAttributesValueTypeToID(AttributeType type) {
    return type == AttributeType::Attack ? 2 : type == AttributeType::Defense ? 1 : 0;
}

std::string Util::ConvertCurrencyTypeIDToAssetName(int32_t currencyTypeID) {
    return UserTexts::GetCurrencyIcon(currencyTypeID);
}

std::string Util::GetCurrencyPriceToString(int32_t, CustomDouble price) { return price.ToString(); }

}  // namespace game
