#include "heroes/passive_skills.h"

#include "proto/battle_config.pb.h"
#include "storage/config_access.h"

namespace game {

int32_t Util::GetTotalPowerOfSkills(std::span<const int32_t> skillIDs) {
    int32_t total = 0;
    for (const int32_t id : skillIDs) {
        const auto* skill = id > 0 ? GetConfig<Torvane::Game::PBPassiveSkillConfig>(id) : nullptr;
        if (skill) total += skill->passiveskillweight();
    }
    return total;
}

}  // namespace game
