#include "player/stored_feature.h"

namespace game {

const StoredFeature STORED_DAILY_HEALTH{};

}  // namespace game
