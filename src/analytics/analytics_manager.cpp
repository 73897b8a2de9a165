#include "analytics/analytics_manager.h"

#include "app/app_state.h"
#include "app/settings.h"
#include "engine/base/static_state.h"
#include "native/sdks.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/user_context.h"
#include "player/user_model.h"

namespace game {
namespace {

constexpr int32_t FIRST_STAGE = 10101, LAST_STAGE = 10106;

bool s_isStarted = false;
const engine::StaticState s_analyticsManagerState(engine::StaticState::OfProcess, s_isStarted);

UserModel* GetPlayer() {
    return AppState::CurrentUserContext() ? &AppState::CurrentUserContext()->model() : nullptr;
}

}  // namespace

void AnalyticsManager::LogEvent(const std::string& eventName, const Parameters& parameters) {
    if (!std::exchange(s_isStarted, true))
        Sdks::analytics->Start(
            Settings::Get(Settings::IsOn("app.development") ? "analytics.developmentKey" : "analytics.key"));
    Sdks::analytics->LogEvent(eventName, parameters);
    if (AppState::IsAnalyticsServiceAvailable) Sdks::secondAnalytics->LogEvent(eventName, parameters);
}

void AnalyticsManager::LogEvent(AnalyticsFlags event, const Parameters& parameters) {
    LogEvent(std::string(EnumExtension::ToNameString(event)), parameters);
}

void AnalyticsManager::LogFTUEEvent(AnalyticsFlags event, const Parameters& parameters) {
    if (IsBeenTracked(event)) return;
    LogEvent(event, parameters);
    CompleteTrack(event);
}

void AnalyticsManager::LogFTUEOperationEvent(AnalyticsFlags event) {
    UserModel* player = GetPlayer();
    if (!player || !player->flagModel.ftueTrackEnable || player->flagModel.ftueTrackFinish ||
        !IsBeenTracked(AnalyticsFlags::FTUE_tutorial_completed))
        return;
    LogEvent(event);
    player->flagModel.ftueTrackFinish = true;
    STORED_FLAGS.save(*player);
}

void AnalyticsManager::LogFTUEOperationLevelClick(int32_t stageId) {
    if (stageId < FIRST_STAGE || stageId > LAST_STAGE) return;
    const int32_t first = int32_t(AnalyticsFlags::FTUE_1st_stage_10101_clicked);
    LogFTUEOperationEvent(AnalyticsFlags(first + stageId - FIRST_STAGE));
}

void AnalyticsManager::EnableAfterTutorialOperationTrack() {
    UserModel* player = GetPlayer();
    if (!player || std::exchange(player->flagModel.ftueTrackEnable, true)) return;
    STORED_FLAGS.save(*player);
}

bool AnalyticsManager::IsBeenTracked(AnalyticsFlags event) {
    UserModel* player = GetPlayer();
    const bool* isTracked = player ? player->analyticsFlags.Find(int32_t(event)) : nullptr;
    return isTracked && *isTracked;
}

void AnalyticsManager::SetTrack(AnalyticsFlags event, bool isTracked) {
    UserModel* player = GetPlayer();
    if (!player) return;
    player->analyticsFlags[int32_t(event)] = isTracked;
    STORED_ANALYTICS.save(*player);
}

}  // namespace game
