#pragma once
#include <cstdint>
#include <string>

namespace Torvane::Game {
class PBHealthAwardConfig;
}

namespace game {

// The pop-ups of healthy habits.

// All of them, where the page of quests isn't at hand.
void OpenHealthTask();
// The ways to collect the reward of a habit that was just kept.
void OpenDailyHealthRewardDetail(int32_t healthId);
// Makes up for what was missed in the last days.
void OpenDailyHealthRecord();
// The hours of a habit that the player chooses.
void OpenDailyHealthSetting(int32_t healthId);

// One of the habit's encouragements.
std::string DrawCheer(const Torvane::Game::PBHealthAwardConfig& row);

}  // namespace game
