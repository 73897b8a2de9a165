#pragma once
#include <string>

namespace engine {
class Dropdown;
}

namespace game {

struct TournamentSeasonConfigModel;

// Offers the season's leagues, and shows the one that was chosen. Offered once, they stay as they are.
void OfferLeagues(engine::Dropdown& dropdown, const TournamentSeasonConfigModel& season,
                  const std::string& chosen);

}  // namespace game
