#include "tournament/views/champion.h"

#include <algorithm>

#include "battle/team/public_team.h"
#include "heroes/views/hero_on_stage.h"
#include "ui/stage/figure_stage.h"

namespace game {

void ShowChampion(const engine::Node& place, const PublicTeam& team, bool isMirrored) {
    const auto prepare = [&](const char* name, bool isThere) -> FigureStage* {
        auto* stage = place.Find<FigureStage>(name);
        if (!stage) return nullptr;
        stage->GetNode().SetActive(isThere);
        if (engine::Node* figure = stage->GetNode().Find("heroFigure"))
            figure->SetScale(engine::Vec2{isMirrored ? -1.0f : 1.0f, 1});
        return isThere ? stage : nullptr;
    };
    const auto hero = std::ranges::find_if(team.heroFormation, [](const auto& each) { return !!each; });
    const bool hasHero = hero != team.heroFormation.end();
    if (auto* stage = prepare("champion", hasHero)) ShowHeroOnStage(stage, **hero);
    if (auto* stage = prepare("friend", hasHero && team.showPetId != 0)) stage->ShowPet(team.showPetId);
}

}  // namespace game
