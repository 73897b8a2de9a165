#pragma once
#include <cstdint>
#include <vector>

namespace game {

struct AlertPageModel;

// All talents in a pop-up of their own.
void OpenHealthTalent();
// Where the player learns a talent, level by level: in a pop-up, or on a page of its own.
void OpenHealthTalentUpgrade(int32_t techId);
void OpenTalentUpgradePage(int32_t techId);

// The scrolls that talents are paid with, and how pop-ups show them above.
std::vector<int32_t> GetTalentCurrencies();
void ShowTalentCurrencies(AlertPageModel& alert);

}  // namespace game
