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

// Makes an empty icon ready for that, at the size that it has wherever it isn't on a hero's page.
void InitRuneIcon(LevelStarIconWithBackgroundView& view);

}  // namespace game
