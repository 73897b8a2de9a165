#include <algorithm>

#include "battle/views/hero_select_page.h"
#include "engine/scene/component_type.h"
#include "explore/explore_teams.h"
#include "explore/page_paths.h"
#include "heroes/hero_model.h"

namespace game {

// Those for a journey. Who is away can't come, nor whose finds still wait.
class ExploreHeroSelectPage : public HeroSelectPage {
  public:
    std::string GetPagePath() const override { return PagePaths::ExploreHeroSelect; }

  private:
    bool IsUsed(const HeroModel& hero) const override {
        const std::vector<int32_t> busy = player<ExploreTeams>().GetUsedHeroConfigIdList();
        return std::ranges::find(busy, hero.configId) != busy.end();
    }
};

static const engine::RegisterComponent s_exploreHeroSelectPage =
    engine::ComponentFields<ExploreHeroSelectPage>("ExploreHeroSelectPage");

}  // namespace game
