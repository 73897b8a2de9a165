#include "server/tournament.h"

#include "proto/messages.pb.h"
#include "proto/server_config.pb.h"
#include "proto/server_state.pb.h"
#include "server/content.h"
#include "server/erase_if.h"
#include "server/fate.h"
#include "server/mailbox.h"
#include "server/members.h"
#include "server/names.h"
#include "server/people.h"
#include "server/rivals.h"

namespace server {
namespace {

using namespace marchlit::protobuf;
using namespace std::chrono;
using marchlit::server::Fight;
using marchlit::server::TournamentPlace;

// The leagues from the weakest to the strongest.
constexpr std::array<const char*, 10> LEAGUES = {"I", "H", "G", "F", "E", "D", "C", "B", "A", "S"};
constexpr Time FIRST_SEASON = sys_days(2024y / January / 1);
constexpr days SEASON(7);
constexpr int FIRST_SCORE = 1000, SCORE_CHANGE = 25;
constexpr int NOT_RANKED = -1;
constexpr int PAGE = 10;
constexpr int SHOWN_SEASONS = 30;
constexpr int LONGEST_LOG = 50;
constexpr hours ATTACK_EVERY(7);

// How strong opponents are, compared with the player. Somebody who wins more than he loses meets stronger
// ones, and the other way round, so that everybody has a fair fight, whatever his heroes are like.
constexpr double EASE = 0.93, HARDER_PER_VICTORY = 0.005, FURTHEST = 0.15;
// So many rivals of a league are weaker than anybody who gets there.
constexpr size_t WEAKER = 10;

// The game closes its tournament pages on these.
constexpr int NEW_SEASON = 6001, NO_OPPONENT = 6002;

Outcome EnterAgain() {
    return {NEW_SEASON, "A new season has begun. Enter the tournament again to take part."};
}

size_t FindLeagueNamed(const std::string& bracket) {
    return std::find(LEAGUES.begin(), LEAGUES.end(), bracket) - LEAGUES.begin();
}
Time GetStart(int season) { return FIRST_SEASON + (season - 1) * SEASON; }

// How likely somebody wins against a team of another power: a tenth more gives three fights of five.
double GetOdds(int power, int otherPower) {
    const double mine = std::pow(std::max(power, 1), 4.0), others = std::pow(std::max(otherPower, 1), 4.0);
    return mine / (mine + others);
}

// One page of a list, with what the game's pager needs.
template <class Items, class Ranking, class Add>
void AddPage(const Items& items, int page, Ranking& ranking, Add add) {
    const size_t begin = size_t(std::max(page, 1) - 1) * PAGE;
    for (size_t i = begin; i < std::min(begin + PAGE, items.size()); ++i) add(items[i], int(i) + 1);
    ranking.set_totalrankings(int(items.size()));
    ranking.set_totalpage(int(items.size() + PAGE - 1) / PAGE);
}

}  // namespace

Tournament::Tournament(Answers& answers, const Common& common) : m_common(common) {
    answers.Add("tournament/enter", this, &Tournament::Enter);
    answers.Add("tournament/changeTeam", this, &Tournament::ChangeTeam);
    answers.Add("tournament/refreshOpponent", this, &Tournament::RefreshOpponent);
    answers.Add("tournament/battle", this, &Tournament::BeginFight);
    answers.Add("tournament/submitResult", this, &Tournament::SubmitResult);
    answers.Add("tournament/getRecords", this, &Tournament::GetLog);
    answers.Add("tournament/getCurrentRankingsOwnBracket", this, &Tournament::GetOwnRanking);
    answers.Add("tournament/getCurrentRankingsOtherBracket", this, &Tournament::GetRanking);
    answers.Add("tournament/getPastRankings", this, &Tournament::GetChampions);
    answers.Add("tournament/getRewardsInfo", this, &Tournament::GetRewards);
    m_common.mailbox.AddSender([this](Member&) { EndSeason(); });
}

// --- leagues and seasons

int Tournament::GetSeason() const {
    return std::max(1, int((m_common.world.now() - FIRST_SEASON) / SEASON) + 1);
}

std::span<const Rival> Tournament::GetRivals(size_t league) const {
    const std::vector<Rival>& all = m_common.rivals.ByPower();
    const size_t begin = league * all.size() / LEAGUES.size(),
                 end = (league + 1) * all.size() / LEAGUES.size();
    return {all.data() + begin, end - begin};
}

// Bands without gaps.
int Tournament::GetStartPower(size_t league) const {
    const std::span<const Rival> rivals = GetRivals(league);
    return league == 0 || rivals.empty() ? 0 : rivals[std::min(WEAKER, rivals.size() - 1)].record->power();
}

size_t Tournament::FindLeague(const Rival& rival) const {
    size_t league = 0;
    while (&rival >= GetRivals(league).data() + GetRivals(league).size()) ++league;
    return league;
}

size_t Tournament::FindLeague(int power) const {
    size_t league = LEAGUES.size() - 1;
    while (league > 0 && power < GetStartPower(league)) --league;
    return league;
}

void Tournament::EndSeason() {
    const int season = GetSeason(), last = m_common.state.tournament().season();
    if (last == season) return;
    if (last > 0) {
        for (size_t league = 0; league < LEAGUES.size(); ++league) {
            const std::vector<Standing> ranking = Rank(league, last, GetStart(last + 1));
            if (ranking.empty()) continue;
            PostRewards(LEAGUES[league], last, ranking);
            auto* champion = m_common.state.mutable_tournament()->add_champions();
            champion->set_season(last);
            champion->set_bracket_id(LEAGUES[league]);
            champion->set_short_id(ranking.front().shortId);
        }
    }
    EraseIf(m_common.state.mutable_tournament()->mutable_champions(),
            [season](const auto& each) { return each.season() < season - SHOWN_SEASONS; });
    m_common.state.mutable_tournament()->clear_changes();
    m_common.state.mutable_tournament()->set_season(season);
}

void Tournament::PostRewards(const std::string& bracket, int season, const std::vector<Standing>& ranking) {
    for (size_t i = 0; i < ranking.size(); ++i) {
        Member* member = m_common.members.FindByShortId(ranking[i].shortId);
        if (!member) continue;
        const int rank = int(i) + 1;
        for (const auto& entry :
             m_common.content.Get<Torvane::Game::PBServerSeasonAwardDatabase>().configs_map()) {
            const auto& row = entry.value();
            if (row.bracketid() == bracket && row.startrank() <= rank && rank <= row.endrank())
                m_common.mailbox.Post(*member, "tournament",
                                      {std::to_string(season), bracket, std::to_string(rank)},
                                      ReadAwards(row.awardtypes(), row.awarditemids(), row.awarditemnums()));
        }
    }
}

bool Tournament::HasEntered(const Member& member) const {
    return member.tournament().season() == GetSeason();
}

void Tournament::BeginSeason(Member& member) {
    TournamentPlace& entry = *member.mutable_tournament();
    const int power = std::max(entry.team().power(), entry.team().max_power());
    entry.set_season(GetSeason());
    entry.set_bracket_id(LEAGUES[FindLeague(power)]);
    entry.set_score(FIRST_SCORE);
    entry.set_fights(0);
    entry.set_score_before(-1);
    entry.set_is_fighting(false);
    entry.clear_opponent();
    entry.clear_waiting();
    entry.set_last_attack(ToNumber(m_common.world.now()));
}

// --- scores

// A rival fights some seven times a day. The stronger he is in his league, the more often he wins.
int Tournament::GetScore(const Rival& rival, size_t league, int season, Time time) const {
    const std::span<const Rival> rivals = GetRivals(league);
    const double place = double(&rival - rivals.data()) / double(rivals.size());
    const double share = std::clamp(duration<double>(time - GetStart(season)) / SEASON, 0.0, 1.0);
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

int Tournament::ChangeScore(const std::string& shortId, int change) {
    auto* changes = m_common.state.mutable_tournament()->mutable_changes();
    auto found = std::find_if(changes->begin(), changes->end(),
                              [&](const auto& each) { return each.short_id() == shortId; });
    auto& entry = found == changes->end() ? *changes->Add() : *found;
    entry.set_short_id(shortId);
    entry.set_change(entry.change() + change);
    return Describe(shortId).score();
}

std::vector<Tournament::Standing> Tournament::Rank(size_t league, int season, Time time) const {
    std::vector<Standing> ranking;
    for (const Rival& rival : GetRivals(league))
        ranking.push_back({rival.ShortId(), GetScore(rival, league, season, time), rival.record->power()});
    for (const Member& member : m_common.state.members()) {
        const TournamentPlace& entry = member.tournament();
        if (entry.season() == season && entry.bracket_id() == LEAGUES[league] && entry.fights() > 0)
            ranking.push_back({member.record().shortid(), entry.score(), entry.team().power()});
    }
    std::stable_sort(ranking.begin(), ranking.end(), [](const Standing& a, const Standing& b) {
        return std::pair(a.score, a.power) > std::pair(b.score, b.power);
    });
    return ranking;
}
std::vector<Tournament::Standing> Tournament::RankNow(size_t league) const {
    return Rank(league, GetSeason(), m_common.world.now());
}

// --- participants

Tournament::User Tournament::Describe(const std::string& shortId) const {
    User user;
    if (const Member* member = m_common.members.FindByShortId(shortId)) {
        user = DescribeSelf(*member);
        user.set_data(member->tournament().team().data());
    } else if (const Rival* rival = m_common.rivals.Find(shortId)) {
        user = *rival->record;
        const size_t league = FindLeague(*rival);
        user.set_bracketid(LEAGUES[league]);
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

Tournament::User Tournament::DescribeSelf(const Member& member) const {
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
    if (entry.fights() == 0 || !HasEntered(member)) return user;
    const std::vector<Standing> ranking = RankNow(FindLeagueNamed(entry.bracket_id()));
    for (size_t i = 0; i < ranking.size(); ++i)
        if (ranking[i].shortId == member.record().shortid()) user.set_rank(int(i) + 1);
    return user;
}

void Tournament::TakeTeam(Member& member, const User& team) const {
    User& kept = *member.mutable_tournament()->mutable_team();
    kept = team;
    kept.set_power(std::max(team.power(), 0));
    kept.set_max_power(std::max(team.max_power(), 0));
    kept.set_isbot(false);
    kept.clear_gameid();  // nobody else needs to know by which id he signs in
    TakeName(*member.mutable_record(), team.username());
}

std::vector<Tournament::Standing> Tournament::FindOpponents(const Member& member) const {
    std::vector<Standing> others;
    for (const Rival& rival : GetRivals(FindLeagueNamed(member.tournament().bracket_id())))
        others.push_back({rival.ShortId(), 0, rival.record->power()});
    for (const Member& other : m_common.state.members())
        if (&other != &member && HasEntered(other) &&
            other.tournament().bracket_id() == member.tournament().bracket_id())
            others.push_back({other.record().shortid(), 0, other.tournament().team().power()});
    const int victories = (member.tournament().score() - FIRST_SCORE) / SCORE_CHANGE;
    const double share = std::clamp(EASE + victories * HARDER_PER_VICTORY, 1 - FURTHEST, 1 + FURTHEST);
    const double power = member.tournament().team().power() * share;
    std::stable_sort(others.begin(), others.end(), [power](const Standing& a, const Standing& b) {
        return std::abs(a.power - power) < std::abs(b.power - power);
    });
    return others;
}

std::string Tournament::ChooseOpponent(const Member& member) const {
    constexpr size_t CLOSE = 6;
    std::vector<Standing> others = FindOpponents(member);
    std::erase_if(others,
                  [&](const Standing& other) { return other.shortId == member.tournament().opponent(); });
    if (others.empty()) return member.tournament().opponent();
    return others[m_common.world.roll() % std::min(others.size(), CLOSE)].shortId;
}

// --- fights

void Tournament::AddFight(Member& member, const Fight& fight) {
    TournamentPlace& entry = *member.mutable_tournament();
    entry.set_score(std::max(entry.score() + fight.change(), 0));
    entry.set_fights(entry.fights() + 1);
    Fight& logged = *entry.add_log();
    logged = fight;
    logged.set_score(entry.score());
    if (entry.log_size() > LONGEST_LOG) entry.mutable_log()->DeleteSubrange(0, 1);
}

// Others attack while the player is away. It happens when he enters, because the game takes the change of a
// fight's result from the score that it saw last.
void Tournament::WorkOutAttacks(Member& member) {
    TournamentPlace& entry = *member.mutable_tournament();
    std::vector<Fight> fights(entry.waiting().begin(), entry.waiting().end());
    entry.clear_waiting();
    const std::vector<Standing> others = FindOpponents(member);
    const Time now = m_common.world.now();
    const int64_t step = seconds(ATTACK_EVERY).count();
    for (int64_t i = entry.last_attack() / step + 1; i <= ToNumber(now) / step; ++i) {
        Fate fate{i, std::atoi(member.record().shortid().c_str())};
        const Standing* other =
            others.empty() ? nullptr : &others[fate.Below(std::min(int(others.size()), 10))];
        if (!other || !m_common.rivals.Find(other->shortId)) continue;
        const bool isBeaten = fate.Fraction() < GetOdds(other->power, entry.team().power());
        Fight& fight = fights.emplace_back();
        fight.set_other(other->shortId);
        fight.set_was_attacked(true);
        fight.set_change(isBeaten ? -SCORE_CHANGE : SCORE_CHANGE);
        fight.set_other_score(ChangeScore(other->shortId, -fight.change()));
        fight.set_time(i * step);
    }
    entry.set_last_attack(ToNumber(now));
    std::stable_sort(fights.begin(), fights.end(),
                     [](const Fight& a, const Fight& b) { return a.time() < b.time(); });
    for (const Fight& fight : fights) AddFight(member, fight);
}

Outcome Tournament::Enter(Member& member, const TournamentEnterRequest& request, Payload& payload) {
    EndSeason();
    TakeTeam(member, request.self());
    if (HasEntered(member))
        WorkOutAttacks(member);
    else
        BeginSeason(member);
    TournamentPlace& entry = *member.mutable_tournament();
    entry.set_is_fighting(false);
    if (entry.opponent().empty()) entry.set_opponent(ChooseOpponent(member));
    entry.clear_last_opponent();
    if (entry.opponent().empty()) return {NO_OPPONENT, "no.opponent"};

    auto& reply = *payload.mutable_tournamententer();
    *reply.mutable_self() = DescribeSelf(member);
    *reply.mutable_opponent() = Describe(entry.opponent());
    *reply.mutable_config() = DescribeSeason();
    return Yes();
}

Torvane::Game::PBServerSeasonConfigModel Tournament::DescribeSeason() const {
    Torvane::Game::PBServerSeasonConfigModel config;
    config.set_seasonid(std::to_string(GetSeason()));
    config.set_serverid(SERVER_ID);
    config.set_starttime(ToText(GetStart(GetSeason())));
    config.set_endtime(ToText(GetStart(GetSeason() + 1)));
    for (size_t league = LEAGUES.size(); league-- > 0;) {
        auto& bracket = *config.add_brackets();
        bracket.set_bracketid(LEAGUES[league]);
        bracket.set_startpower(GetStartPower(league));
        bracket.set_endpower(league + 1 < LEAGUES.size() ? std::max(GetStartPower(league + 1) - 1, 0)
                                                         : std::numeric_limits<int>::max());
    }
    return config;
}

Outcome Tournament::ChangeTeam(Member& member, const TournamentChangeTeamRequest& request, Payload&) {
    if (!HasEntered(member)) return EnterAgain();
    TakeTeam(member, request.self());
    return Yes();
}

Outcome Tournament::RefreshOpponent(Member& member, Payload& payload) {
    if (!HasEntered(member)) return EnterAgain();
    TournamentPlace& entry = *member.mutable_tournament();
    entry.set_last_opponent(entry.opponent());
    entry.set_opponent(ChooseOpponent(member));
    entry.set_is_fighting(false);
    *payload.mutable_tournamentrefreshopponent()->mutable_opponent() = Describe(entry.opponent());
    return Yes();
}

Outcome Tournament::BeginFight(Member& member, Payload&) {
    if (!HasEntered(member)) return EnterAgain();
    member.mutable_tournament()->set_is_fighting(true);
    return Yes();
}

void Tournament::EndFight(Member& member, bool hasWon) {
    TournamentPlace& entry = *member.mutable_tournament();
    entry.set_is_fighting(false);
    entry.set_score_before(entry.score());
    Fight fight;
    fight.set_other(entry.opponent());
    fight.set_change(hasWon ? SCORE_CHANGE : -SCORE_CHANGE);
    fight.set_time(ToNumber(m_common.world.now()));
    if (Member* other = m_common.members.FindByShortId(entry.opponent())) {
        Fight& attack = *other->mutable_tournament()->add_waiting();
        attack = fight;
        attack.set_other(member.record().shortid());
        attack.set_was_attacked(true);
        attack.set_change(-fight.change());
        attack.set_other_score(entry.score() + fight.change());
        fight.set_other_score(other->tournament().score() - fight.change());
    } else {
        fight.set_other_score(ChangeScore(entry.opponent(), -fight.change()));
    }
    AddFight(member, fight);
    // Somebody else is next: two teams that meet again mostly fight as they did before.
    entry.set_opponent(ChooseOpponent(member));
    entry.clear_last_opponent();
}

// A result counts once for each fight. When the answer is lost, the game sends it again and gets the same
// one. A copy that has been on its way until the next fight is known by the score that it tells.
Outcome Tournament::SubmitResult(Member& member, const TournamentSubmitResultRequest& request,
                                 Payload& payload) {
    if (!HasEntered(member)) return EnterAgain();
    if (request.result() != "won" && request.result() != "lost") return No("fight");
    TournamentPlace& entry = *member.mutable_tournament();
    const bool isLateCopy =
        request.attacker().score() == entry.score_before() && entry.score() != entry.score_before();
    if (entry.is_fighting() && !isLateCopy) {
        // The answer to his last look for an opponent may have been lost: then he has fought the one before.
        if (!entry.last_opponent().empty() && request.defender()._id() == entry.last_opponent())
            entry.set_opponent(entry.last_opponent());
        EndFight(member, request.result() == "won");
    }
    auto& reply = *payload.mutable_tournamentsubmitresult();
    *reply.mutable_self() = DescribeSelf(member);
    *reply.mutable_opponent() = Describe(entry.opponent());
    return Yes();
}

// --- what is only looked at

Outcome Tournament::GetLog(Member& member, Payload& payload) {
    auto& reply = *payload.mutable_tournamentgetrecords();
    const auto& log = member.tournament().log();
    const User self = DescribeSelf(member);
    for (auto fight = log.rbegin(); fight != log.rend(); ++fight) {
        auto& record = *reply.add_records();
        auto& mine = *(fight->was_attacked() ? record.mutable_defender() : record.mutable_attacker());
        auto& others = *(fight->was_attacked() ? record.mutable_attacker() : record.mutable_defender());
        mine = self;
        mine.set_score(fight->score());
        others = Describe(fight->other());
        others.set_score(fight->other_score());
        record.set_attackscorechange(fight->was_attacked() ? -fight->change() : fight->change());
        record.set_defenderscorechange(-record.attackscorechange());
        record.set_date(ToText(ToTime(fight->time())));
        record.set_serverid(SERVER_ID);
    }
    return Yes();
}

Outcome Tournament::GetOwnRanking(Member& member,
                                  const TournamentGetCurrentRankingsOwnBracketRequest& request,
                                  Payload& payload) {
    if (!HasEntered(member)) return EnterAgain();
    auto& reply = *payload.mutable_tournamentgetcurrentrankingsownbracket();
    AddPage(RankNow(FindLeagueNamed(member.tournament().bracket_id())), request.page(), reply,
            [&](const Standing& standing, int rank) {
                auto& user = *reply.add_rankings();
                user = Describe(standing.shortId);
                user.set_rank(rank);
            });
    reply.set_rank(DescribeSelf(member).rank());
    return Yes();
}

Outcome Tournament::GetRanking(Member&, const TournamentGetCurrentRankingsOtherBracketRequest& request,
                               Payload& payload) {
    const size_t league = FindLeagueNamed(request.bracketid());
    if (league == LEAGUES.size()) return No("league");
    auto& reply = *payload.mutable_tournamentgetcurrentrankingsotherbracket();
    AddPage(RankNow(league), request.page(), reply, [&](const Standing& standing, int rank) {
        auto& user = *reply.add_rankings();
        user = Describe(standing.shortId);
        user.set_rank(rank);
    });
    return Yes();
}

std::string Tournament::FindChampion(size_t league, int season) const {
    for (const auto& champion : m_common.state.tournament().champions())
        if (champion.season() == season && champion.bracket_id() == LEAGUES[league])
            return champion.short_id();
    const std::vector<Standing> ranking = Rank(league, season, GetStart(season + 1));
    return ranking.empty() ? "" : ranking.front().shortId;
}

// The game shows the season in place of the rank.
Outcome Tournament::GetChampions(Member& member, const TournamentGetPastRankingsRequest& request,
                                 Payload& payload) {
    EndSeason();
    const size_t league = FindLeagueNamed(member.tournament().bracket_id());
    if (league == LEAGUES.size()) return EnterAgain();
    std::vector<int> seasons;
    for (int season = GetSeason() - 1; season > 0 && int(seasons.size()) < SHOWN_SEASONS; --season)
        seasons.push_back(season);
    auto& reply = *payload.mutable_tournamentgetpastrankings();
    AddPage(seasons, request.page(), reply, [&](int season, int) {
        auto& user = *reply.add_rankings();
        user = Describe(FindChampion(league, season));
        user.set_seasonid(std::to_string(season));
        user.set_rank(1);
    });
    return Yes();
}

Outcome Tournament::GetRewards(Member&, const TournamentGetRewardsInfoRequest& request, Payload& payload) {
    auto& reply = *payload.mutable_tournamentgetrewardsinfo();
    for (const auto& entry :
         m_common.content.Get<Torvane::Game::PBServerSeasonAwardDatabase>().configs_map()) {
        const auto& row = entry.value();
        if (row.bracketid() != request.bracketid()) continue;
        auto& range = *reply.add_rewards();
        range.set_startrank(row.startrank());
        range.set_endrank(row.endrank());
        for (const Reward& reward : ReadAwards(row.awardtypes(), row.awarditemids(), row.awarditemnums()))
            *range.add_rewards() = reward;
    }
    return Yes();
}

}  // namespace server
