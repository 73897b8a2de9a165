/*
 * Fills an icon from a piece; references need only forward declarations.
 */
#pragma once

namespace game {

class LevelStarIconWithBackgroundView;
struct GearModel;

void SetGearLevelStarViewContent(const GearModel& gear, LevelStarIconWithBackgroundView& view);

}  // namespace game
