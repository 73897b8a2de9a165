#include "packer/rival_packer.h"

#include "battle/team/attribute_tables.h"
#include "engine/base/virtual_device.h"
#include "gear/gear_model.h"
#include "heroes/hero_model.h"
#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/table_packer.h"
#include "proto/battle_config.pb.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/heroes_records.pb.h"
#include "proto/messages.pb.h"
#include "proto/server_config.pb.h"
#include "proto/tournament_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace packer {
namespace {

using namespace Torvane::Game;
using game::Column;
using game::GearModel;
using game::GetAllConfigs;
using game::GetConfig;
using game::HeroModel;

// An id that is the same whenever the tables are: what hasn't changed isn't packed anew.
std::string MakeId() {
    engine::Dice& dice = engine::Device::Current().GetDice();
    return fmt::format("{:08x}-0000-4000-8000-{:06x}{:06x}", dice.Int(1, 1 << 30), dice.Int(0, 1 << 24),
                       dice.Int(0, 1 << 24));
}

// How many stars heroes have at this level of their player. Few can pay for one as soon as they may.
int FindStars(int playerLevel) {
    constexpr int LATE = 6;  // levels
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
    for (int level = 0; level < playerLevel / 2; ++level) gear->UpdateGearLevel();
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

}  // namespace

std::string PackRivals(const CsvFile& rivals, Faults& faults) {
    PBServerRivalDatabase table;
    table.ParseFromString(PackTable(rivals, "PBServerRival", faults));
    marchlit::protobuf::AdminAddBotsRequest request;
    for (int i = 0; i < table.configs_map_size(); ++i) {
        const PBServerRival& rival = table.configs_map(i).value();
        // His own dice, so that a change of one rival leaves the others alone.
        engine::VirtualDevice device(uint64_t(rival.rivalid()));
        const engine::DeviceScope scope(device);
        PBServerTournamentDataModel team;
        team.mutable_profile()->set_username(rival.rivalname());
        team.mutable_profile()->set_userlevel(rival.playerlevel());
        double power = 0;
        for (const auto& place : Column(rival.heroids())) {
            const int position = place.key() + 1;
            const auto* open = GetConfig<PBBattlePositionConfig>(position);
            if (open && open->minplayerlevel() > rival.playerlevel()) continue;
            const auto* config = GetConfig<PBHeroConfig>(place.value());
            if (!config) {
                faults.Add(rivals.GetPath(), rivals.GetRows()[size_t(i)].line,
                           fmt::format("HeroIDs: PBHeroConfig has no {}", place.value()));
                continue;
            }
            const std::unique_ptr<HeroModel> hero = MakeHero(*config, rival.playerlevel());
            if (team.heros_size() == 0) team.mutable_profile()->set_useravatar(hero->photograph());
            *team.add_heros() = hero->GenerateTournamentData(position);
            power += hero->Power();
        }
        auto& bot = *request.add_bots();
        bot.set_shortid(
            std::to_string(2'000'000 + rival.rivalid() * 613));  // seven digits; members have eight
        bot.set_username(rival.rivalname());
        bot.set_country(rival.country());
        bot.set_isbot(true);
        bot.set_power(int(power));
        bot.set_max_power(int(power));
        bot.set_data(team.SerializeAsString());
    }
    return request.SerializeAsString();
}

}  // namespace packer
