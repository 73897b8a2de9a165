#include "steps/step_chests.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/date_time_util.h"
#include "app/fixed_rules.h"
#include "app/log_util.h"
#include "app/static_random.h"
#include "app/texts.h"
#include "app/weighted_draw.h"
#include "player/user_model.h"
#include "proto/steps_config.pb.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "talents/talent_effects.h"

namespace game {
namespace {

using Torvane::Game::PBConvertConfig;
using Torvane::Game::PBConvertFieldConfig;

constexpr double DAYS_OPEN = 7;

int32_t FindOpenPhase(const StepActivity& activity) {
    for (const PBConvertFieldConfig& phase : GetAllConfigs<PBConvertFieldConfig>())
        if (phase.convertfieldneedsteps() <= activity.totalSteps &&
            !activity.IsCollected(phase.convertfieldid()))
            return phase.convertfieldid();
    return -1;
}

std::vector<StepChests::PhaseMark> SpreadOut(std::vector<StepChests::PhaseMark> marks) {
    for (size_t i = 0; i < marks.size(); ++i) marks[i].place = float(i + 1) / float(marks.size());
    return marks;
}

}  // namespace

int32_t StepChests::TowerRewardActive(DateTime selectDate) {
    return FindOpenPhase(player<StepDays>().GetOrCreateActivity(DateTimeUtil::ToDayString(selectDate)));
}

int32_t StepChests::HistoryRewardActive(const StepActivity& stepActivity) {
    const DateTime today = AppClock::UtcNow().ToLocalTime().Date();
    const DateTime day = ParseDay(stepActivity.date).value_or(DateTime());
    return (today - day).TotalDays() >= DAYS_OPEN ? -1 : FindOpenPhase(stepActivity);
}

double StepChests::GetNextTowerRewardNeedHealthValue(const StepActivity& stepActivity) {
    for (const PBConvertFieldConfig& phase : GetAllConfigs<PBConvertFieldConfig>())
        if (!stepActivity.IsCollected(phase.convertfieldid()))
            return std::max(phase.convertfieldneedhealthvalue() - stepActivity.healthValue, 0.0);
    return -1;
}

int32_t StepChests::GetTowerStepPageIndex(const StepActivity& stepActivity) {
    return int32_t(std::ranges::count_if(FixedRules::TOWER_PAGE_LIMIT,
                                         [&](int limit) { return stepActivity.totalSteps >= limit; }));
}

std::string StepChests::GetTowerRewardDesc(int32_t level) {
    return GetText(fmt::format("health.reward.box.{}", level));
}

std::vector<StepChests::PhaseMark> StepChests::GetPhaseMarks(const StepActivity& stepActivity) {
    std::vector<PhaseMark> marks;
    for (const int32_t id : FixedRules::TOWER_CONVERT_STEPS_IDS[size_t(GetTowerStepPageIndex(stepActivity))])
        if (const auto* phase = GetConfig<PBConvertFieldConfig>(id))
            marks.push_back({double(phase->convertfieldneedsteps()),
                             stepActivity.totalSteps >= phase->convertfieldneedsteps(),
                             stepActivity.IsCollected(id)});
    return SpreadOut(std::move(marks));
}

std::vector<StepChests::PhaseMark> StepChests::GetHealthMarks(const StepActivity& stepActivity) {
    std::vector<PhaseMark> marks;
    for (const PBConvertFieldConfig& phase : GetAllConfigs<PBConvertFieldConfig>())
        marks.push_back({phase.convertfieldneedhealthvalue(),
                         stepActivity.healthValue >= phase.convertfieldneedhealthvalue(),
                         stepActivity.IsCollected(phase.convertfieldid())});
    return SpreadOut(std::move(marks));
}

StepChests::ConvertConfigs StepChests::GetFilteredConvertConfigsOfField(int32_t fieldId) const {
    ConvertConfigs allowed;
    const auto* phase = GetConfig<PBConvertFieldConfig>(fieldId);
    if (!phase) return allowed;
    for (const auto& entry : Column(phase->convertids())) {
        const auto* reward = GetConfig<PBConvertConfig>(entry.value());
        if (reward && model().UserLevel() >= reward->convertneedplayerlevel()) allowed.push_back(reward);
    }
    return allowed;
}

StepChests::ConvertConfigs StepChests::GetConvertConfigsOfField(int32_t fieldId) const {
    const auto* phase = GetConfig<PBConvertFieldConfig>(fieldId);
    ConvertConfigs left = GetFilteredConvertConfigsOfField(fieldId), drawn;
    for (int32_t i = 0; phase && i < phase->convertnum(); ++i) {
        std::vector<int32_t> weights;
        for (const PBConvertConfig* reward : left) weights.push_back(reward->convertweight());
        const int place = left.empty() ? -1 : DrawByWeight(weights);
        if (place < 0) {
            LogUtil::LogInfo(LogUtil::ALL, "GetConvertConfigOfField RandomGetConvertConfig() reutrn null");
            break;  // nothing is left, however many a table asks for
        }
        drawn.push_back(left[size_t(place)]);
        left.erase(left.begin() + place);
    }
    return drawn;
}

double StepChests::GetRewardCurrencyCountOfStepPhase(int32_t convertId) const {
    const auto* reward = GetConfig<PBConvertConfig>(convertId);
    if (!reward) return 0;
    const TalentEffects& talents = player<TalentEffects>();
    const int32_t drawn =
        StaticRandom::Next(reward->converttocurrencynummin(), reward->converttocurrencynummax());
    return (drawn + talents.GetRewardedConvertValueByTech(convertId, TalentType::ConvertBonus)) *
           (1 + talents.GetRewardedConvertValueByTech(convertId, TalentType::ConvertFactor));
}

double StepChests::GetRewardedConvertCurrencyCountOfConvert(int32_t convertId) const {
    const TalentEffects& talents = player<TalentEffects>();
    return talents.GetRewardedConvertValueByTech(convertId, TalentType::ConvertBonus) *
           (1 + talents.GetRewardedConvertValueByTech(convertId, TalentType::ConvertFactor));
}

ShufflesRewardModel StepChests::GetShufflesRewardModel(int32_t lv, const std::string& date,
                                                       bool isHistory) const {
    ShufflesRewardModel chest{.lv = lv, .date = date, .history = isHistory, .rewards = {}};
    for (const PBConvertConfig* reward : GetConvertConfigsOfField(lv))
        chest.rewards.push_back({Reward::RewardType::Currency, reward->converttocurrencyid(),
                                 GetRewardCurrencyCountOfStepPhase(reward->convertid())});
    return chest;
}

void StepChests::CollectStepActivityReward(const std::string& collectDay, int32_t level) {
    StepDays& days = player<StepDays>();
    StepActivity* const activity = days.GetStepActivityOfDate(collectDay);
    if (!activity) return;
    activity->Collect(level);
    days.SaveStepActivities();
    days.CopyStepActivityToAllStepActivities(*activity);
}

}  // namespace game
