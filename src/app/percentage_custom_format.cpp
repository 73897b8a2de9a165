#include "app/percentage_custom_format.h"

#include "app/custom_double.h"
#include "app/number_format.h"

namespace game {

std::string PercentageCustomFormat::ToPercentage(float value) {
    return *FormatNumber(value * 100, "N1") + "%";
}
std::string PercentageCustomFormat::ToPercentage(double value) {
    return *FormatNumber(value * 100, "N1") + "%";
}
std::string PercentageCustomFormat::ToPercentage(CustomDouble value) { return ToPercentage(float(value)); }

std::string Util::GetAttributeShowString(CustomDouble attrValue, int showType) {
    switch (showType) {
        case 1:
            return attrValue.ToString();
        case 2:
            return PercentageCustomFormat::ToPercentage(attrValue);
        case 3:
            return PercentageCustomFormat::ToPercentage(1 + attrValue);
        default:
            return {};
    }
}

}  // namespace game
