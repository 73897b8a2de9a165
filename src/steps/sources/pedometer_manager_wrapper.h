#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "app/component_singleton.h"
#include "app/date_time.h"
#include "engine/scene/routine.h"

namespace game {

class Message;

// The phone's own step counter: asks it for whole days, one after the other, and hears it count while the
// player walks. It answers this object by its name.
class PedometerManagerWrapper : public ComponentSingleton<PedometerManagerWrapper> {
  public:
    static constexpr std::string_view FULL_NAME = "Torvane.Game.PedometerManagerWrapper";
    // With the answer of the player.
    using PermissionCallback = std::function<void(bool success)>;

    void InitThings();
    static bool IsStepCountingAvailable() { return true; }
    static bool HasPermission();
    // Only one request waits at a time: another one is dropped.
    void RequestPermission(PermissionCallback callback);
    void resetRequestPermissionCallback() { m_requestPermissionCallback = nullptr; }

    // --- the counter that runs all day
    void StartService();
    void StopService();
    void StartPedometer();
    void StopPedometer();
    // --- the one that tells each step at once, for the step test
    static void StartAccelerometerPedometer();
    static void StopAccelerometerPedometer();

    // Asks for the steps of these days after those that it is asking for, and enters each answer. What was
    // walked before the earliest time, in Unix seconds, doesn't count.
    void SyncSteps(const std::vector<std::string>& days, int64_t theEarliestTimeCanSync);
    bool IsSyncing() const { return !m_queries.empty(); }
    // Forgets what it is asking.
    void Clear() { m_queries.clear(); }

    void OnMessage(std::string_view method, const std::string& text) override;
    void OnAppPause(bool isPaused) override;

  private:
    enum class QueryStatus { NotQuery, Querying, Success, Fail };
    struct QueryEntity {
        std::string dayString;
        QueryStatus status = QueryStatus::NotQuery;
        DateTime askedAt{};
    };

    engine::Routine QueryDays();
    void Ask(QueryEntity& day) const;
    void OnQueryPedometerDataFinished(const std::string& text);

    void OnAccelerometerPedometerStepUpdateFinished(const std::string& text);
    engine::Routine ReportAccelerometerSoon();
    void ReportAccelerometer();
    static void OnPedometerDataUpdateFinished();

    void OnPermissionGranted(Message& message);
    void OnPermissionDenied(Message& message);
    void AnswerPermission(bool success);

    std::deque<QueryEntity> m_queries;  // the first is being asked for
    int64_t m_earliestTime = 0;
    engine::RoutineHandle m_queryRun;
    PermissionCallback m_requestPermissionCallback;
    // What the accelerometer has counted on a day: the highest total since the last report, and the one
    // reported. It tells the steps since midnight; those that the phone took before its start don't count.
    std::string m_accelerometerDay;
    int32_t m_accelerometerZero = 0;
    int32_t m_newTotal = 0;
    int32_t m_lastMaxSteps = 0;
    engine::RoutineHandle m_accelerometerReport;
};

}  // namespace game
