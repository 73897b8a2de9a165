#include "tournament/views/league_dropdown.h"

#include "assets/sprite_cache.h"
#include "engine/ui/dropdown.h"
#include "tournament/season_models.h"
#include "tournament/tournament_rules.h"

namespace game {

void OfferLeagues(engine::Dropdown& dropdown, const TournamentSeasonConfigModel& season,
                  const std::string& chosen) {
    if (!dropdown.GetOptions().empty()) return;
    std::vector<engine::Dropdown::Option> options;
    int value = 0;
    for (const TournamentBracketConfigModel& league : season.bracketList) {
        if (league.bracketID == chosen) value = int(options.size());
        options.push_back(
            {TournamentRules::GetBracketName(league.bracketID), SpriteCache::GetSprite("bg_select_frame_m")});
    }
    dropdown.SetOptions(std::move(options));
    dropdown.SetValue(value);
}

}  // namespace game
