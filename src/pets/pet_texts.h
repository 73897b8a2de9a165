#pragma once
#include <cstdint>
#include <string>

#include "app/custom_double.h"

namespace game {

// How pets, and what they give, are shown.
class PetTexts {
  public:
    // An amount for show type 1, a percentage for 2 and 3.
    static std::string GetPetAttributeShowString(CustomDouble attrValue, int32_t showType);
};

}  // namespace game
