#pragma once
#include <cstdint>

namespace game {

struct AlertPageModel;

// All talents in a pop-up of their own.
void OpenHealthTalent();
// Where the player learns a talent, level by level.
void OpenHealthTalentUpgrade(int32_t techId);

// Both have the scrolls above them that talents are paid with.
void ShowTalentCurrencies(AlertPageModel& alert);

}  // namespace game
