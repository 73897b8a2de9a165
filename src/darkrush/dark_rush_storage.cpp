#include "player/stored_feature.h"

namespace game {

const StoredFeature STORED_DARK_RUSH{};

}  // namespace game
