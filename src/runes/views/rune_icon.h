#pragma once

namespace Torvane::Game {
class PBGlyphConfig;
}

namespace game {

class LevelStarIconWithBackgroundView;

// Shows a rune with its level, or that it is at its last one. Runes in the bag lie on another ground than
// those that are to be melted down or worn.
void SetRuneLevelStarIconContent(const Torvane::Game::PBGlyphConfig& rune, bool showInPackage,
                                 LevelStarIconWithBackgroundView& view);

}  // namespace game
