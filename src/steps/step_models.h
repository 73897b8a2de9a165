#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "app/date_time.h"
#include "steps/sync_option.h"
#include "storage/rows/step_rows.h"

namespace Torvane::Game {
class PBAppleWatchBoxModel;
class PBStepActivity;
class PBSyncModel;
}  // namespace Torvane::Game

namespace game {

// One day of walking, by its local date ("2021-03-05"): how far, how much of it has become energy, and which
// chests it has opened.
struct StepActivity : DBStepActivity {
    static constexpr int32_t MAX_STEPS = 1'000'000;
    static constexpr double HEALTH_PER_STEP = 0.03;

    explicit StepActivity(std::string_view day) { date = day; }
    explicit StepActivity(const DBStepActivity& row) : DBStepActivity(row) {}
    explicit StepActivity(const Torvane::Game::PBStepActivity& record);
    const DBStepActivity& ToDBModel() const { return *this; }
    Torvane::Game::PBStepActivity ConvertToProtoBuffer() const;

    SyncOption source() const { return SyncOption(syncOption); }
    int32_t unusedSteps() const { return totalSteps - usedSteps; }
    // Ignores what nobody can walk in a day.
    void SetTotalSteps(int64_t steps);
    // Marks steps as converted, but never more than there are.
    void UseSteps(int32_t steps);

    bool HasUnusedSteps() const { return usedSteps < totalSteps; }
    // Nobody converts more than about 30,000 steps a day.
    bool HasValidStepsToConvertEnergy() const { return HasUnusedSteps() && usedSteps <= 30000; }
    std::string GetHealthValueString() const;

    bool IsCollected(int32_t phase) const { return (collectedRewardLevels & Bit(phase)) > 0; }
    void Collect(int32_t phase) { collectedRewardLevels |= Bit(phase); }

  private:
    static int32_t Bit(int32_t phase) { return int32_t(uint32_t(1) << (uint32_t(phase) % 32)); }
};

// The day that a date text names; nothing unless it is written exactly so.
std::optional<DateTime> ParseDay(std::string_view day);

// A source of steps: whether it may be read, and whether it is the one in use.
struct SyncModel : DBSyncModel {
    SyncModel(SyncOption option, SyncAuthState state, bool isCurrent)
        : DBSyncModel{int32_t(option), int32_t(state), isCurrent} {}
    explicit SyncModel(const DBSyncModel& row) : DBSyncModel(row) {}
    explicit SyncModel(const Torvane::Game::PBSyncModel& record);
    const DBSyncModel& ToDBModel() const { return *this; }
    Torvane::Game::PBSyncModel ConvertToProtoBuffer() const;

    SyncOption source() const { return SyncOption(option); }
    SyncAuthState authState() const { return SyncAuthState(state); }
};

// The chests that the player's watch has earned on one day: no more than 30 of them are paid.
struct AppleWatchBoxModel {
    DateTime date;  // local midnight
    int32_t claimedCount = 0;

    explicit AppleWatchBoxModel(DateTime date) : date(date) {}
    explicit AppleWatchBoxModel(const DBAppleWatchBoxModel& row);
    explicit AppleWatchBoxModel(const Torvane::Game::PBAppleWatchBoxModel& record);
    DBAppleWatchBoxModel ToDBModel() const;
    Torvane::Game::PBAppleWatchBoxModel ConvertToProtoBuffer() const;
};

}  // namespace game
