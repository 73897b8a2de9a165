#include "player/stored_feature.h"

namespace game {

const StoredFeature STORED_BOOK{};

}  // namespace game
