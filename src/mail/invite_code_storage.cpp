#include "player/stored_feature.h"

namespace game {

const StoredFeature STORED_INVITE_CODES{};

}  // namespace game
