/*
 * Moves a user's pets, fragments and formation places between UserModel, the database and the user
 * record. Load and Read collect lists and then sort them into the model; Save and Write go the
 * opposite way, so whatever one side stores the other has to restore. Pets that can't take part
 * travel along in UnknownPets on both paths. The rest of the program gets at the four functions
 * through STORED_PETS.
 */
#include <fmt/format.h>

#include "engine/base/log.h"
#include "pets/pet_formation_model.h"
#include "pets/pet_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/pets_records.pb.h"
#include "proto/user_record.pb.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;
using Places = std::optional<PetFormation>;

// Pets that this version doesn't know, and a second one of a kind, are kept without taking part in the game.
void SortIn(UserModel& model, const UserModel::List<PetModel>& pets) {
    model.PetModels.clear();
    model.UnknownPets.clear();
    for (const auto& pet : pets) {
        // The first of a kind takes part, so the order of the list decides; a later one goes to
        // UnknownPets.
        if (pet->IsKnown() && !model.PetModels.contains(pet->configId)) {
            model.PetModels[pet->configId] = pet;
            continue;
        }
        engine::LogWarning(fmt::format("pet {} of kind {} is left out", pet->uuid, pet->configId));
        model.UnknownPets.push_back(pet);
    }
}

void SortIn(UserModel& model, const UserModel::List<PetFragmentModel>& stocks) {
    model.FragmentModels.clear();
    // Unlike with pets, the last stock of an id replaces earlier ones, and the tables aren't
    // asked.
    for (const auto& stock : stocks) model.FragmentModels[stock->id] = stock;
}

// Points into the model, so that PutPlace can fill a formation that is still empty. Null covers
// None and stored numbers outside the enum.
Places* FindFormation(UserModel& model, PetFormationType type) {
    switch (type) {
        case PetFormationType::PVE:
            return &model.petFormation_PVE;
        case PetFormationType::PVP:
            return &model.petFormation_PVP;
        case PetFormationType::DARK_RUSH:
            return &model.petFormation_DarkRush;
        default:
            return nullptr;
    }
}

void PutPlace(UserModel& model, PetFormationModel place) {
    Places* formation = FindFormation(model, place.formationType);
    // The first place of a type brings in the whole default formation, so places without a row
    // keep their defaults: with only place 2 stored, slot 1 gets it and the others stay without
    // pets.
    if (formation && !*formation) *formation = GetDefaultPetFormation(place.formationType);
    // Read now, because place is moved from below and the warning still needs the number.
    const int index = place.GetFormationIndex();
    if (!formation || !(*formation)->Set(std::make_shared<PetFormationModel>(std::move(place)), index))
        engine::LogWarning(fmt::format("no pet formation has a place {}", index + 1));
}

void AddPlaces(const Places& formation, std::vector<DBPetFormationModel>& rows) {
    // A formation that is absent gives no rows; it is tested before Capacity() is called on it.
    for (int slot = 0; formation && slot < formation->Capacity(); ++slot)
        if (const auto& place = (*formation)[slot]) rows.push_back(place->ToDBModel());
}

template <class Records>
void WritePlaces(const Places& formation, Records* records) {
    for (int slot = 0; formation && slot < formation->Capacity(); ++slot)
        if (const auto& place = (*formation)[slot]) *records->Add() = place->ConvertToProtoBuffer();
}

// --- the feature

void Save(const UserModel& model) {
    SaveRows(model, model.PetModels);
    SaveRows(model, model.UnknownPets);
    SaveRows(model, model.FragmentModels);
    std::vector<DBPetFormationModel> places;
    // All three kinds fit in one list without clashing: their first places have the keys 101, 201
    // and 301.
    for (const Places* formation :
         {&model.petFormation_PVE, &model.petFormation_PVP, &model.petFormation_DarkRush})
        AddPlaces(*formation, places);
    (void)DBController::UpdateOrInsertAll(model.Id, places);
}

void Load(UserModel& model, UserRows& rows) {
    UserModel::List<PetModel> pets;
    LoadList<DBPetModel>(pets, rows);
    SortIn(model, pets);
    UserModel::List<PetFragmentModel> stocks;
    LoadList<DBPetFragmentModel>(stocks, rows);
    SortIn(model, stocks);
    // This goes past SetPetId, so the stored pet and purchase state are taken as they are,
    // whatever the player's level.
    for (const auto& row : rows.All<DBPetFormationModel>()) PutPlace(model, PetFormationModel(row));
}

void Write(const UserModel& model, PBUserModel& record) {
    // Pets that take part are written first, so that a second one of a kind stays behind them for
    // SortIn.
    for (const auto& [id, pet] : model.PetModels) *record.add_pet_models() = pet->ConvertToProtoBuffer();
    WriteRecords(model.UnknownPets, record.mutable_pet_models());
    for (const auto& [id, stock] : model.FragmentModels)
        *record.add_pet_fragment_models() = stock->ConvertToProtoBuffer();
    WritePlaces(model.petFormation_PVE, record.mutable_pet_formation_pve());
    WritePlaces(model.petFormation_PVP, record.mutable_pet_formation_pvp());
    WritePlaces(model.petFormation_DarkRush, record.mutable_pet_formation_dark_rush());
}

void Read(const PBUserModel& record, UserModel& model) {
    UserModel::List<PetModel> pets;
    ReadRecords(record.pet_models(), pets);
    SortIn(model, pets);
    UserModel::List<PetFragmentModel> stocks;
    ReadRecords(record.pet_fragment_models(), stocks);
    SortIn(model, stocks);
    // Each place is filed by its own formation_type, not by the list that it came in.
    for (const auto* places :
         {&record.pet_formation_pve(), &record.pet_formation_pvp(), &record.pet_formation_dark_rush()})
        for (const auto& place : *places) PutPlace(model, PetFormationModel(place));
}

}  // namespace

const StoredFeature STORED_PETS{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
