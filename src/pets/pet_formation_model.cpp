/*
 * Turns a place beside a team into a stored row or a proto record and back, and decides whether a
 * pet may stand there. Rows pack type and place into one key, while records carry the type by
 * name. Price and level are looked up in PBPetFieldConfig by orderId, so a place itself keeps only
 * its pet and whether it is bought.
 */
#include "pets/pet_formation_model.h"

#include <algorithm>

#include "app/enum_extension.h"
#include "proto/pets_config.pb.h"
#include "proto/pets_records.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using Torvane::Game::PBPetFieldConfig;
using Torvane::Game::PBPetFormationModel;

constexpr int32_t ROWS_PER_TYPE = 100;  // the stored key is type * 100 + place

}  // namespace

PetFormationModel::PetFormationModel(int32_t orderId, PetFormationType formationType)
    : orderId(orderId), formationType(formationType) {
    // A missing row also gives a price of 0, so without the row check a place outside the table
    // would start as bought.
    purchasedState = GetConfig<PBPetFieldConfig>(orderId) && GetPurchasePrice() <= 0;
}

PetFormationModel::PetFormationModel(const DBPetFormationModel& row)
    : orderId(row.orderId % ROWS_PER_TYPE),
      formationType(PetFormationType(row.orderId / ROWS_PER_TYPE)),
      petId(row.petId),
      purchasedState(row.purchaseState) {}

// Beyond the range of the stored key, it is no place of any formation, and nobody takes it in.
PetFormationModel::PetFormationModel(const PBPetFormationModel& record)
    : orderId(std::clamp(record.order(), 0, ROWS_PER_TYPE - 1)),
      formationType(EnumExtension::ToEnum(record.formation_type(), PetFormationType::None)),
      petId(record.pet_id()),
      purchasedState(record.purchased_state()) {}

// PVP place 3 becomes 2 * 100 + 3 = 203; the row constructor gets back 203 / 100 = 2 and 203 % 100
// = 3.
DBPetFormationModel PetFormationModel::ToDBModel() const {
    return {int32_t(formationType) * ROWS_PER_TYPE + orderId, petId, purchasedState};
}

PBPetFormationModel PetFormationModel::ConvertToProtoBuffer() const {
    PBPetFormationModel record;
    record.set_order(orderId);
    record.set_pet_id(petId);
    record.set_purchased_state(purchasedState);
    record.set_formation_type(std::string(EnumExtension::ToNameString(formationType)));
    return record;
}

bool PetFormationModel::CheckLockState(int32_t userLevel) const {
    const auto* field = GetConfig<PBPetFieldConfig>(orderId);
    return field && userLevel < field->petfieldneedplayerlevel();
}

double PetFormationModel::GetPurchasePrice() const {
    const auto* field = GetConfig<PBPetFieldConfig>(orderId);
    return field ? field->petfieldprice() : 0;
}

// A refused change leaves petId as it was and reports nothing; emptying the place passes the same
// check.
void PetFormationModel::SetPetId(const std::string& id, int32_t userLevel) {
    if (purchasedState && !CheckLockState(userLevel)) petId = id;
}

PetFormation GetDefaultPetFormation(PetFormationType formationType) {
    // There is one slot per table row, and slot + 1 is looked up as the row's id, so the ids have
    // to run 1, 2, 3 and so on.
    PetFormation formation(GetAllConfigs<PBPetFieldConfig>().Count());
    for (int slot = 0; slot < formation.Capacity(); ++slot)
        formation[slot] = std::make_shared<PetFormationModel>(slot + 1, formationType);
    return formation;
}

}  // namespace game
