#pragma once
#include <cstdint>

#include "ui/alerts/alert_page_model.h"

namespace game {

// The alert that lists all privileges which the player's present level of a collection grants.
AlertPageModel MakePrivilegeOverview(int32_t collectionType);

}  // namespace game
