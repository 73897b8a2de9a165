#pragma once
#include <filesystem>
#include <string>

#include "engine/base/result.h"

namespace Torvane::Game {
class PBClassAttributeConfig;
class PBHeroLevelConfig;
class PBHeroStarLevelCoefficientConfig;
}  // namespace Torvane::Game

namespace game {

// Writes what heroes of a class are worth at every level and star into a file, for those who balance the
// game.
class OfflineDataGener {
  public:
    static std::filesystem::path OfflineDataPath();
    static engine::Result<void> GenOffLineData();
    // A line for each star and level: "(star,level)[value,value,]".
    static std::string CucluateOffLineData(int maxLevel, int maxStars, int classId);
    static double GetAttributeValueUsingFormula1(
        const Torvane::Game::PBClassAttributeConfig& classAttribute,
        const Torvane::Game::PBHeroStarLevelCoefficientConfig& starsAttribute,
        const Torvane::Game::PBHeroLevelConfig& levelAttribute);
};

}  // namespace game
