/*
 * Keeps the guilds in the server's state: finds and ranks them, changes who belongs to them, posts
 * the chests of the check-in and describes them for the game. The pointers and references handed
 * out lead straight into that state, so they end when the guild or member is erased. Check-ins of
 * real players are stored, while those of rivals are worked out from their number and the day
 * whenever somebody asks. Join and Leave together carry a player's daily limits from one guild to
 * the next.
 */
#include "server/guild_hall.h"

#include <numeric>

#include "proto/guild_config.pb.h"
#include "proto/server_config.pb.h"
#include "proto/server_state.pb.h"
#include "server/content.h"
#include "server/erase_if.h"
#include "server/fate.h"
#include "server/guild_lottery.h"
#include "server/mailbox.h"
#include "server/members.h"
#include "server/people.h"
#include "server/rivals.h"
#include "server/words.h"

namespace server {
namespace {

using namespace std::chrono;
using namespace Torvane::Game;
using marchlit::server::GuildApplication;

constexpr const char* AVATAR = "bg_guild_badge";
constexpr int FIRST_ENTRY_LEVEL = 30;
constexpr int FREE_OF = 6;  // one rival of so many stays without a guild
constexpr days AWAY(7);

template <class Applications>
bool Has(const Applications& applications, const std::string& shortId) {
    return std::any_of(applications.begin(), applications.end(),
                       [&](const GuildApplication& each) { return each.short_id() == shortId; });
}

}  // namespace

GuildHall::GuildHall(const GuildLottery& lottery, const Common& common)
    : m_lottery(lottery), m_common(common) {
    m_common.mailbox.AddSender([this](Member& member) {
        WorkOut();
        InviteMember(member);
    });
}

// --- guilds and members

std::vector<Guild*> GuildHall::Rank() {
    std::vector<Guild*> guilds;
    for (Guild& guild : *m_common.state.mutable_guilds()->mutable_guilds()) guilds.push_back(&guild);
    // Level counts before points: level 5 with 10 points stands above level 4 with 900. Guilds
    // equal in both keep the order in which they are stored.
    std::stable_sort(guilds.begin(), guilds.end(), [](const Guild* a, const Guild* b) {
        return std::pair(a->level(), a->points()) > std::pair(b->level(), b->points());
    });
    return guilds;
}
Guild* GuildHall::Find(const std::string& guildId) {
    for (Guild& guild : *m_common.state.mutable_guilds()->mutable_guilds())
        if (GetGuildId(guild) == guildId) return &guild;
    return nullptr;
}
Guild* GuildHall::FindOf(const Member& member) {
    return m_common.people.FindGuildOf(member.record().shortid());
}

GuildMember* GuildHall::FindMember(Guild& guild, const std::string& shortId) {
    for (GuildMember& member : *guild.mutable_members())
        if (member.short_id() == shortId) return &member;
    return nullptr;
}
GuildMember* GuildHall::FindLeader(Guild& guild) {
    for (GuildMember& member : *guild.mutable_members())
        if (member.rank() == GuildRank::Leader) return &member;
    return nullptr;
}

// The old leader steps down first, so naming the same leader again still leaves him leader. The
// time since which a leader has been gone belonged to the last one and is cleared.
void GuildHall::SetLeader(Guild& guild, GuildMember& leader) {
    if (GuildMember* last = FindLeader(guild)) last->set_rank(GuildRank::Normal);
    leader.set_rank(GuildRank::Leader);
    guild.set_leader_gone_since(0);
}

// Without a row every number is 0: the guild then counts as full, opens no chests and gains no
// points.
const PBGuildLevelConfig& GuildHall::GetLevel(const Guild& guild) const {
    const auto* row = m_common.content.Find<PBGuildLevelConfigDatabase>(guild.level());
    return row ? *row : PBGuildLevelConfig::default_instance();
}
bool GuildHall::HasNextLevel(const Guild& guild) const {
    return m_common.content.Find<PBGuildLevelConfigDatabase>(guild.level() + 1);
}
bool GuildHall::IsFull(const Guild& guild) const {
    return guild.members_size() >= GetLevel(guild).guildmembernum();
}
int GuildHall::Count(const Guild& guild, int rank) {
    return int(std::count_if(guild.members().begin(), guild.members().end(),
                             [rank](const GuildMember& member) { return member.rank() == rank; }));
}

Guild& GuildHall::Found(const std::string& name, const std::string& avatarId,
                        const std::string& leaderShortId) {
    auto& guilds = *m_common.state.mutable_guilds();
    // The counter holds the number given last and isn't lowered when a guild goes, so no number or
    // short id comes back. The first guild gets number 1 and short id 100137, the second 100274.
    guilds.set_next_number(guilds.next_number() + 1);
    Guild& guild = *guilds.add_guilds();
    guild.set_number(guilds.next_number());
    guild.set_short_id(std::to_string(100'000 + guild.number() * 137));
    guild.set_name(name);
    guild.set_avatar_id(avatarId);
    guild.set_level(1);
    guild.set_entry_level(FIRST_ENTRY_LEVEL);
    guild.set_worked_out(ToNumber(m_common.world.now()));
    guild.set_lottery_week(m_lottery.GetWeek());
    Join(guild, leaderShortId, GuildRank::Leader);
    return guild;
}

// The caller has to make sure that there is room and that the player isn't a member yet. shortId
// must not refer into an application or invitation, since the loop erases those and the id is used
// afterwards.
GuildMember& GuildHall::Join(Guild& guild, const std::string& shortId, int rank) {
    // Whoever belongs to a guild has nothing open with any other.
    for (Guild& each : *m_common.state.mutable_guilds()->mutable_guilds())
        for (auto* open : {each.mutable_applications(), each.mutable_invitations()})
            EraseIf(open, [&](const GuildApplication& one) { return one.short_id() == shortId; });
    GuildMember& member = *guild.add_members();
    // Takes back the day that Leave put aside. The swap replaces the whole entry, so it has to
    // come before the fields below are set. Rivals have no Member and start blank.
    if (Member* player = m_common.members.FindByShortId(shortId)) member.Swap(player->mutable_guild_day());
    member.set_short_id(shortId);
    member.set_rank(rank);
    member.set_joined(ToNumber(m_common.world.now()));
    return member;
}

void GuildHall::Apply(Guild& guild, const std::string& shortId) const {
    if (HasApplied(guild, shortId)) return;
    GuildApplication& application = *guild.add_applications();
    application.set_id(fmt::format("application{:016x}", m_common.world.roll()));
    application.set_short_id(shortId);
    application.set_time(ToNumber(m_common.world.now()));
}

// What a day allows it allows once, also to somebody who changes his guild.
void GuildHall::Leave(Guild& guild, const std::string& shortId) {
    Member* player = m_common.members.FindByShortId(shortId);
    if (const GuildMember* member = FindMember(guild, shortId); member && player) {
        // Only what limits a day is kept: contribution, tickets and the date of joining are lost
        // with the guild.
        GuildMember& day = *player->mutable_guild_day();
        day.Clear();
        day.set_check_in_day(member->check_in_day());
        day.set_is_premium(member->is_premium());
        day.set_chests(member->chests());
        day.set_ticket_day_end(member->ticket_day_end());
        day.set_tickets_that_day(member->tickets_that_day());
    }
    EraseIf(guild.mutable_members(), [&](const GuildMember& member) { return member.short_id() == shortId; });
    if (guild.members_size() > 0) return;
    // The number is copied because the guild itself is about to be erased. Once the last member
    // has left, the caller's reference is dead and must not be used again.
    const int number = guild.number();
    EraseIf(m_common.state.mutable_guilds()->mutable_guilds(),
            [number](const Guild& each) { return each.number() == number; });
}

// With a player as leader his last login decides, and exactly seven days isn't enough yet. A rival
// has no Member, so for him only leader_gone_since counts. A guild without a leader is abandoned
// at once.
bool GuildHall::IsAbandoned(Guild& guild) {
    const GuildMember* leader = FindLeader(guild);
    if (!leader) return true;
    if (const Member* member = m_common.members.FindByShortId(leader->short_id()))
        return m_common.world.now() - ToTime(member->record().lastlogindate()) > AWAY;
    return guild.leader_gone_since() > 0;
}

void GuildHall::FoundThoseOfTheTables() {
    const auto& rows = m_common.content.Get<PBServerGuildDatabase>().configs_map();
    // The counter is above 0 once a guild has been founded, even if all are gone again, so the
    // tables are used only once. Without rows nothing is marked, and a later call can still do it.
    if (m_common.state.guilds().next_number() > 0 || rows.empty()) return;
    std::vector<const Rival*> people;
    int number = 0;
    // The level is tested first, so number counts only rivals who are high enough: of twelve such,
    // the sixth and the twelfth stay free.
    for (const Rival& rival : m_common.rivals.ByPower())
        if (rival.level >= GuildRules::OPEN_FROM_LEVEL && ++number % FREE_OF != 0) people.push_back(&rival);
    // Who goes where is a matter of chance.
    std::sort(people.begin(), people.end(),
              [](const Rival* a, const Rival* b) { return Fate{a->number}.Roll() < Fate{b->number}.Roll(); });
    std::vector<const PBServerGuild*> guilds;
    for (const auto& entry : rows) guilds.push_back(&entry.value());
    // Guilds that ask for the highest level choose first. Otherwise those with a low entry level
    // could use up the strong rivals and leave the demanding guilds short.
    std::stable_sort(guilds.begin(), guilds.end(),
                     [](const auto* a, const auto* b) { return a->entrylevel() > b->entrylevel(); });
    for (const PBServerGuild* guild : guilds) {
        std::vector<const Rival*> chosen;
        // Choosing and erasing in one go takes each chosen rival off the list, so nobody gets into
        // two guilds. The rest stay for the next guild.
        std::erase_if(people, [&](const Rival* rival) {
            const bool fits = int(chosen.size()) < guild->membernum() && rival->level >= guild->entrylevel();
            if (fits) chosen.push_back(rival);
            return fits;
        });
        if (!chosen.empty()) Found(*guild, std::move(chosen));
    }
}

// The strongest leads, and those after him get the other ranks.
void GuildHall::Found(const PBServerGuild& row, std::vector<const Rival*> people) {
    std::stable_sort(people.begin(), people.end(),
                     [](const Rival* a, const Rival* b) { return a->level > b->level; });
    Guild& guild = Found(row.guildname(), AVATAR, people.front()->ShortId());
    guild.set_description(row.description());
    // The other Found starts a guild at level 1, so the row's level has to be set before GetLevel
    // is asked for the storage and the ranks.
    guild.set_level(row.guildlevel());
    guild.set_entry_level(row.entrylevel());
    const PBGuildLevelConfig& level = GetLevel(guild);
    guild.set_points(std::round(level.guildexpstorage() * Fate{guild.number()}.Fraction()));
    // Nine days ago is beyond the seven of AWAY. This is also the mark that IsAbandoned tests for
    // a rival, so such a guild can be taken over from the start.
    if (row.leaderisaway()) guild.set_leader_gone_since(ToNumber(m_common.world.now() - AWAY - days(2)));
    // The leader, at 0, is in already. If guildvpnuma is 2 and guildvpnumb is 3, then 1 and 2
    // become vice leaders, 3 to 5 elite, and 6 onwards normal.
    for (int i = 1; i < int(people.size()); ++i) {
        const int rank = i <= level.guildvpnuma()                         ? GuildRank::ViceLeader
                         : i <= level.guildvpnuma() + level.guildvpnumb() ? GuildRank::Elite
                                                                          : GuildRank::Normal;
        Join(guild, people[size_t(i)]->ShortId(), rank).set_contribution(Fate{guild.number(), i}.Below(2000));
    }
}

// --- the check-in

int64_t GuildHall::GetDay() const { return floor<days>(m_common.world.now()).time_since_epoch().count(); }

// A rival who doesn't come on a day does so at the end of time.
Time GuildHall::GetCheckIn(const Rival& rival, int64_t day) {
    // The same rival and day must give the same rolls every time, since nothing is stored. The
    // first roll decides whether he comes, the second the minute: 615 is 10:15 universal. Swapping
    // them would change past days too.
    Fate fate{rival.number, day};
    return fate.Fraction() < GuildRules::RIVAL_COMES ? sys_days(days(day)) + minutes(fate.Below(24 * 60))
                                                     : Time::max();
}

int GuildHall::CountCheckIns(const Guild& guild) const {
    const int64_t day = GetDay();
    const Time now = m_common.world.now();
    int count = 0;
    for (const GuildMember& member : guild.members()) {
        const bool isGone = guild.leader_gone_since() > 0 && member.rank() == GuildRank::Leader;
        const Rival* rival = m_common.rivals.Find(member.short_id());
        // A rival counts once his minute has come, so the number rises during the day without any
        // call. A leader who is gone doesn't count. For a player only the stored day matters.
        count += rival ? !isGone && GetCheckIn(*rival, day) <= now : member.check_in_day() == day;
    }
    return count;
}

// If the chests need 5, 10 and 20 check-ins, 12 check-ins open two.
int GuildHall::CountChests(const Guild& guild, int checkIns) const {
    const auto& needed = GetLevel(guild).guildsigninrewardneedmember();
    return int(std::count_if(needed.begin(), needed.end(),
                             [checkIns](const IntEntry& entry) { return checkIns >= entry.value(); }));
}

void GuildHall::PostChests(Guild& guild, int checkIns, int64_t day) {
    const PBGuildLevelConfig& level = GetLevel(guild);
    const int open = CountChests(guild, checkIns);
    for (GuildMember& guildMember : *guild.mutable_members()) {
        // This also turns everybody away while no chest is open, since nobody has fewer than 0.
        // Below it open is therefore at least 1, and open - 1 isn't negative.
        if (guildMember.check_in_day() != day || guildMember.chests() >= open) continue;
        Member* member = m_common.members.FindByShortId(guildMember.short_id());
        if (!member) continue;
        std::vector<Reward> rewards;
        // The index list tells where each chest's rewards end in the two lists of currencies. With
        // ends 2, 5 and 9, one chest received and three open, entries 2 to 8 go into the letter.
        const int begin =
            guildMember.chests() == 0 ? 0 : ValueAt(level.guildsigninrewardindex(), guildMember.chests() - 1);
        for (int i = begin; i < ValueAt(level.guildsigninrewardindex(), open - 1); ++i)
            rewards.push_back(MakeReward(RewardType::Currency,
                                         ValueAt(level.guildsigninrewardcurrencyid(), i),
                                         ValueAt(level.guildsigninrewardcurrencynum(), i)));
        m_common.mailbox.Post(*member, "guild_chests", {guild.name(), std::to_string(open)}, rewards);
        guildMember.set_chests(open);
    }
}

// The storage caps the gain but doesn't take away what is already above it. With a storage of
// 1000, 990 and 30 make 1000, while 1200 stays 1200.
void GuildHall::AddPoints(Guild& guild, double points) const {
    guild.set_points(
        std::min(guild.points() + points, std::max(GetLevel(guild).guildexpstorage(), guild.points())));
}

void GuildHall::Invite(Guild& guild, const std::string& shortId) {
    EraseIf(guild.mutable_invitations(),
            [&](const GuildApplication& each) { return each.short_id() == shortId; });
    GuildApplication& invitation = *guild.add_invitations();
    invitation.set_short_id(shortId);
    invitation.set_time(ToNumber(m_common.world.now()));
    Member* member = m_common.members.FindByShortId(shortId);
    if (!member) return;
    m_common.mailbox.Post(*member, "guild_invitation", {guild.name()}, "guildInvite", GetGuildId(guild));
}

bool GuildHall::HasApplied(const Guild& guild, const std::string& shortId) {
    return Has(guild.applications(), shortId);
}
bool GuildHall::IsInvited(const Guild& guild, const std::string& shortId) {
    return Has(guild.invitations(), shortId);
}

void GuildHall::TellLeader(Guild& guild, const std::string& letter, const std::string& shortId) {
    const GuildMember* leader = FindLeader(guild);
    // No letter goes out if there is no leader, if he is the one it is about, or if he is a rival,
    // who has no Member.
    Member* member = leader && leader->short_id() != shortId
                         ? m_common.members.FindByShortId(leader->short_id())
                         : nullptr;
    const auto profile = m_common.people.Find(shortId);
    if (!member || !profile) return;
    m_common.mailbox.Post(*member, letter, {guild.name(), profile->username()}, "guildQuit");
}

// --- how the game sees them

PBServerGuildMemberModel GuildHall::Describe(const Guild& guild, const GuildMember& guildMember) const {
    PBServerGuildMemberModel described;
    described.set_shortid(guildMember.short_id());
    described.set_rank(guildMember.rank());
    described.set_contribution(guildMember.contribution());
    const std::optional<PBServerMemberModel> profile = m_common.people.Find(guildMember.short_id());
    if (!profile) return described;
    described.set_userlevel(profile->userlevel());
    described.set_username(profile->username());
    described.set_useravatar(profile->useravatar());
    described.set_maxpower(profile->maxpower());
    described.set_country(profile->country());
    described.set_lastlogindate(profile->lastlogindate());
    const Rival* rival = m_common.rivals.Find(guildMember.short_id());
    if (!rival) return described;
    // He came last when he signed in last, and brought his contribution each time.
    const Time now = m_common.world.now();
    // Goes back from today to the last day whose check-in lies in the past. At 15:00 a check-in
    // due at 20:00 today is passed over, and so are days on which he doesn't come.
    int64_t day = GetDay();
    while (GetCheckIn(*rival, day) > now) --day;
    const bool isGone = guildMember.rank() == GuildRank::Leader && guild.leader_gone_since() > 0;
    const Time last = isGone ? ToTime(guild.leader_gone_since()) : GetCheckIn(*rival, day);
    described.set_lastlogindate(ToText(last));
    // A leader marked as gone from the start left nine days before he joined by the record. That
    // gives -9 days, which would lower his contribution, so it is raised to 0.
    const double daysHere = std::max(InDays(last) - InDays(ToTime(guildMember.joined())), 0.0);
    described.set_contribution(guildMember.contribution() +
                               int(daysHere * GuildRules::RIVAL_COMES * GuildRules::CHECK_IN_COINS));
    return described;
}

PBServerGuildModel GuildHall::Describe(Guild& guild, const Member& viewer) {
    PBServerGuildModel described;
    described.set__id(GetGuildId(guild));
    described.set_serverid(SERVER_ID);
    described.set_shortid(guild.short_id());
    described.set_name(guild.name());
    described.set_avatarid(guild.avatar_id());
    described.set_level(guild.level());
    described.set_autoacceptlevel(guild.entry_level());
    described.set_desc(m_common.words.Get(guild.description(), viewer.record().langauage()));
    described.set_membernumber(guild.members_size());
    described.set_points(int(guild.points()));
    if (const GuildMember* leader = FindLeader(guild)) {
        described.mutable_leader()->set_shortid(leader->short_id());
        if (const auto profile = m_common.people.Find(leader->short_id()))
            described.mutable_leader()->set_username(profile->username());
    }
    described.set_eventcheckintotalcheckins(CountCheckIns(guild));
    *described.mutable_eventlotteryprizepool() = guild.prizes();
    described.set_eventlotterylastwinningticket(guild.last_winning_ticket());
    const GuildMember* own = FindMember(guild, viewer.record().shortid());
    // Somebody from outside gets only what is filled in above; the rest is the viewer's own
    // standing in the guild.
    if (!own) return described;

    *described.add_player() = Describe(guild, *own);
    described.set_canseizeguild(own->rank() != GuildRank::Leader && IsAbandoned(guild));
    // The stored chests and premium mark belong to the day of the last check-in. Three chests from
    // yesterday therefore have to show as 0 until he checks in again.
    const bool hasCheckedIn = own->check_in_day() == GetDay();
    auto& checkIn = *described.add_eventcheckinplayer();
    checkIn.set_shortid(own->short_id());
    checkIn.set_checkedin(hasCheckedIn);
    checkIn.set_ispremium(hasCheckedIn && own->is_premium());
    checkIn.set_rewardsclaimed(hasCheckedIn ? own->chests() : 0);
    auto& lottery = *described.add_eventlotteryplayer();
    lottery.set_shortid(own->short_id());
    // As in BuyTicket, the stored count is void once the player's day has ended.
    lottery.set_ticketspurchased(
        ToNumber(m_common.world.now()) < own->ticket_day_end() ? own->tickets_that_day() : 0);
    return described;
}

}  // namespace server
