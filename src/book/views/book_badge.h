#pragma once
#include <cstdint>

#include "app/badge_type.h"

namespace engine {
class Node;
}

namespace game {

// Lets the badge at a path stand for one hero, pet or collection: `key` is the item by which messages name
// it.
void ShowBookBadge(engine::Node& view, const char* path, BadgeType type, const char* key, int32_t id);

}  // namespace game
