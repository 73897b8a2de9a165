#pragma once
#include <string>

namespace game {

struct HeroModel;

// What a star brings, in words.
class StarTexts {
  public:
    static bool DoesNextStarChangeClass(const HeroModel& hero);
    // The level limit that the next star brings; or, when there is none, what could raise the limit further.
    static std::string DescribeNextStar(const HeroModel& hero);
    // A text with a level limit: what the stars give, and in green what talents and the hero book add to it.
    static std::string FormatLevelLimit(const std::string& key, int32_t stars);
};

}  // namespace game
