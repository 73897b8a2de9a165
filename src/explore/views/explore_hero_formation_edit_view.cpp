#include "explore/views/explore_hero_formation_edit_view.h"

#include "engine/scene/component_type.h"
#include "explore/explore_teams.h"

namespace game {

void ExploreHeroFormationEditView::Init(float side) {
    for (int slot = 0; slot < ExploreTeams::TEAM_SIZE; ++slot) AddIcon(side);
}

static const engine::RegisterComponent s_exploreHeroFormationEditView =
    engine::ComponentFields<ExploreHeroFormationEditView>("ExploreHeroFormationEditView");

}  // namespace game
