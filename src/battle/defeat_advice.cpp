#include "battle/defeat_advice.h"

#include <algorithm>

#include "battle/team/team_editors.h"
#include "battle/team/teams.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_upgrades.h"
#include "heroes/hero_badges.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/hero_stars.h"
#include "pets/pet_controller.h"
#include "pets/pet_upgrades.h"
#include "player/feature_gates.h"
#include "player/user_model.h"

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
    if (const HeroModel* laggard = FindLaggard()) found.push_back({Kind::Level, laggard->id});
    AddGear(found);
    add(Kind::Skill, [this](const HeroModel& hero) { return player<HeroSkills>().CanRaiseFirst(hero); });
    if (player<FeatureGates>().IsFunctionOpen_PetTip() && CanRaisePets()) found.push_back({Kind::Pets, ""});
    return found;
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
