#pragma once
#include <string>
#include <vector>

#include "app/date_time.h"
#include "player/user_context.h"
#include "rewards/shuffles_reward_model.h"

namespace Torvane::Game {
class PBConvertConfig;
}

namespace game {

struct StepActivity;

// The chests that a day's walk opens: each step phase (a PBConvertFieldConfig) has one, and its steps must be
// reached. They open in the table's order, those of the last seven days too.
class StepChests : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using ConvertConfigs = std::vector<const Torvane::Game::PBConvertConfig*>;

    // The phase whose chest can be opened now, or -1.
    int32_t TowerRewardActive(DateTime selectDate);
    static int32_t HistoryRewardActive(const StepActivity& stepActivity);
    // The health value that is missing for the next chest; -1 when all are open.
    static double GetNextTowerRewardNeedHealthValue(const StepActivity& stepActivity);
    // Which of the tower's pages shows the day.
    static int32_t GetTowerStepPageIndex(const StepActivity& stepActivity);
    static std::string GetTowerRewardDesc(int32_t level);
    // Chests along a bar that fills as the day reaches them: those on that page with the steps that they
    // take, or all of them with their health value.
    struct PhaseMark {
        double needs;
        bool isReached;
        bool isCollected;
        float place = 0;  // 0 to 1
    };
    static std::vector<PhaseMark> GetPhaseMarks(const StepActivity& stepActivity);
    static std::vector<PhaseMark> GetHealthMarks(const StepActivity& stepActivity);

    // Draws what a chest holds, anew with every call.
    ShufflesRewardModel GetShufflesRewardModel(int32_t lv, const std::string& date, bool isHistory) const;
    // Marks a chest as opened.
    void CollectStepActivityReward(const std::string& collectDay, int32_t level);

    // --- the draw
    ConvertConfigs GetFilteredConvertConfigsOfField(int32_t fieldId) const;  // what his level allows
    ConvertConfigs GetConvertConfigsOfField(int32_t fieldId) const;          // what was drawn of it
    double GetRewardCurrencyCountOfStepPhase(int32_t convertId) const;
    double GetRewardedConvertCurrencyCountOfConvert(int32_t convertId) const;  // the talents' part
};

}  // namespace game
