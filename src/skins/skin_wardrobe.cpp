#include "skins/skin_wardrobe.h"

namespace game {

void SkinWardrobe::ObtainSkin(const std::vector<int32_t>& skinIds) { (void)skinIds; }

}  // namespace game
