#include "battle/defeat_advice.h"

#include <algorithm>
#include <ranges>

#include "battle/team/team_editors.h"
#include "battle/team/teams.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_upgrades.h"
#include "heroes/hero_badges.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/hero_stars.h"
#include "levelmap/stage_battles.h"
#include "levelmap/stage_models.h"
#include "pets/pet_controller.h"
#include "pets/pet_upgrades.h"
#include "player/feature_gates.h"
#include "player/user_model.h"
#include "player/wallet.h"
#include "proto/levelmap_config.pb.h"
#include "storage/config_access.h"

namespace game {

std::vector<DefeatAdvice::Advice> DefeatAdvice::Find() const {
    std::vector<Advice> found;
    const auto add = [&](Kind kind, auto canGrow) {
        for (const auto& hero : player<Teams>().GetHeroes(*model().heroFormation))
            if (hero && canGrow(*hero)) return found.push_back({kind, hero->id});
    };
    if (const HeroModel* reserve = player<TeamEditors>().FindReserve())
        found.push_back({Kind::Join, reserve->id});
    // Which skill comes with a new class is his choice: until then its place is empty.
    add(Kind::SecondSkill, [](const HeroModel& hero) { return HeroSkills::IsSecondPlaceEmpty(hero); });
    add(Kind::Dress, [this](const HeroModel& hero) { return player<GearController>().HasBetterGear(hero); });
    add(Kind::Star, [this](const HeroModel& hero) { return player<HeroStars>().CanStarUp(hero); });
    AddStones(found);
    if (const HeroModel* laggard = FindLaggard()) found.push_back({Kind::Level, laggard->id});
    AddGear(found);
    add(Kind::Skill, [this](const HeroModel& hero) { return player<HeroSkills>().CanRaiseFirst(hero); });
    if (player<FeatureGates>().IsFunctionOpen_PetTip() && CanRaisePets()) found.push_back({Kind::Pets, ""});
    return found;
}

// Whoever stands at his limit grows by a star alone, however much energy there is.
void DefeatAdvice::AddStones(std::vector<Advice>& found) const {
    for (const auto& hero : player<Teams>().GetHeroes(*model().heroFormation)) {
        if (!hero || player<HeroController>().IsHeroCanUpdateLevel(*hero) ||
            !player<HeroStars>().IsHeroCanUpdateStarLevel(hero->stars()))
            continue;
        const int32_t stage = FindStageWithStones(*hero);
        if (stage > 0) return found.push_back({.kind = Kind::Stones, .heroId = hero->id, .stageId = stage});
    }
}

// The last one that he can sweep now; 0 when there is none.
int32_t DefeatAdvice::FindStageWithStones(const HeroModel& hero) const {
    const CurrencyPriceModel price = player<HeroStars>().GetHeroStarLevelUpdateCurreny(hero);
    const auto isMissing = [&](const Torvane::Game::IntEntry& currency) {
        return !player<Wallet>().AffordSpendCurrency(currency.value(), price[currency.value()]);
    };
    for (const auto& stage : std::views::reverse(model().passedStages)) {
        const auto* row = GetConfig<Torvane::Game::PBStageConfig>(stage->stageId);
        if (row && std::ranges::any_of(row->currencyids(), isMissing) &&
            player<StageBattles>().CheckSweep(stage->stageId) == StageObstacle::None)
            return stage->stageId;
    }
    return 0;
}

// The bluntest piece that he can pay for: there, a level costs least.
void DefeatAdvice::AddGear(std::vector<Advice>& found) const {
    const GearModel* bluntest = nullptr;
    Advice advice{Kind::Gear, ""};
    for (const auto& hero : player<Teams>().GetHeroes(*model().heroFormation))
        for (int32_t place = 1; hero && place <= GearBar::MAX_GEARBAR_SLOT; ++place) {
            const auto gear = hero->Gears[place];
            if (!gear || !player<GearUpgrades>().CanGearLevelUp(*gear) ||
                (bluntest && bluntest->GearLevel <= gear->GearLevel))
                continue;
            bluntest = gear.get();
            advice.heroId = hero->id;
            advice.gearPlace = place;
        }
    if (bluntest) found.push_back(advice);
}

bool DefeatAdvice::CanRaisePets() const {
    const PetUpgrades& upgrades = player<PetUpgrades>();
    return std::ranges::any_of(
        player<PetController>().GetBattlePetFormationList(model().petFormation_PVE), [&](const auto& pet) {
            return upgrades.UpgradePetStarEnable(*pet) == PetCheckUpgradeState::UPGRADEABLE ||
                   upgrades.UpgradePetLevelEnable(*pet) == PetCheckUpgradeState::UPGRADEABLE;
        });
}

}  // namespace game
