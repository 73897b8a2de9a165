#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Torvane::Game {
class PBActiveSkillConfig;
class PBBuffConfig;
class PBPassiveSkillConfig;
}  // namespace Torvane::Game

namespace game {

// What one variation does to one value.
template <class Value>
struct SkillVariationItem {
    int32_t configId = 0;
    int32_t type = 0;  // how it joins the value; see SkillUtil
    Value value{};
};

// Clothes, gear, runes and pets change the skills and buffs of a hero. Their tables name the rows that they
// change and say for each column how: in its place, on top, or as a share of it.
class SkillUtil {
  public:
    static constexpr int32_t SKILL_REPLACE_TYPE = 1;
    static constexpr int32_t SKILL_ADD_TYPE = 2;
    static constexpr int32_t SKILL_MULTIPLE_TYPE = 3;

    // A text can only be replaced; of several, that of the lowest id counts.
    static std::string_view ProcessSkillIconNameFeild(
        std::string_view origin, std::span<const SkillVariationItem<std::string_view>> items);
    // Of several numbers in its place, that of the highest id counts, and nothing else then. Otherwise all
    // that is added comes first, then all shares at once.
    static double ProcessSkillValueFeild(double origin, std::span<const SkillVariationItem<double>> items);

    // Copies of the rows, changed by those variations that are made for them. An id that comes twice counts
    // twice; one without a row is skipped.
    using Ids = std::vector<int32_t>;
    static Torvane::Game::PBActiveSkillConfig Vary(const Torvane::Game::PBActiveSkillConfig& skill,
                                                   std::initializer_list<const Ids*> variations);
    static Torvane::Game::PBPassiveSkillConfig Vary(const Torvane::Game::PBPassiveSkillConfig& skill,
                                                    std::initializer_list<const Ids*> variations);
    static Torvane::Game::PBBuffConfig Vary(const Torvane::Game::PBBuffConfig& buff,
                                            std::initializer_list<const Ids*> variations);
};

}  // namespace game
