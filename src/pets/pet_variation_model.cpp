#include "pets/pet_variation_model.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/base64.h"
#include "app/weighted_draw.h"
#include "engine/base/log.h"
#include "net/parse.h"
#include "proto/pets_config.pb.h"
#include "proto/pets_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

// What can be drawn, and how likely it is. Two columns say it, as far as the shorter one reaches.
struct Lots {
    std::vector<int32_t> ids;
    std::vector<int32_t> weights;

    template <class Filter>
    Lots(const Column<IntEntry>& allIds, const Column<IntEntry>& allWeights, Filter isAllowed) {
        for (int place = 0; place < std::min(allIds.Count(), allWeights.Count()); ++place) {
            if (!isAllowed(allIds.At(place).value())) continue;
            ids.push_back(allIds.At(place).value());
            weights.push_back(allWeights.At(place).value());
        }
    }
    int32_t Draw() const {
        const int place = DrawByWeight(weights);
        return place < 0 ? PetVariationModel::NONE : ids[size_t(place)];
    }
};

Lots FindFreeGroups(const PBPetConfig& pet, const std::vector<int32_t>& taken) {
    return {Column(pet.petrandomattributeid()), Column(pet.petrandomattributeweight()), [&](int32_t id) {
                const auto* group = GetConfig<PBPetRandomAttributeConfig>(id);
                return group && group->petattributeid_size() > 0 &&
                       group->petrandomattributeweight_size() > 0 && !std::ranges::count(taken, id);
            }};
}

}  // namespace

// ------------------------------------------------------------------------------------------------- records

PetVariationModel::PetVariationModel(const PBPetVariationCollectionModel& record) {
    for (const PBPetVariationModel& stored : record.propertymodels()) {
        const int32_t order = stored.attritebute_order();
        if (order < 0 || order >= MAX_PET_PROPERTY_COUNT) {
            engine::LogWarning("pets have no variation slot " + std::to_string(order));
            continue;
        }
        if (stored.open_state() && stored.random_id() > 0 && stored.attritebute_id() > 0)
            m_slots[size_t(order)] = {stored.random_id(), stored.attritebute_id(), true, stored.lock_state()};
    }
}

PBPetVariationCollectionModel PetVariationModel::ToRecord(int32_t petId) const {
    PBPetVariationCollectionModel record;
    for (const Slot& slot : m_slots) {
        PBPetVariationModel& stored = *record.add_propertymodels();
        stored.set_pet_config_id(petId);
        stored.set_attritebute_order(record.propertymodels_size() - 1);
        stored.set_random_id(slot.randomId);
        stored.set_attritebute_id(slot.attritebuteId);
        stored.set_open_state(slot.openState);
        stored.set_lock_state(slot.lockState);
    }
    return record;
}

PetVariationModel PetVariationModel::FromText(const std::string& text) {
    PBPetVariationCollectionModel record;
    const auto bytes = FromBase64(text);
    if (bytes && Parse(*bytes, record)) return PetVariationModel(record);
    engine::LogWarning("the variations of a pet can't be read; it draws new ones");
    return {};
}

std::string PetVariationModel::ToText(int32_t petId) const {
    return ToBase64(ToRecord(petId).SerializeAsString());
}

// --------------------------------------------------------------------------------------------------- slots

int PetVariationModel::GetVariationOpenCount() const {
    return int(std::ranges::count_if(m_slots, &Slot::openState));
}

int PetVariationModel::GetVariationRefreshableCount() const {
    return int(std::ranges::count_if(m_slots, &Slot::CheckVariationRefreshState));
}

PetVariationModel::Ids PetVariationModel::GetLockVariationRandomIds() const {
    Ids ids;
    for (const Slot& slot : m_slots)
        if (slot.openState && slot.lockState) ids.push_back(slot.randomId);
    return ids;
}

bool PetVariationModel::SetLockState(int order, bool lockState) {
    if (order < 0 || order >= MAX_PET_PROPERTY_COUNT || !m_slots[size_t(order)].openState) return false;
    m_slots[size_t(order)].lockState = lockState;
    return true;
}

// --------------------------------------------------------------------------------------------------- draws

// False when no group is left; the slot stays as it was then.
bool PetVariationModel::Draw(const PBPetConfig& pet, const Ids& takenGroups, Slot& slot) {
    const int32_t group = FindFreeGroups(pet, takenGroups).Draw();
    if (group == NONE) return false;
    const auto& row = *GetConfig<PBPetRandomAttributeConfig>(group);
    const Lots gifts(Column(row.petattributeid()), Column(row.petrandomattributeweight()),
                     [](int32_t) { return true; });
    slot = {group, gifts.Draw(), true, false};
    return true;
}

void PetVariationModel::SetVariationModels(const PBPetConfig& pet, int32_t petStar) {
    const Column stars(pet.petrandomattributeneedstarlevel());
    for (int order = 0; order < std::min(stars.Count(), MAX_PET_PROPERTY_COUNT); ++order) {
        if (m_slots[size_t(order)].openState || petStar < stars.At(order).value()) continue;
        Ids taken;
        for (const Slot& slot : m_slots)
            if (slot.openState) taken.push_back(slot.randomId);
        if (!Draw(pet, taken, m_slots[size_t(order)]))
            engine::LogWarning(fmt::format("pet {} has fewer groups of variations than slots", pet.petid()));
    }
}

bool PetVariationModel::CanRollVariation(const PBPetConfig& pet) const {
    return GetVariationRefreshableCount() > 0 &&
           !FindFreeGroups(pet, GetLockVariationRandomIds()).ids.empty();
}

void PetVariationModel::RollVariation(const PBPetConfig& pet) {
    Ids taken = GetLockVariationRandomIds();
    for (Slot& slot : m_slots) {
        if (!slot.CheckVariationRefreshState()) continue;
        Draw(pet, taken, slot);
        taken.push_back(slot.randomId);
    }
}

}  // namespace game
