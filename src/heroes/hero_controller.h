#pragma once
#include <cstdint>
#include <string>

#include "player/user_context.h"

namespace game {

struct HeroModel;

// The player's heroes: how they join him, and how they grow.
class HeroController : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Gives him this hero, with an outfit and an avatar, and saves both. Whoever owns him already gets his
    // own.
    HeroModel* ObtainHeroModel(int32_t configId);
    bool IsOwnHero(int32_t configId) const;
    // Writes the heroes whose new levels wait to be saved. The wallet does it whenever it is saved itself.
    void SaveCacheHeroContents();
    // Whether one of his heroes has more stars than that.
    bool HasHeroAbove(int32_t stars) const;
    // The hero who has been with him longest; empty for none.
    std::string GetFirstHeroId() const;
};

}  // namespace game
