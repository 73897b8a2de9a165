#include "talents/talents.h"

namespace game {

void Talents::HandleTechGroupsConfigChange() {}
void Talents::CreateFirstGroup() {}

}  // namespace game
