/*
 * Converts another player's team between its public records and the models that the game works
 * with. Tournament and guild records go through the same two templates, Read and Write; what
 * differs is the pet formation type and whether the shown pet is written. Places count from 1 in
 * records and from 0 in formations, and both directions shift them by one. Heroes, pets and runes
 * that can't be used are logged and left out, and the rest of the team is still read.
 */
#include "battle/team/public_team.h"

#include <fmt/format.h>

#include "app/enum_extension.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "heroes/hero_model.h"
#include "pets/pet_formation_model.h"
#include "pets/pet_model.h"
#include "proto/guild_records.pb.h"
#include "proto/heroes_records.pb.h"
#include "proto/pets_config.pb.h"
#include "proto/pets_records.pb.h"
#include "proto/runes_records.pb.h"
#include "proto/tournament_records.pb.h"
#include "runes/rune_controller.h"
#include "runes/rune_model.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

// Records of old versions don't say where a hero stands.
constexpr int32_t USUAL_POSITION = 2;

// Text that isn't a number gives 0, which Place refuses, so that hero is left out; only an empty
// text means the usual position.
int32_t ReadPosition(const std::string& text) {
    return text.empty() ? USUAL_POSITION : engine::ReadNumber<int32_t>(text).value_or(0);
}

// Positions count from 1; false for any that doesn't exist.
template <class T>
bool Place(Formation<T>& formation, T value, int32_t position) {
    // Position 1 goes to index 0. The test comes first, so 0 and negative positions never reach
    // the formation.
    return position > 0 && formation.Set(std::move(value), position - 1);
}

void LeaveOut(const char* what, int32_t id) {
    engine::LogWarning(fmt::format("{} {} doesn't fit in another player's team", what, id));
}

// Both kinds of records hold the same lists.
template <class Record>
void Read(const Record& record, PublicTeam& team) {
    for (const PBHeroPublicDataModel& data : record.heros()) {
        auto hero = HeroModel::FromPublicData(data);
        if (!hero || !Place(team.heroFormation, std::move(hero), ReadPosition(data.position())))
            LeaveOut("hero", data.heroid());
    }
    for (const PBPetPublicDataModel& data : record.pet_formations()) {
        auto pet = std::make_shared<PetModel>(data.pet_model());
        if (!pet->IsKnown() || !Place(team.petFormations, std::move(pet), data.order_id()))
            LeaveOut("pet", data.pet_model().config_id());
    }
    team.relationPets.assign(record.relation_pet_models().begin(), record.relation_pet_models().end());
    team.showPetId = record.show_pet_id();
    for (const PBRuneModel& data : record.equiping_rune_models()) {
        const auto rune = std::make_shared<RuneModel>(data);
        if (rune->IsKnown())
            team.equipingRuneModels.push_back(rune);
        else
            LeaveOut("rune", rune->configId);
    }
    // Comes after both heroes and runes have been read, because the update gets the whole team to
    // work from.
    for (const auto& hero : team.heroFormation)
        if (hero) RuneController::UpdateSocialHeroRuneProperties(team, *hero);
}

template <class Record>
void Write(const PublicTeam& team, PetFormationType petFormationType, Record& record) {
    // Empty slots are skipped, but the others keep their numbers: heroes in slots 0 and 2 are
    // written with positions 1 and 3, so reading them back leaves the same gap.
    for (int slot = 0; slot < team.heroFormation.Capacity(); ++slot)
        if (const auto& hero = team.heroFormation[slot])
            *record.add_heros() = hero->GenerateTournamentData(slot + 1);
    for (int slot = 0; slot < team.petFormations.Capacity(); ++slot) {
        if (!team.petFormations[slot]) continue;
        PBPetPublicDataModel& pet = *record.add_pet_formations();
        *pet.mutable_pet_model() = team.petFormations[slot]->ConvertToProtoBuffer();
        pet.set_order_id(slot + 1);
        pet.set_formation_type(std::string(EnumExtension::ToNameString(petFormationType)));
    }
    // Like the other lists here, this one is appended to. A record that already holds a team would
    // end up with both, so it should come in with empty lists.
    record.mutable_relation_pet_models()->Add(team.relationPets.begin(), team.relationPets.end());
    for (const auto& rune : team.equipingRuneModels)
        *record.add_equiping_rune_models() = rune->ConvertToProtoBuffer();
}

}  // namespace

// There are as many pet places as rows in PBPetFieldConfig. The reading constructors delegate to
// this one first, since Read needs the places to exist before it fills them.
PublicTeam::PublicTeam() : petFormations(GetAllConfigs<PBPetFieldConfig>().Count()) {}

PublicTeam::PublicTeam(const PBServerTournamentDataModel& record) : PublicTeam() { Read(record, *this); }
PublicTeam::PublicTeam(const PBGuildPublicDataModel& record) : PublicTeam() { Read(record, *this); }

void PublicTeam::WriteTo(PBServerTournamentDataModel& record) const {
    // The type is written into each pet's entry; Read doesn't look at it and goes by the order id
    // alone.
    Write(*this, PetFormationType::PVP, record);
    record.set_show_pet_id(showPetId);
}

// Guilds don't show the pet that stands beside the team.
void PublicTeam::WriteTo(PBGuildPublicDataModel& record) const {
    Write(*this, PetFormationType::PVE, record);
}

// Leaves out the empty places, so an index in the result doesn't tell where the pet stands. The
// models are shared with the team, not copied.
std::vector<std::shared_ptr<PetModel>> PublicTeam::GetPets() const {
    std::vector<std::shared_ptr<PetModel>> pets;
    std::ranges::copy_if(petFormations, std::back_inserter(pets),
                         [](const auto& pet) { return pet != nullptr; });
    return pets;
}

}  // namespace game
