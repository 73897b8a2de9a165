#include "tutorial/story_controller.h"

#include <fmt/format.h>

#include "analytics/analytics_manager.h"
#include "app/identifies.h"
#include "app/settings.h"
#include "app/static_random.h"
#include "battle/battle_type.h"
#include "player/dialogs.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/levelmap_config.pb.h"
#include "proto/story_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tutorial/page_paths.h"

namespace game {
namespace {

using Torvane::Game::PBPlotConfig;
using Torvane::Game::PBStageConfig;

constexpr size_t LONGEST_STORY = 200;  // a chain that returns to itself ends there

DailogTask MakeTask(const PBPlotConfig& line) {
    return {.HighLightCharacterIndex = line.focuscharacterposition(),
            .EventType = line.ploteventtype(),
            .EndType = line.plotendtype(),
            .HueType = line.huetype(),
            .PopupEvent = line.popupevent(),
            .CharacterIds = {line.plotcharacteraid(), line.plotcharacterbid()},
            .CharacterResrouceIds = {line.plotcharacteraexpression(), line.plotcharacterbexpression()},
            .IllustrationResource = line.illustrationeventresource(),
            .SubtitleKey = fmt::format("plog.dailog.{}", line.plotid()),
            .BackgoundReferences = line.backgroundimage(),
            .DelayTime = line.ploteventdelay(),
            .id = std::to_string(line.plotid())};
}

// Of a stage's stories only the first is told.
template <class Entries>
int32_t PickPlotStartId(const Entries& plots) {
    return Column(plots).Get(0);
}

void ForgetName() { AppState::CurrentUserContext()->model().userName.clear(); }

}  // namespace

std::vector<DailogTask> StoryController::GenAllTaskOfAPlot(int32_t plotId) {
    std::vector<DailogTask> tasks;
    for (const auto* line = GetConfig<PBPlotConfig>(plotId); line && tasks.size() < LONGEST_STORY;
         line = GetConfig<PBPlotConfig>(line->nextplotid()))
        tasks.push_back(MakeTask(*line));
    return tasks;
}

void StoryController::Run(int32_t plotId, StoryMode mode, const Continuation& next) {
    std::vector<DailogTask> tasks;
    if (plotId > 0 && !Settings::IsOn("tutorial.skip")) tasks = GenAllTaskOfAPlot(plotId);
    if (tasks.empty()) {
        if (next) next();
        return;
    }
    ItemMap parameters;
    parameters.Set(Identifies::PLOT_TASKS, std::move(tasks));
    parameters.Set("CALLBACK", next);
    parameters.Set("MODEL", mode);
    Dialogs::Current().OpenPage(PagePaths::Story, parameters, true);
}

void StoryController::RunStoryAtGameStarting(int32_t plotId, const Continuation& starting,
                                             const Continuation& normal) {
    UserModel& user = AppState::CurrentUserContext()->model();
    if (user.flagModel.showStartingStory_Ever || Settings::IsOn("tutorial.skip")) {
        if (normal) normal();
        return;
    }
    ForgetName();
    Run(plotId, StoryMode::START, starting);
    user.ABTestFlag = StaticRandom::Next(1, 3);
    AnalyticsManager::LogFTUEEvent(user.ABTestFlag == 1 ? AnalyticsFlags::FTUE_A_quest_exp
                                                        : AnalyticsFlags::FTUE_B_quest_exp);
}

void StoryController::RunStoryAtGameFirstBattle(int32_t plotId, const Continuation& next) {
    ForgetName();
    Run(plotId, StoryMode::START, next);
}

void StoryController::RunStoryBefroeBattle(BattleType battleType, int32_t stageId, const Continuation& next) {
    const auto* stage = battleType == BattleType::PVE ? GetConfig<PBStageConfig>(stageId) : nullptr;
    Run(stage ? PickPlotStartId(stage->prewarplotid()) : 0, StoryMode::BATTLE, next);
}

void StoryController::RunStoryAfterBattle(int32_t stageId, const Continuation& next) {
    const auto* stage = GetConfig<PBStageConfig>(stageId);
    Run(stage ? PickPlotStartId(stage->postwarplotid()) : 0, StoryMode::BATTLE, next);
}

void StoryController::RunStoryInClearAnimation(int32_t stageGroupId, const Continuation& next) {
    const auto* land = GetConfig<Torvane::Game::PBStageGroupConfig>(stageGroupId);
    Run(land ? land->afterdownplotid() : 0, StoryMode::CLEAR_UP, next);
}

void StoryController::RunStoryAtTutorial(int32_t plotId, const Continuation& next) {
    Run(plotId, StoryMode::TUTORIAL, next);
}

void StoryController::RunStoryInTutorialPart2(int32_t plotId, const Continuation& next) {
    Run(plotId, StoryMode::CLEAR_UP, next);
}

}  // namespace game
