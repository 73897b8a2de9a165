#include "pets/pet_attrite_model_manager.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "proto/pets_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

// Values of PetAttributeType.
enum : int32_t { NUMBER = 1, ACTIVE_SKILL = 2, PASSIVE_SKILL = 3, SKILL_BUFF = 4, BEFORE_BATTLE_BUFF = 5 };

}  // namespace

void PetAttriteModelManager::AddAttribute(int32_t petAttributeId) {
    const auto* row = GetConfig<Torvane::Game::PBPetAttributeConfig>(petAttributeId);
    if (!row) return engine::LogWarning(fmt::format("there is no pet attribute {}", petAttributeId));
    switch (row->petattributetype()) {
        case NUMBER:
            baseNumberAttrite[row->attributebaseid()] += row->attributebasevalue();
            break;
        case ACTIVE_SKILL:
            activeSkills.push_back(row->skillvariationid());
            break;
        case PASSIVE_SKILL:
            passiveSkills.push_back(row->skillvariationid());
            break;
        case SKILL_BUFF:
            variationBuffs.push_back(row->skillvariationid());
            break;
        case BEFORE_BATTLE_BUFF:
            beforeBattleBuff.push_back(row->petbuffid());
            break;
        default:
            engine::LogWarning(fmt::format("pet attribute {} is of no known type", petAttributeId));
    }
}

}  // namespace game
