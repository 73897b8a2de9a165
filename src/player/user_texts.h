#pragma once
#include <concepts>
#include <cstdint>
#include <string>

#include "app/custom_double.h"

namespace game {

class CurrencyPriceModel;

// How the player's things are called on every screen: attributes, classes, gear and prices. Functions that
// end in Key give the key for whoever looks it up later; the others give the text in the player's language.
class UserTexts {
  public:
    static std::string GetAttributeName(int32_t id);
    // A mixed attribute goes by the name of its mix.
    static std::string GetAttributeShortName(int32_t id, int32_t mix);
    static std::string GetAttributeDesc(int32_t id);
    static std::string GetAttributeNameKey(int32_t id, int32_t mix);
    // The text itself, in spite of its name: its callers show it directly.
    static std::string GetAttributeShortNameKey(int32_t id);
    static std::string GetAttributeDescKey(int32_t id);
    static std::string GetAttributeQualityNameKey(int32_t quality);
    static std::string GetAttributeQualityDescKey(int32_t quality);
    // The sprite behind a value of this quality, 1 (the lowest) to 6.
    static std::string GetNumbericalQualityName(int32_t quality);
    // An attribute's value, as a percentage for the show types 2 and 3, else as an amount. The first form
    // looks the type up; the second takes an amount that is one already, not a plain number.
    static std::string GetAttributeValueFormatString(int32_t attributeTypeID, CustomDouble value);
    static std::string GetAttributeValueFormatString(std::same_as<CustomDouble> auto attrValue,
                                                     int32_t showType) {
        return FormatAttributeValue(attrValue, showType);
    }
    static bool IsAttributeValueShowValue(int32_t id);  // as an amount
    // The same for what pets and runes add: with a plus.
    static std::string GetPropertyValueString(int32_t attributeId, CustomDouble value);
    static bool IsClassTypeBelongCommon(int32_t attributeID) { return attributeID < 1; }

    static std::string GetSuitSpecialEffectName(int32_t id);
    static std::string GetEquipName(int32_t id);
    static std::string GetEquipDesc(int32_t id);
    static std::string GetEquipSetName(int32_t setId);
    static std::string GetEquipStroyText(int32_t id);
    static bool IsEquipmentHaveSet(int32_t setId) { return setId != 0; }

    static std::string GetClassName(int32_t id);
    static std::string GetClassTypeName(int32_t id);
    // What a part of a skin is called: 1 armour, 2 hat, 3 weapon, 4 off hand; empty for any other.
    static std::string GetSkinPartName(int32_t partTypeId);

    // Names that a text may hold and that are drawn as icons.
    static std::string GetClassIconName(int32_t id);
    static std::string GetCurrencyIconName(int32_t id);
    // The sprite of a currency.
    static std::string GetCurrencyIcon(int32_t id);
    // A price with an icon before each amount; amounts of 0 are left out.
    static std::string GetCurrencyPricesStringWithIcon(const CurrencyPriceModel& price);

  private:
    static std::string FormatAttributeValue(CustomDouble value, int32_t showType);
};

enum class AttributeType : int32_t { Attack = 104, Defense = 105 };

namespace Util {

// The AttributeTypeID of PBAttributeMapConfig that these attributes belong to; 0 for any other.
int32_t HeroAttributesValueTypeToID(AttributeType type);

std::string ConvertCurrencyTypeIDToAssetName(int32_t currencyTypeID);
std::string GetCurrencyPriceToString(int32_t type, CustomDouble price);

}  // namespace Util
}  // namespace game
