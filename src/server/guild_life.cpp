// What the rivals do in the guilds while nobody looks: they sign in, apply, and answer.
#include "proto/guild_config.pb.h"
#include "proto/server_state.pb.h"
#include "server/erase_if.h"
#include "server/fate.h"
#include "server/guild_hall.h"
#include "server/guild_lottery.h"
#include "server/mailbox.h"
#include "server/members.h"
#include "server/people.h"
#include "server/rivals.h"

namespace server {
namespace {

using namespace std::chrono;
using namespace Torvane::Game;
using marchlit::server::GuildApplication;

// Time is cut into steps of this length, counted from the epoch, and each step brings a guild one
// newcomer at most.
constexpr hours NEWCOMER_EVERY(8);
constexpr int MOST_APPLICATIONS = 12;
constexpr days INVITED_EVERY(5);

// When somebody answers who was asked at this time, and what.
bool HasAnswered(const GuildApplication& question, Time now) {
    // The wait hangs on the question's time and the asker's id alone, so no due time has to be
    // stored. Below(18) gives 0 to 17, which makes the wait 1 to 18 hours.
    Fate fate{question.time(), std::atoi(question.short_id().c_str())};
    return now >= ToTime(question.time()) + hours(1 + fate.Below(18));
}
bool SaysYes(const GuildApplication& question) {
    // The extra 1 in the seed keeps this draw apart from the one for the wait in HasAnswered.
    return Fate{question.time(), std::atoi(question.short_id().c_str()), 1}.Fraction() < 0.85;
}

}  // namespace

void GuildHall::WorkOut() {
    // The guilds of the tables have to exist before the loop, or they would miss this round.
    FoundThoseOfTheTables();
    for (Guild& guild : *m_common.state.mutable_guilds()->mutable_guilds()) WorkOut(guild);
}

void GuildHall::WorkOut(Guild& guild) {
    // Both times are taken once, so that all the steps below settle the same stretch.
    const Time now = m_common.world.now(), last = ToTime(guild.worked_out());
    const int64_t lastDay = floor<days>(last).time_since_epoch().count();
    int rivals = 0, came = 0;  // and how many signed in on the day of the last look
    for (const GuildMember& member : guild.members()) {
        const Rival* rival = m_common.rivals.Find(member.short_id());
        rivals += rival != nullptr;
        came += rival ? GetCheckIn(*rival, lastDay) <= now : member.check_in_day() == lastDay;
    }
    // When the last look was on an earlier day, that day's chests are settled first, with the
    // count for that day, and then today's.
    if (lastDay != GetDay()) PostChests(guild, came, lastDay);
    PostChests(guild, CountCheckIns(guild), GetDay());
    const double pointsADay = rivals * GuildRules::RIVAL_COMES * GuildRules::CHECK_IN_POINTS *
                              GetLevel(guild).guildexpincreaseparameter();
    // Rounding the running totals and not the difference keeps fractions from getting lost between
    // frequent looks. At 40 points a day, a look at day 10.31 stands at 412, one at 10.32 still at
    // 412 and adds nothing, and one at 10.33 at 413 and adds 1.
    AddPoints(guild, std::floor(pointsADay * InDays(now)) - std::floor(pointsADay * InDays(last)));
    m_lottery.WorkOut(guild);
    WorkOutNewcomers(guild);
    AnswerApplications(guild);
    AnswerInvitations(guild);
    // This has to come last, because WorkOutNewcomers still reads the old mark to know where to
    // begin.
    guild.set_worked_out(ToNumber(now));
}

// Some rivals find their way to a guild that a member leads.
void GuildHall::WorkOutNewcomers(Guild& guild) {
    constexpr int LONGEST_PAST = 15;
    const GuildMember* leader = FindLeader(guild);
    if (!leader || !m_common.members.FindByShortId(leader->short_id())) return;
    const int64_t step = seconds(NEWCOMER_EVERY).count(), until = ToNumber(m_common.world.now()) / step;
    // Starts with the step after the last look, so that no step counts twice. With steps of 28800
    // seconds, a last look at 100000 lies in step 3 and a look at 200000 in step 6: steps 4, 5 and
    // 6 are worked out. After a long silence only the newest 16 are.
    for (int64_t i = std::max(guild.worked_out() / step + 1, until - LONGEST_PAST); i <= until; ++i) {
        if (IsFull(guild) || guild.applications_size() >= MOST_APPLICATIONS) return;
        std::vector<const Rival*> free;
        // The list is made anew in each step, since the step before may have let one of these
        // rivals join or apply.
        for (const Rival& rival : m_common.rivals.ByPower())
            if (rival.level >= GuildRules::OPEN_FROM_LEVEL && !HasApplied(guild, rival.ShortId()) &&
                !m_common.people.FindGuildOf(rival.ShortId()))
                free.push_back(&rival);
        if (free.empty()) return;
        const Rival& rival = *free[size_t(Fate{guild.number(), i}.Below(int(free.size())))];
        // Whoever reaches the entry level comes in at once; the others wait for the leader's
        // answer.
        if (rival.level >= guild.entry_level())
            Join(guild, rival.ShortId());
        else
            Apply(guild, rival.ShortId());
    }
}

// A rival who leads answers within a day.
void GuildHall::AnswerApplications(Guild& guild) {
    const GuildMember* leader = FindLeader(guild);
    if (!leader || m_common.members.FindByShortId(leader->short_id()) || guild.leader_gone_since() > 0)
        return;
    // Holds copies, since the originals are gone from the guild once EraseIf is done.
    std::vector<GuildApplication> answered;
    EraseIf(guild.mutable_applications(), [&](const GuildApplication& application) {
        if (!HasAnswered(application, m_common.world.now())) return false;
        answered.push_back(application);
        return true;
    });
    for (const GuildApplication& application : answered) {
        // Asked for each application anew, as the one before may have taken the last place.
        const bool isIn =
            SaysYes(application) && !IsFull(guild) && !m_common.people.FindGuildOf(application.short_id());
        if (isIn) Join(guild, application.short_id());
        if (Member* member = m_common.members.FindByShortId(application.short_id()))
            m_common.mailbox.Post(*member, isIn ? "guild_yes" : "guild_no", {guild.name()});
    }
}

void GuildHall::AnswerInvitations(Guild& guild) {
    std::vector<GuildApplication> answered;
    EraseIf(guild.mutable_invitations(), [&](const GuildApplication& invitation) {
        const bool isRival = m_common.rivals.Find(invitation.short_id());
        // A rival's invitation goes when he has answered, a member's when it has lain for more
        // than 14 days. Only the rivals' are kept for the loop below.
        if (!(isRival ? HasAnswered(invitation, m_common.world.now())
                      : m_common.world.now() - ToTime(invitation.time()) > days(14)))
            return false;
        if (isRival) answered.push_back(invitation);
        return true;
    });
    for (const GuildApplication& invitation : answered)
        if (SaysYes(invitation) && !IsFull(guild) && !m_common.people.FindGuildOf(invitation.short_id()))
            Join(guild, invitation.short_id());
}

// Now and then a guild would like to have a member who belongs to none.
void GuildHall::InviteMember(Member& member) {
    if (member.record().userlevel() < GuildRules::OPEN_FROM_LEVEL || FindOf(member)) return;
    const std::string& shortId = member.record().shortid();
    std::vector<Guild*> guilds;
    for (Guild& guild : *m_common.state.mutable_guilds()->mutable_guilds()) {
        // A member chooses for himself whom he invites.
        const GuildMember* leader = FindLeader(guild);
        if (leader && m_common.members.FindByShortId(leader->short_id())) continue;
        // One fresh invitation ends the whole search and not just this guild's turn, so a member
        // isn't asked by several of these guilds within five days.
        for (const GuildApplication& invitation : guild.invitations())
            if (invitation.short_id() == shortId &&
                m_common.world.now() - ToTime(invitation.time()) < INVITED_EVERY)
                return;
        if (!IsFull(guild) && guild.entry_level() <= member.record().userlevel()) guilds.push_back(&guild);
    }
    // Without this, the modulo below would divide by zero.
    if (guilds.empty()) return;
    Invite(*guilds[m_common.world.roll() % guilds.size()], shortId);
}

}  // namespace server
