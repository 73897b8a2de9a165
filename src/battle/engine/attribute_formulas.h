#pragma once
#include <cstdint>
#include <utility>

#include "battle/engine/attribute_table.h"

namespace Torvane::Game {
class PBClassAttributeConfig;
class PBHeroLevelConfig;
class PBHeroStarLevelCoefficientConfig;
class PBTableAttributeParameterConfig;
}  // namespace Torvane::Game

namespace game {

// What a hero's belongings and friends add to its attributes; what is left out adds nothing.
//   {.gear = &hero.HeroGearsAttr, .gearSet = &hero.HeroGearsSetAttr, .rune = &hero.RuneAttr}
struct AttributeBonuses {
    const AttributeTable* gear = nullptr;
    const AttributeTable* gearSet = nullptr;
    const AttributeTable* passive = nullptr;
    const AttributeTable* skin = nullptr;
    const AttributeTable* pet = nullptr;
    const AttributeTable* rune = nullptr;
};

// How an attribute of a hero follows from its class, stars, level and bonuses. Which formula an attribute
// uses stands in its row of PBTableAttributeParameterConfig.
class AttributeFormulas {
  public:
    using Parameters = Torvane::Game::PBTableAttributeParameterConfig;
    using ClassAttribute = Torvane::Game::PBClassAttributeConfig;
    using Stars = Torvane::Game::PBHeroStarLevelCoefficientConfig;
    using Level = Torvane::Game::PBHeroLevelConfig;

    // Grows with level and stars; bonuses are added, then all of it is raised by their shares.
    static double GetAttributeValueUsingFormula1(const Parameters& parameters,
                                                 const ClassAttribute& attribute, const Stars& stars,
                                                 const Level& level, const AttributeBonuses& bonuses);
    // Grows with the stars alone; bonuses are added.
    static double GetAttributeValueUsingFormula2(const Parameters& parameters,
                                                 const ClassAttribute& attribute, const Stars& stars,
                                                 const AttributeBonuses& bonuses);
    // A chance: an amount, which `middle` says how to compute, weighed by the level's parameter. A parameter
    // of 0 leaves the amount out.
    static double GetAttributeValueUsingFormula3To8(const Parameters& parameters, const Parameters& middle,
                                                    const ClassAttribute& attribute, const Stars& stars,
                                                    const Level& level, double levelParameter,
                                                    const AttributeBonuses& bonuses);

    // The value of a level's line, given by its slope and its start.
    static double GetPeremeterAtrributeValueFormula(int32_t level, std::pair<double, double> line) {
        return line.first * double(level) + line.second;
    }
};

}  // namespace game
