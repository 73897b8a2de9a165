#pragma once
#include <string>

namespace game {

class CustomDouble;

// A share as players read it: 0.1234 is "12.3%".
class PercentageCustomFormat {
  public:
    static std::string ToPercentage(float value);
    static std::string ToPercentage(double value);
    static std::string ToPercentage(CustomDouble value);
};

namespace Util {

// An attribute's value by its show type: 1 the amount, 2 a percentage, 3 a percentage of increase on top of
// 100%.
std::string GetAttributeShowString(CustomDouble attrValue, int showType);

}  // namespace Util
}  // namespace game
