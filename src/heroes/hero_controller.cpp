#include "heroes/hero_controller.h"

namespace game {

HeroModel* HeroController::ObtainHeroModel(int32_t configId) {
    (void)configId;
    return nullptr;
}
bool HeroController::IsOwnHero(int32_t configId) const {
    (void)configId;
    return false;
}
void HeroController::SaveCacheHeroContents() {}
bool HeroController::HasHeroAbove(int32_t stars) const {
    (void)stars;
    return false;
}
std::string HeroController::GetFirstHeroId() const { return ""; }

}  // namespace game
