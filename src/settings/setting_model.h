#pragma once
#include <cstdint>

#include "app/audio_type.h"
#include "app/ordered_map.h"
#include "storage/rows/settings_rows.h"

namespace Torvane::Game {
class PBSettingModel;
}

namespace game {

// What the player has set: which reminders he wants, how loud the game is, and which one-time thanks he has
// had for linking, liking and rating. Switches and marks are members of the stored row.
struct SettingModel : DBSettingModel {
    static constexpr int32_t STEP_REMINDER_HOUR = 20;
    static constexpr int32_t THANKS = 50;  // gems for each link, the rating and the visit, once

    // Everything is on.
    SettingModel();
    explicit SettingModel(const DBSettingModel& row) { Read(row); }

    AudioSettings audio;
    // The reminder of each daily health quest, by its id.
    OrderedMap<int32_t, bool> isEnableDailyHealthNotifications;

    // Turns on the reminders that saves of older versions don't know.
    void MergeNewNotificationSystem();

    DBSettingModel ToDBModel() const;
    Torvane::Game::PBSettingModel ConvertToProtoBuffer() const;
    void ParseFromProtoBuffer(const Torvane::Game::PBSettingModel& record);

  private:
    void Read(const DBSettingModel& row);
};

}  // namespace game
