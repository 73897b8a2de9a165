#include "steps/player_buff_texts.h"

#include "app/custom_double.h"
#include "app/percentage_custom_format.h"
#include "app/texts.h"
#include "proto/player_config.pb.h"
#include "steps/player_buffs.h"
#include "storage/config_access.h"
#include "talents/talent_effects.h"

namespace game {
namespace {

// Where a buff's steps end, and the share that it adds when it isn't raised.
std::string GetMaxSteps(int32_t id) {
    const auto* row = GetConfig<Torvane::Game::PBPlayerBuffConfig>(id);
    return CustomDouble(row ? row->playerbuffmaxsteps() : 0).ToStringFormat("N0");
}
std::string GetBaseRate(int32_t id) {
    const auto* row = GetConfig<Torvane::Game::PBPlayerBuffConfig>(id);
    return PercentageCustomFormat::ToPercentage(row ? row->playerbuffparametera() : 0);
}

// The lines of the talents' overview that tell the same.
constexpr int32_t STEP_ENERGY_LINE = 8, FIRST_STEPS_LINE = 9;

}  // namespace

std::string PlayerBuffTexts::GetTalentBuffName(int32_t id) {
    return GetText(fmt::format("playerbuff.tips.title.{}", id));
}
std::string PlayerBuffTexts::GetDisableTalentBuffName(int32_t id) {
    return GetText(fmt::format("playerbuff.tips.need.active.title.{}", id));
}
std::string PlayerBuffTexts::GetDisableTalentBuffDesc(int32_t id) {
    return GetText(fmt::format("playerbuff.tips.need.active.desc.{}", id));
}

std::string PlayerBuffTexts::GetTalentBuffDesc(int32_t id) const {
    const TalentEffects& talents = player<TalentEffects>();
    const std::string key = fmt::format("playerbuff.tips.desc.{}", id);
    switch (id) {
        case PlayerBuffs::FIRST_STEPS:
            return GetText(key, talents.GetTechOverviewValueString(FIRST_STEPS_LINE, 0), GetMaxSteps(id));
        case PlayerBuffs::BETTER_STEPS:
            return GetText(key, talents.GetTechOverviewValueString(STEP_ENERGY_LINE, 0));
        case PlayerBuffs::EARLY_STEPS:
        case PlayerBuffs::FAR_STEPS:
            return GetText(key, GetBaseRate(id), GetMaxSteps(id));
        default:
            return "UnSupport Type : " + std::to_string(id);
    }
}

std::string PlayerBuffTexts::GetTalentStepFullTitle(int32_t id) {
    switch (id) {
        case PlayerBuffs::FIRST_STEPS:
            return GetText("playerbuff.tips.maxsteps.limit.title");
        case PlayerBuffs::BETTER_STEPS:
            return GetTalentBuffName(id);
        case PlayerBuffs::EARLY_STEPS:
            return GetText("playerbuff.tips.maxsteps.limit2.title");
        case PlayerBuffs::FAR_STEPS:
            return GetText("playerbuff.tips.maxsteps.limit3.title");
        default:
            return "";
    }
}

std::string PlayerBuffTexts::GetTalentStepFullDesc(int32_t id) const {
    switch (id) {
        case PlayerBuffs::FIRST_STEPS:
            return GetText("playerbuff.tips.maxsteps.limit.desc",
                           player<TalentEffects>().GetTechOverviewValueString(FIRST_STEPS_LINE, 0),
                           GetMaxSteps(id));
        case PlayerBuffs::BETTER_STEPS:
            return GetTalentBuffDesc(id);
        case PlayerBuffs::EARLY_STEPS:
            return GetText("playerbuff.tips.maxsteps.limit2.desc", GetMaxSteps(id));
        case PlayerBuffs::FAR_STEPS:
            return GetText("playerbuff.tips.maxsteps.limit3.desc", GetMaxSteps(id));
        default:
            return "";
    }
}

}  // namespace game
