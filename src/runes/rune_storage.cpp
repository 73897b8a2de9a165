#include "player/stored_feature.h"

namespace game {

const StoredFeature STORED_RUNES{};

}  // namespace game
