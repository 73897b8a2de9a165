#pragma once
#include <string>
#include <utility>
#include <vector>

#include "analytics/analytics_flags.h"

namespace game {

// Tells the makers how the game is played, through two services. Some events are told only once for each
// player; his marks say which of them have been.
class AnalyticsManager {
  public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    static void LogEvent(const std::string& eventName, const Parameters& parameters = {});
    static void LogEvent(AnalyticsFlags event, const Parameters& parameters = {});
    // Only the first time.
    static void LogFTUEEvent(AnalyticsFlags event, const Parameters& parameters = {});

    // What a player does first when the tutorial lets go of him: of all these events only one is ever told.
    static void LogFTUEOperationEvent(AnalyticsFlags event);
    static void LogFTUEOperationLevelClick(int32_t stageId);
    // The tutorial has begun, so there will be such a moment.
    static void EnableAfterTutorialOperationTrack();

    // --- the signed-in player's marks
    static bool IsBeenTracked(AnalyticsFlags event);
    static void CompleteTrack(AnalyticsFlags event) { SetTrack(event, true); }
    static void ResetTrack(AnalyticsFlags event) { SetTrack(event, false); }

  private:
    static void SetTrack(AnalyticsFlags event, bool isTracked);
};

}  // namespace game
