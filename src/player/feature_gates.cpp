/*
 * Answers whether a feature is open by asking the player's level, his passed stages or his
 * possessions anew at each call. Nothing is stored here, so an answer can change as soon as the
 * model does.
 */
#include "player/feature_gates.h"

#include "app/fixed_rules.h"
#include "guild/guild_controller.h"
#include "heroes/hero_controller.h"
#include "levelmap/stage_progress.h"
#include "player/currency_bar_view_model.h"
#include "player/user_model.h"
#include "proto/levelmap_config.pb.h"
#include "storage/config_access.h"

namespace game {

bool FeatureGates::IsFromLevel(int32_t level) const { return model().UserLevel() >= level; }
bool FeatureGates::IsPassed(int32_t stageId) const { return player<StageProgress>().IsStagePassed(stageId); }

// HasHeroAbove asks for more than the given number, hence the minus one: a hero with exactly
// STARS_FOR_RUNES is enough.
bool FeatureGates::IsFunctionOpen_RuneMine() const {
    return player<HeroController>().HasHeroAbove(FixedRules::STARS_FOR_RUNES - 1);
}
bool FeatureGates::IsFunctionOpen_Gacha() const { return player<HeroController>().HasHeroAbove(6); }
bool FeatureGates::IsFunctionOpen_Pet() const { return !model().PetModels.empty(); }
bool FeatureGates::IsFunctionOpen_FruitMachine() const { return !model().FruitMachineModels.empty(); }
// One day alone makes no history; it takes two.
bool FeatureGates::IsFunctionOpen_HealthHistory() const { return model().allStepActivities.size() > 1; }
bool FeatureGates::IsFunctionOpen_GuildTicket() const {
    return player<GuildController>().GetGuildLevel() > 2;
}

CurrencyBarViewModel FeatureGates::GenerateCurrencyBarModelByFunction(
    const CurrencyBarViewModel& viewModel) const {
    CurrencyBarViewModel open;
    // The two lists run in parallel, so normalButtonTypes needs an entry for each type. Only these
    // two are carried over to the new bar.
    for (size_t i = 0; i < viewModel.normalTypes.size(); ++i) {
        const int32_t type = viewModel.normalTypes[i];
        const int32_t* level = FixedRules::CurrencyFunctionOpenMaps.Find(type);
        // A currency without an entry in the map is shown from the start.
        if (level && !IsFromLevel(*level)) continue;
        open.normalTypes.push_back(type);
        open.normalButtonTypes.push_back(viewModel.normalButtonTypes[i]);
    }
    return open;
}

std::string FeatureGates::GetStageShowName(int32_t stageId) {
    const auto* stage = GetConfig<Torvane::Game::PBStageConfig>(stageId);
    return stage ? stage->stageshoworder() : "";
}

}  // namespace game
