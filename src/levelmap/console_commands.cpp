#include <fmt/format.h>

#include <algorithm>

#include "app/app_state.h"
#include "console/shell_parser.h"
#include "engine/base/log.h"
#include "levelmap/stage_progress.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "proto/levelmap_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

// As if the player had won it and met the first of its star quests. He can go on from there.
bool PassStage(int32_t stageId, int32_t stars) {
    const auto* stage = GetConfig<PBStageConfig>(stageId);
    std::array<int32_t, 3> starIds{};
    const bool canHave = stage && stars >= 0 && stars <= int32_t(starIds.size()) &&
                         stars <= Column(stage->stagestarquestids()).Count();
    if (!canHave) {
        engine::LogError(fmt::format("Stage {} can't be passed with {} stars", stageId, stars));
        return false;
    }
    for (int32_t star = 0; star < stars; ++star)
        starIds[size_t(star)] = Column(stage->stagestarquestids()).Get(star);
    player<StageProgress>().SetPassStage(stageId, stars, starIds);
    UserModel& user = AppState::CurrentUserContext()->model();
    user.unlockedMaxDifficulty =
        std::max(user.unlockedMaxDifficulty, StageProgress::GetDifficultyOf(stageId));
    SaveUserModelOnly(user);
    return true;
}

const ConsoleCommand s_stage("stage", {.wholeNumbers = {"id", "star"}},
                             [](const ConsoleArguments& arguments) {
                                 if (AppState::CurrentUserContext())
                                     PassStage(arguments.wholeNumbers.at("id"),
                                               arguments.wholeNumbers.at("star"));
                             });

const ConsoleCommand s_stageGroup("stagegroup", {.wholeNumbers = {"id", "star"}},
                                  [](const ConsoleArguments& arguments) {
                                      const auto* land =
                                          GetConfig<PBStageGroupConfig>(arguments.wholeNumbers.at("id"));
                                      if (!AppState::CurrentUserContext() || !land) return;
                                      for (const auto& stage : Column(land->stageids()))
                                          if (!PassStage(stage.value(), arguments.wholeNumbers.at("star")))
                                              return;
                                  });

}  // namespace
}  // namespace game
