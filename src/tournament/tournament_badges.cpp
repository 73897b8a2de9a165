#include "app/badge_rule.h"
#include "app/message.h"
#include "home/buildings.h"
#include "tournament/tournament_rules.h"

namespace game {
namespace {

// The places of the team that still wait for a hero come with the message.
const BadgeRule s_formation(BadgeType::PVPFormationIcon,
                            [](const BadgeRule::Question& question) -> BadgeRule::Answer {
                                using Places = std::vector<int32_t>;
                                constexpr const char* PLACES = "ShowIndexsList";
                                if (!question.message || !question.message->Has(PLACES)) return {};
                                const auto places = question.message->Get<Places>(PLACES);
                                return std::find(places.begin(), places.end(), question.userData) !=
                                       places.end();
                            });

// He can still fight today.
const BuildingBadge s_building(ViewItemType::HomeButton_PVP, [] {
    return player<FeatureGates>().IsFunctionOpen_Tournament() &&
           !player<TournamentRules>().IsMaxTournamentChallengeTimes();
});

}  // namespace
}  // namespace game
