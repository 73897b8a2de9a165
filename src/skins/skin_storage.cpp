#include "player/stored_feature.h"
#include "skins/skin_wardrobe.h"

namespace game {

// The list itself stands in the player's own row.
const StoredFeature STORED_SKINS{
    .load = [](UserModel& model, UserRows&) { SkinWardrobe::RefreshSkinAttributeCache(model); },
    .read = [](const Torvane::Game::PBUserModel&,
               UserModel& model) { SkinWardrobe::RefreshSkinAttributeCache(model); }};

}  // namespace game
