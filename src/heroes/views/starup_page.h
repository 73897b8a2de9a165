#pragma once

namespace game {

struct StarupPageModel;

// Celebrates a hero's new star. Without the hero it doesn't open.
void OpenStarupPage(const StarupPageModel& news);

}  // namespace game
