/*
 * Works out the weekly seasons, splits the rivals by power into the leagues and ranks them
 * together with the members who have fought there. A rival's score is computed afresh from his
 * number, his place, the season and the time; only what fights changed in it is stored, in the
 * tournament state. Members bring the score kept in their own entry. Rank joins the two, and
 * current rankings, a member's own rank and champions not yet recorded are drawn from it.
 */
#include "server/leagues.h"

#include "proto/server_config.pb.h"
#include "proto/server_state.pb.h"
#include "server/fate.h"
#include "server/members.h"
#include "server/names.h"
#include "server/people.h"
#include "server/rivals.h"

namespace server {
namespace {

using namespace std::chrono;
using marchlit::server::TournamentPlace;

// A Monday, so each season runs from Monday to Monday at midnight UTC.
constexpr Time FIRST_SEASON = sys_days(2024y / January / 1);
constexpr days SEASON(7);
constexpr int NOT_RANKED = -1;
// So many rivals of a league are weaker than anybody who gets there.
constexpr size_t WEAKER = 10;

}  // namespace

Time Leagues::GetStart(int season) { return FIRST_SEASON + (season - 1) * SEASON; }

size_t Leagues::FindNamed(const std::string& bracket) {
    return std::find(NAMES.begin(), NAMES.end(), bracket) - NAMES.begin();
}

// Seasons count from 1: the first seven days after FIRST_SEASON are season 1, and the eighth
// begins season 2. A clock set before that still gives 1.
int Leagues::GetSeason() const {
    return std::max(1, int((m_common.world.now() - FIRST_SEASON) / SEASON) + 1);
}

bool Leagues::HasEntered(const Member& member) const { return member.tournament().season() == GetSeason(); }

// Cuts the list, weakest first, into ten runs. Multiplying before dividing spreads the remainder:
// of 105 rivals the first league gets places 0 to 9, the second 10 to 20.
std::span<const Rival> Leagues::GetRivals(size_t league) const {
    const std::vector<Rival>& all = m_common.rivals.ByPower();
    const size_t begin = league * all.size() / NAMES.size(), end = (league + 1) * all.size() / NAMES.size();
    return {all.data() + begin, end - begin};
}

// Bands without gaps.
int Leagues::GetStartPower(size_t league) const {
    const std::span<const Rival> rivals = GetRivals(league);
    // The lowest league starts at 0 so that the weakest fit in, too. Others start at the power of
    // their eleventh rival, or of the last one if there are fewer.
    return league == 0 || rivals.empty() ? 0 : rivals[std::min(WEAKER, rivals.size() - 1)].record->power();
}

// Compares addresses, so the rival must be an element of the list that ByPower returns; a copy
// cannot be placed.
size_t Leagues::FindOf(const Rival& rival) const {
    size_t league = 0;
    while (&rival >= GetRivals(league).data() + GetRivals(league).size()) ++league;
    return league;
}

size_t Leagues::FindFor(int power) const {
    size_t league = NAMES.size() - 1;
    while (league > 0 && power < GetStartPower(league)) --league;
    return league;
}

// A rival fights some seven times a day. The stronger he is in his league, the more often he wins.
int Leagues::GetScore(const Rival& rival, size_t league, int season, Time time) const {
    const std::span<const Rival> rivals = GetRivals(league);
    const double place = double(&rival - rivals.data()) / double(rivals.size());
    const double share = std::clamp(duration<double>(time - GetStart(season)) / SEASON, 0.0, 1.0);
    // The same seed gives the same draws, so as the season goes on fights are added and earlier
    // results stay. For that the number of fights has to be drawn first. Half way through, a draw
    // of 10 gives (45 + 10) * 0.5, so 27 fights.
    Fate fate{season, rival.number};
    const int fights = int((45 + fate.Below(25)) * share);
    int score = FIRST_SCORE;
    for (int i = 0; i < fights; ++i)
        score += fate.Fraction() < 0.39 + 0.2 * place ? SCORE_CHANGE : -SCORE_CHANGE;
    if (season == m_common.state.tournament().season())
        for (const auto& change : m_common.state.tournament().changes())
            if (change.short_id() == rival.ShortId()) score += change.change();
    return std::max(score, 0);
}

// Adds to what earlier fights changed and returns the new score. The change shows only if the
// stored tournament already stands at the current season, as GetScore leaves it out otherwise.
int Leagues::ChangeScore(const std::string& shortId, int change) {
    auto* changes = m_common.state.mutable_tournament()->mutable_changes();
    auto found = std::find_if(changes->begin(), changes->end(),
                              [&](const auto& each) { return each.short_id() == shortId; });
    auto& entry = found == changes->end() ? *changes->Add() : *found;
    entry.set_short_id(shortId);
    entry.set_change(entry.change() + change);
    return Describe(shortId).score();
}

std::vector<Leagues::Standing> Leagues::Rank(size_t league, int season, Time time) const {
    std::vector<Standing> ranking;
    for (const Rival& rival : GetRivals(league))
        ranking.push_back({rival.ShortId(), GetScore(rival, league, season, time), rival.record->power()});
    for (const Member& member : m_common.state.members()) {
        const TournamentPlace& entry = member.tournament();
        if (entry.season() == season && entry.bracket_id() == NAMES[league] && entry.fights() > 0)
            ranking.push_back({member.record().shortid(), entry.score(), entry.team().power()});
    }
    // Higher power decides between equal scores. If that is equal too, the stable sort keeps
    // rivals before members.
    std::stable_sort(ranking.begin(), ranking.end(), [](const Standing& a, const Standing& b) {
        return std::pair(a.score, a.power) > std::pair(b.score, b.power);
    });
    return ranking;
}

std::vector<Leagues::Standing> Leagues::RankNow(size_t league) const {
    return Rank(league, GetSeason(), m_common.world.now());
}

// A recorded champion comes first, because the entries behind a past ranking may have given way to
// a newer season's. Otherwise the ranking at the season's end decides.
std::string Leagues::FindChampion(size_t league, int season) const {
    for (const auto& champion : m_common.state.tournament().champions())
        if (champion.season() == season && champion.bracket_id() == NAMES[league]) return champion.short_id();
    const std::vector<Standing> ranking = Rank(league, season, GetStart(season + 1));
    return ranking.empty() ? "" : ranking.front().shortId;
}

Leagues::User Leagues::Describe(const std::string& shortId) const {
    User user;
    if (const Member* member = m_common.members.FindByShortId(shortId)) {
        user = DescribeSelf(*member);
        user.set_data(member->tournament().team().data());
    } else if (const Rival* rival = m_common.rivals.Find(shortId)) {
        user = *rival->record;
        const size_t league = FindOf(*rival);
        user.set_bracketid(NAMES[league]);
        user.set_score(GetScore(*rival, league, GetSeason(), m_common.world.now()));
    }
    user.set__id(shortId);
    user.set_serverid(SERVER_ID);
    if (const auto* guild = m_common.people.FindGuildOf(shortId)) {
        user.mutable_guildinfo()->set_guildid(GetGuildId(*guild));
        user.mutable_guildinfo()->set_name(guild->name());
    }
    return user;
}

Leagues::User Leagues::DescribeSelf(const Member& member) const {
    const TournamentPlace& entry = member.tournament();
    User user = entry.team();
    user.clear_data();
    user.set__id(member.record().shortid());
    user.set_shortid(member.record().shortid());
    user.set_serverid(SERVER_ID);
    user.set_username(member.record().username());
    user.set_bracketid(entry.bracket_id());
    user.set_score(entry.score());
    user.set_rank(NOT_RANKED);
    // An entry from an earlier season keeps its league and score but has no rank now.
    if (entry.fights() == 0 || !HasEntered(member)) return user;
    const std::vector<Standing> ranking = RankNow(FindNamed(entry.bracket_id()));
    for (size_t i = 0; i < ranking.size(); ++i)
        if (ranking[i].shortId == member.record().shortid()) user.set_rank(int(i) + 1);
    return user;
}

Torvane::Game::PBServerSeasonConfigModel Leagues::DescribeSeason() const {
    Torvane::Game::PBServerSeasonConfigModel config;
    config.set_seasonid(std::to_string(GetSeason()));
    config.set_serverid(SERVER_ID);
    config.set_starttime(ToText(GetStart(GetSeason())));
    config.set_endtime(ToText(GetStart(GetSeason() + 1)));
    // Strongest first. The test comes before the decrement, so the unsigned index reaches 0 and
    // doesn't wrap inside the loop.
    for (size_t league = NAMES.size(); league-- > 0;) {
        auto& bracket = *config.add_brackets();
        bracket.set_bracketid(NAMES[league]);
        bracket.set_startpower(GetStartPower(league));
        // One below the next league's start: starts of 500 and 800 give 500 to 799.
        bracket.set_endpower(league + 1 < NAMES.size() ? std::max(GetStartPower(league + 1) - 1, 0)
                                                       : std::numeric_limits<int>::max());
    }
    return config;
}

}  // namespace server
