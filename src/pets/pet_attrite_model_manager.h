#pragma once
#include <cstdint>
#include <vector>

#include "battle/engine/attribute_table.h"

namespace game {

// What the pets beside a team do for one fighter, or against him.
struct PetAttriteModelManager {
    using Ids = std::vector<int32_t>;

    AttributeTable baseNumberAttrite;
    Ids activeSkills;  // variations of skills and buffs
    Ids passiveSkills;
    Ids variationBuffs;
    Ids beforeBattleBuff;  // buffs that act from the first moment on

    // Adds what this row of PBPetAttributeConfig does; one that the tables don't know does nothing.
    void AddAttribute(int32_t petAttributeId);

    void MergeData(const PetAttriteModelManager& other) {
        const auto append = [](Ids& ids, const Ids& more) {
            ids.insert(ids.end(), more.begin(), more.end());
        };
        baseNumberAttrite.Add(other.baseNumberAttrite);
        append(activeSkills, other.activeSkills);
        append(passiveSkills, other.passiveSkills);
        append(variationBuffs, other.variationBuffs);
        append(beforeBattleBuff, other.beforeBattleBuff);
    }
};

}  // namespace game
