#include "player/stored_feature.h"

namespace game {

const StoredFeature STORED_FRUIT_MACHINES{};

}  // namespace game
