#pragma once
#include <cstdint>
#include <string>

namespace Torvane::Game {
class PBGlyphConfig;
}

namespace game {

// How runes and mines are called. A family is all levels of a rune (GlyphBaseID).
class RuneTexts {
  public:
    static std::string GetRuneQualityText(int32_t quality);
    static std::string GetRuneName(int32_t runeBaseId);
    static std::string GetRuneNameWithColor(int32_t runeBaseId, int32_t quality);
    // Of a family, or of a single rune, which has that of its family unless it has one of its own.
    static std::string GetRuneDesc(int32_t runeId);
    static std::string GetRuneMinePlaceName(int32_t packageId);
    static std::string GetRuneMinePlaceNameWithColor(int32_t packageId);
    static std::string GetRuneMinePlaceDesc(int32_t packageId);

    // The skill that a rune changes; both are empty for one that changes none.
    static std::string GetRuneSkillName(const Torvane::Game::PBGlyphConfig& rune);
    static std::string GetRuneSkillIconName(const Torvane::Game::PBGlyphConfig& rune);
    // The picture of an empty slot.
    static std::string GetRuneEmptryShadowName(int32_t slotIndex);
};

}  // namespace game
