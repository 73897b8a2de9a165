#pragma once
#include <cstdint>
#include <string_view>

#include "app/badge_type.h"

namespace game {

enum class ViewItemType : int32_t;

// The badge of a button of the home screen. A part of AppContext.
class BadgeTypes {
  public:
    static BadgeType GetBadgeType(ViewItemType type);
    // What the code calls it; scene objects are named so.
    static std::string_view GetName(ViewItemType type);
};

}  // namespace game
