#include "rehearsal/rival_team.h"

#include <algorithm>

#include "battle/team/public_team.h"
#include "engine/base/device.h"
#include "engine/base/dice.h"
#include "gear/gear_model.h"
#include "heroes/hero_model.h"
#include "pets/pet_model.h"
#include "proto/battle_config.pb.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/pets_config.pb.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_controller.h"
#include "runes/rune_model.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace rehearsal {
namespace {

using namespace Torvane::Game;
using game::Column;
using game::GearModel;
using game::GetAllConfigs;
using game::GetConfig;
using game::HeroModel;
using game::PetModel;
using game::PublicTeam;
using game::RuneModel;

// Few players can pay for something as soon as they may have it.
constexpr int LATE = 6;  // levels

// An id that is the same whenever the tables are: what hasn't changed isn't packed anew.
std::string MakeId() {
    engine::Dice& dice = engine::Device::Current().GetDice();
    return fmt::format("{:08x}-0000-4000-8000-{:06x}{:06x}", dice.Int(1, 1 << 30), dice.Int(0, 1 << 24),
                       dice.Int(0, 1 << 24));
}

// How many stars heroes have at this level of their player.
int FindStars(int playerLevel) {
    int stars = 1;
    for (const auto& row : GetAllConfigs<PBHeroStarLevelCoefficientConfig>())
        if (row.heroupstarneedplayerlevel() + LATE <= playerLevel) stars = row.herostarlevel() + 1;
    return std::min(stars, GetAllConfigs<PBHeroStarLevelCoefficientConfig>().Count());
}

// The best piece for a place that a player of this level has found.
std::shared_ptr<GearModel> FindGear(int gearType, const HeroModel& hero, int playerLevel) {
    const int quality = std::min(playerLevel / 22, 5);
    const PBGearConfig* best = nullptr;
    for (const auto& row : GetAllConfigs<PBGearConfig>())
        if (row.geartypeid() == gearType && row.gearqualitylevel() <= quality &&
            (row.gearclasstypeid() == 0 || row.gearclasstypeid() == hero.classTypeId()) &&
            (!best || row.gearqualitylevel() > best->gearqualitylevel()))
            best = &row;
    if (!best) return nullptr;
    auto gear = std::make_shared<GearModel>(best->gearid(), MakeId());
    // A piece that has come to its limit gets another star.
    while (gear->GearLevel <= playerLevel / 2) {
        const auto* star = GetConfig<PBGearStarLevelCoefficientConfig>(gear->GearStarLevel);
        if (star && gear->GearLevel >= star->gearstarlimitgearlevel()) gear->UpdateGearStarLevel();
        gear->UpdateGearLevel();
    }
    return gear;
}

// The highest level of a skill that the hero can have learned.
int RaiseActiveSkill(int skillId, const HeroModel& hero) {
    for (const auto* skill = GetConfig<PBActiveSkillConfig>(skillId); skill;) {
        skillId = skill->activeskillid();
        const auto* next = GetConfig<PBActiveSkillConfig>(skill->rearactiveskillid());
        const bool isOpen = next && next != skill && next->upgradeskillneedherolevel() <= hero.level &&
                            next->upgradeskillneedherostarlevel() <= hero.stars();
        skill = isOpen ? next : nullptr;
    }
    return skillId;
}
int RaisePassiveSkill(int skillId, const HeroModel& hero) {
    for (const auto* skill = GetConfig<PBPassiveSkillConfig>(skillId); skill;) {
        skillId = skill->passiveskillid();
        const auto* next = GetConfig<PBPassiveSkillConfig>(skill->rearpassiveskillid());
        skill = next != skill && skill->upgradeskillneedherolevel() <= hero.level ? next : nullptr;
    }
    return skillId;
}

void Learn(HeroModel& hero) {
    hero.GenMissingPassiveSkills();
    for (int place = 0; place < hero.PassiveSkillsCount(); ++place)
        hero.ReplacePassiveSkill(place, RaisePassiveSkill(hero.GetPassiveSkill(place), hero), false);
    // The second place is for a skill of his class, which he chooses.
    if (const auto* heroClass = hero.classConfig(); heroClass && hero.GetInitialSkill(1) == 0) {
        const Column choice(heroClass->secondactiveskillid());
        if (!choice.IsEmpty())
            hero.EquipInitialSkill(
                1, choice.At(engine::Device::Current().GetDice().Int(0, choice.Count())).value());
    }
    for (int place = 0; place < hero.InitialSkillSlotCount(); ++place)
        if (hero.GetInitialSkill(place) > 0)
            hero.EquipInitialSkill(place, RaiseActiveSkill(hero.GetInitialSkill(place), hero));
}

std::unique_ptr<HeroModel> MakeHero(const PBHeroConfig& config, int playerLevel) {
    auto hero = std::make_unique<HeroModel>(MakeId(), config);
    for (int stars = FindStars(playerLevel); hero->stars() < stars;) {
        const auto* row = GetConfig<PBHeroStarLevelCoefficientConfig>(hero->stars());
        const auto* heroClass = hero->classConfig();
        if (row && row->changeclass() == 1 && heroClass && heroClass->changeclassid_size() > 0) {
            const int classes = Column(heroClass->changeclassid()).Count();
            const int chosen = engine::Device::Current().GetDice().Int(0, classes);
            hero->TransferClass(Column(heroClass->changeclassid()).At(chosen).value());
        }
        hero->Starup(1, false);
    }
    const auto* stars = GetConfig<PBHeroStarLevelCoefficientConfig>(hero->stars());
    hero->Test_SetLevel(std::min(playerLevel, stars ? stars->herostarlimitherolevel() : playerLevel));
    Learn(*hero);
    hero->UnlockGearSlot();
    for (const auto& place : GetAllConfigs<PBGearFieldConfig>())
        if (hero->Gears.CheckLocationUnlock(place.gearfieldid()))
            if (auto gear = FindGear(place.geartypeid(), *hero, playerLevel))
                hero->SuitUpGear(gear, place.gearfieldid(), false);
    hero->UpdateHoerModelCache();
    return hero;
}

// Slots open with the hero's stars. No two of a hero's runes are of one kind.
void AddRunes(const HeroModel& hero, int playerLevel, PublicTeam& team) {
    const int quality = std::min(1 + playerLevel / 30, 4), level = std::min(1 + playerLevel / 12, 10);
    std::vector<int> taken;  // kinds, and those that don't go with them
    for (const auto& slot : GetAllConfigs<PBGlyphFieldConfig>()) {
        if (hero.stars() < slot.glyphfieldneedherostarlevel()) continue;
        std::vector<int> fitting;
        for (const auto& row : GetAllConfigs<PBGlyphConfig>()) {
            if (row.glyphquality() != quality || row.glyphlevel() != level) continue;
            const RuneModel rune(row.glyphid());
            if (!RuneModel::CheckRuneExpType(row) && rune.CompareWithFieldConfig(slot) &&
                rune.CompareWithHeroClassType(hero.classTypeId()) &&
                !std::ranges::count(taken, row.glyphtypeid()))
                fitting.push_back(row.glyphid());
        }
        if (fitting.empty()) continue;
        const int chosen = engine::Device::Current().GetDice().Int(0, int(fitting.size()));
        const auto rune = std::make_shared<RuneModel>(fitting[size_t(chosen)]);
        rune->id = MakeId();
        rune->Equip(hero.id, slot.glyphfieldid());
        taken.push_back(rune->config()->glyphtypeid());
        for (const auto& other : Column(rune->config()->mutexglyphid())) taken.push_back(other.value());
        team.equipingRuneModels.push_back(rune);
    }
}

// Better pets join whoever has come further.
std::shared_ptr<PetModel> MakePet(int playerLevel, std::vector<int>& taken) {
    std::vector<int> possible;
    for (const auto& row : GetAllConfigs<PBPetConfig>())
        if (row.petquality() <= 1 + playerLevel / 25 && !std::ranges::count(taken, row.petid()))
            possible.push_back(row.petid());
    if (possible.empty()) return nullptr;
    const int chosen = engine::Device::Current().GetDice().Int(0, int(possible.size()));
    const auto pet = std::make_shared<PetModel>(possible[size_t(chosen)]);
    pet->uuid = MakeId();
    const PBPetStarLevelCoefficientConfig* star = nullptr;
    while ((star = GetConfig<PBPetStarLevelCoefficientConfig>(pet->PetStar())) &&
           star->petupstarneedplayerlevel() + LATE <= playerLevel)
        pet->UpgradeStar(1, -1);
    if (star) pet->growLevel = std::min(playerLevel, star->petstarlimitpetlevel()) - 1;
    taken.push_back(pet->configId);
    return pet;
}

// Places that cost gems are bought later than they could be.
void AddPets(int playerLevel, PublicTeam& team) {
    for (const auto& place : GetAllConfigs<PBPetFieldConfig>()) {
        const int late = place.petfieldprice() > 0 ? LATE : 0;
        if (place.petfieldneedplayerlevel() + late > playerLevel) continue;
        team.petFormations.Set(MakePet(playerLevel, team.relationPets), place.petfieldid() - 1);
    }
    if (!team.relationPets.empty()) team.showPetId = team.relationPets.front();
}

}  // namespace

PublicTeam MakeTeam(const std::vector<int>& heroIds, int playerLevel) {
    PublicTeam team;
    for (int slot = 0; slot < std::min(team.heroFormation.Capacity(), int(heroIds.size())); ++slot) {
        const auto* open = GetConfig<PBBattlePositionConfig>(slot + 1);
        const auto* config = GetConfig<PBHeroConfig>(heroIds[size_t(slot)]);
        if (!config || (open && open->minplayerlevel() > playerLevel)) continue;
        team.heroFormation[slot] = MakeHero(*config, playerLevel);
        AddRunes(*team.heroFormation[slot], playerLevel, team);
        game::RuneController::UpdateSocialHeroRuneProperties(team, *team.heroFormation[slot]);
    }
    AddPets(playerLevel, team);
    return team;
}

}  // namespace rehearsal
