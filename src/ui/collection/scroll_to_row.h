#pragma once
#include "engine/base/trackable.h"
#include "engine/scene/routine.h"

namespace game {

class CollectionView;

// Brings a row of a list to its upper edge, as far as the list goes. The list may have been told of its rows
// just now.
engine::Routine ScrollToRow(engine::Ref<CollectionView> list, int row);

}  // namespace game
