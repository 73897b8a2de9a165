#pragma once
#include <cstdint>
#include <string_view>

namespace game::Util {

// A dotted app version as one number, to compare by: "4.1.3" is 40103. -1 for an empty text.
int64_t ReadVersionPowerNum(std::string_view version);

}  // namespace game::Util
