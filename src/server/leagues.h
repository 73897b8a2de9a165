#pragma once
#include <array>
#include <span>
#include <string>
#include <vector>

#include "server/answers.h"
#include "server/common.h"
#include "server/world.h"

namespace Torvane::Game {
class PBServerSeasonConfigModel;
class PBServerTournamentUserModel;
}  // namespace Torvane::Game

namespace server {

struct Rival;

// Who stands where in the tournament: its weekly seasons, and the ten leagues in which members and rivals of
// like power are ranked. Rivals need no memory of their own: what they have reached follows from the time.
class Leagues {
  public:
    using User = Torvane::Game::PBServerTournamentUserModel;
    // Somebody's place in a league.
    struct Standing {
        std::string shortId;
        int score;
        int power;
    };
    // From the weakest to the strongest. Everywhere else a league is a place in this list.
    static constexpr std::array<const char*, 10> NAMES = {"I", "H", "G", "F", "E", "D", "C", "B", "A", "S"};
    static constexpr int FIRST_SCORE = 1000, SCORE_CHANGE = 25;  // with which everybody begins; of a fight

    explicit Leagues(const Common& common) : m_common(common) {}

    // --- seasons
    int GetSeason() const;
    static Time GetStart(int season);
    // Whether he takes part in this one.
    bool HasEntered(const Member& member) const;
    Torvane::Game::PBServerSeasonConfigModel DescribeSeason() const;

    // --- who belongs where
    // As many as there are leagues for a name that none of them has.
    static size_t FindNamed(const std::string& name);
    size_t FindFor(int power) const;

    // --- rankings
    // Everybody who has fought in a league, the best first.
    std::vector<Standing> Rank(size_t league, int season, Time time) const;
    std::vector<Standing> RankNow(size_t league) const;
    // Empty when nobody fought there.
    std::string FindChampion(size_t league, int season) const;
    // What a fight made of a rival's score.
    int ChangeScore(const std::string& shortId, int change);
    // A participant as others see him, and as he sees himself: his own team is on his phone.
    User Describe(const std::string& shortId) const;
    User DescribeSelf(const Member& member) const;

  private:
    std::span<const Rival> GetRivals(size_t league) const;
    int GetStartPower(size_t league) const;
    size_t FindOf(const Rival& rival) const;
    int GetScore(const Rival& rival, size_t league, int season, Time time) const;

    const Common& m_common;
};

}  // namespace server
