#include "levelmap/stage_achievements.h"

#include "app/settings.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "levelmap/stage_progress.h"
#include "native/sdks.h"
#include "player/user_context.h"

namespace game {
namespace {

constexpr int32_t LAST_STAGE_OF_FIRST_LAND = 10110;
constexpr int32_t STAGES_BETWEEN_LANDS = 100;

void ReportProgress(const std::string& achievementId, bool isDone) {
    if (achievementId.empty()) return engine::LogInfo("achievementID is null.");
    Sdks::gameService->ReportProgress(achievementId, isDone ? 100 : 0);
}

}  // namespace

void CheckCompleteStagesAchievements(UserContext& player) {
    if (engine::Device::Current().facts.platform != "Android") return;
    if (!Sdks::gameService->IsAuthenticated())
        return engine::LogInfo("The player isn't signed in to achievements");
    int32_t lastStage = LAST_STAGE_OF_FIRST_LAND;
    const std::string ids = Settings::Get("achievements.lands");
    for (const std::string_view id : engine::Split(ids, '|')) {
        ReportProgress(std::string(engine::Trim(id)), player.Get<StageProgress>().IsStagePassed(lastStage));
        lastStage += STAGES_BETWEEN_LANDS;
    }
}

}  // namespace game
