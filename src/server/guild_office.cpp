/*
 * Answers the requests of players about their guild. Most handlers first set up a Desk, which
 * brings all guilds up to date and finds the sender's guild and his place in it; then they check
 * his rank, change the guild through GuildHall or directly, and often send back its new
 * description. A refusal returns before anything in the guild is changed by the handler. Several
 * requests that find their aim already reached are answered with yes, so that repeating them does
 * no harm.
 */
#include "server/guild_office.h"

#include "proto/guild_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"
#include "server/guild_hall.h"
#include "server/mailbox.h"
#include "server/members.h"
#include "server/names.h"
#include "server/pages.h"
#include "server/people.h"

namespace server {
namespace {

using namespace marchlit::protobuf;

constexpr int APPLICATIONS_A_PAGE = 6;
// Edit takes no other level than these.
constexpr int ENTRY_LEVELS[] = {15, 30, 50, 70, 90, 120};  // that the game offers

Outcome NotYourRank() { return No("guild.rank"); }

// The member's guild and his place in it.
struct Desk {
    // Both point into the server's state and stay null if the member has no guild.
    Guild* guild = nullptr;
    GuildMember* own = nullptr;

    Desk(GuildHall& hall, const Member& member) {
        // Has to come before the search, since it may found guilds and add or remove members, and
        // the pointers are taken from what is there afterwards.
        hall.WorkOut();
        guild = hall.FindOf(member);
        if (guild) own = GuildHall::FindMember(*guild, member.record().shortid());
    }
    // True only with a place in a guild, so after this or IsInCharge a handler may use guild and
    // own without asking for null.
    bool IsLeader() const { return own && own->rank() == GuildRank::Leader; }
    bool IsInCharge() const { return IsLeader() || (own && own->rank() == GuildRank::ViceLeader); }
};

}  // namespace

GuildOffice::GuildOffice(Answers& answers, GuildHall& hall, const Common& common)
    : m_hall(hall), m_common(common) {
    // The handlers are bound to this object, so it has to stay in place as long as they can be
    // called.
    answers.Add("guild/getMembers", this, &GuildOffice::GetMembers);
    answers.Add("guild/getMember", this, &GuildOffice::GetMember);
    answers.Add("guild/searchMember", this, &GuildOffice::SearchMember);
    answers.Add("guild/inviteMember", this, &GuildOffice::Invite);
    answers.Add("guild/getApplications", this, &GuildOffice::GetApplications);
    answers.Add("guild/approveApplication", this, &GuildOffice::Approve);
    answers.Add("guild/rejectApplication", this, &GuildOffice::Reject);
    answers.Add("guild/kickMember", this, &GuildOffice::Kick);
    answers.Add("guild/changeMemberRank", this, &GuildOffice::ChangeRank);
    answers.Add("guild/transferLeader", this, &GuildOffice::HandOver);
    answers.Add("guild/seize", this, &GuildOffice::TakeOver);
    answers.Add("guild/edit", this, &GuildOffice::Edit);
    answers.Add("guild/level", this, &GuildOffice::Grow);
}

// --- members

Outcome GuildOffice::GetMembers(Member& member, const GuildGetMembersRequest& request, Payload& payload) {
    const Desk desk(m_hall, member);
    if (!desk.guild) return NoGuild();
    // Sorts pointers, which leaves the guild's own order alone. Equal ranks keep that order, so
    // that the pages fit together from one request to the next.
    std::vector<const GuildMember*> all;
    for (const GuildMember& each : desk.guild->members()) all.push_back(&each);
    std::stable_sort(all.begin(), all.end(),
                     [](const GuildMember* a, const GuildMember* b) { return a->rank() > b->rank(); });
    auto& reply = *payload.mutable_guildgetmembers();
    for (const GuildMember* each : TakePage(all, request.page(), reply))
        *reply.add_members() = m_hall.Describe(*desk.guild, *each);
    return Yes();
}

Outcome GuildOffice::GetMember(Member&, const GuildGetMemberRequest& request, Payload& payload) {
    // Looks among all people and not just in the sender's guild, so no Desk is needed.
    const auto profile = m_common.people.Find(request.shortid(), true);
    if (!profile) return No("player");
    *payload.mutable_guildgetmember()->mutable_member() = *profile;
    return Yes();
}

Outcome GuildOffice::SearchMember(Member&, const GuildSearchMemberRequest& request, Payload& payload) {
    // The same search as in GetMember, but the reply goes into its own message.
    const auto profile = m_common.people.Find(request.shortid(), true);
    if (!profile) return No("player");
    *payload.mutable_guildsearchmember()->mutable_member() = *profile;
    return Yes();
}

Outcome GuildOffice::Invite(Member& member, const GuildInviteMemberRequest& request, Payload&) {
    const Desk desk(m_hall, member);
    // Any member of a guild may invite, whatever his rank.
    if (!desk.guild) return NoGuild();
    const auto profile = m_common.people.Find(request.shortid());
    if (!profile) return No("player");
    if (profile->userlevel() < GuildRules::OPEN_FROM_LEVEL) return No("guild.young");
    if (profile->has_guildinfo()) return No("guild.taken");
    // Somebody who has an invitation already gets no second one, and the sender hears yes all the
    // same.
    if (!GuildHall::IsInvited(*desk.guild, request.shortid())) m_hall.Invite(*desk.guild, request.shortid());
    return Yes();
}

Outcome GuildOffice::GetApplications(Member& member, const GuildGetApplicationsRequest& request,
                                     Payload& payload) {
    const Desk desk(m_hall, member);
    if (!desk.guild) return NoGuild();
    std::vector<const marchlit::server::GuildApplication*> all;
    for (const auto& each : desk.guild->applications()) all.push_back(&each);
    auto& reply = *payload.mutable_guildgetapplications();
    for (const auto* each : TakePage(all, request.page(), reply, APPLICATIONS_A_PAGE)) {
        auto& application = *reply.add_applications();
        // Reject finds the application by this id, while Approve goes by the applicant's short id.
        application.set__id(each->id());
        // An applicant has no entry among the members, so a passing one is made up for Describe.
        // It never gets into the guild.
        GuildMember applicant;
        applicant.set_short_id(each->short_id());
        applicant.set_rank(GuildRank::Normal);
        *application.mutable_member() = m_hall.Describe(*desk.guild, applicant);
    }
    return Yes();
}

Outcome GuildOffice::Approve(Member& member, const GuildApproveApplicationRequest& request,
                             Payload& payload) {
    const Desk desk(m_hall, member);
    if (!desk.IsInCharge()) return NotYourRank();
    // If he is in already, perhaps because another in charge was quicker, there is nothing left to
    // do and the sender just gets the guild.
    if (!GuildHall::FindMember(*desk.guild, request.shortid())) {
        if (!GuildHall::HasApplied(*desk.guild, request.shortid())) return No("guild.elsewhere");
        if (m_hall.IsFull(*desk.guild)) return No("guild.yoursIsFull");
        m_hall.Join(*desk.guild, request.shortid());
        // Finds nobody for a rival, who gets no letter.
        if (Member* joined = m_common.members.FindByShortId(request.shortid()))
            m_common.mailbox.Post(*joined, "guild_yes", {desk.guild->name()});
    }
    *payload.mutable_guildapproveapplication()->mutable_guild() = m_hall.Describe(*desk.guild, member);
    return Yes();
}

Outcome GuildOffice::Reject(Member& member, const GuildRejectApplicationRequest& request, Payload&) {
    const Desk desk(m_hall, member);
    if (!desk.IsInCharge()) return NotYourRank();
    auto* applications = desk.guild->mutable_applications();
    const auto found = std::find_if(applications->begin(), applications->end(),
                                    [&](const auto& each) { return each.id() == request.applicationid(); });
    // An application that is gone already counts as rejected.
    if (found == applications->end()) return Yes();
    // The letter has to go out before the erasing, which makes the iterator invalid.
    if (Member* refused = m_common.members.FindByShortId(found->short_id()))
        m_common.mailbox.Post(*refused, "guild_no", {desk.guild->name()});
    applications->erase(found);
    return Yes();
}

// --- ranks

Outcome GuildOffice::Kick(Member& member, const GuildKickMemberRequest& request, Payload& payload) {
    const Desk desk(m_hall, member);
    // The order matters: own may be null until IsInCharge has said yes. Nobody can kick himself
    // here.
    if (!desk.IsInCharge() || request.shortid() == desk.own->short_id()) return NotYourRank();
    if (const GuildMember* other = GuildHall::FindMember(*desk.guild, request.shortid())) {
        if (other->rank() == GuildRank::Leader) return No("guild.kickLeader");
        if (Member* kicked = m_common.members.FindByShortId(request.shortid()))
            m_common.mailbox.Post(*kicked, "guild_kicked", {desk.guild->name()}, "guildKick");
        // The sender himself stays a member, so the guild can't run empty here and can still be
        // described below.
        m_hall.Leave(*desk.guild, request.shortid());
    }
    *payload.mutable_guildkickmember()->mutable_guild() = m_hall.Describe(*desk.guild, member);
    return Yes();
}

Outcome GuildOffice::ChangeRank(Member& member, const GuildChangeMemberRankRequest& request, Payload&) {
    const Desk desk(m_hall, member);
    if (!desk.IsInCharge() || request.shortid() == desk.own->short_id()) return NotYourRank();
    GuildMember* other = GuildHall::FindMember(*desk.guild, request.shortid());
    if (!other) return No("guild.left");
    // Asked before the places are counted, or somebody would be refused the rank he holds when it
    // is full.
    if (other->rank() == request.rank()) return Yes();
    const auto& level = m_hall.GetLevel(*desk.guild);
    // The leader's rank is missing on purpose of the check below: a rank that isn't in this map is
    // refused, so leading passes on only through HandOver and TakeOver.
    const std::map<int, int> places = {{GuildRank::ViceLeader, level.guildvpnuma()},
                                       {GuildRank::Elite, level.guildvpnumb()},
                                       {GuildRank::Normal, level.guildmembernum()}};
    const auto place = places.find(request.rank());
    // A vice leader may give the lower ranks, but only the leader names a vice leader.
    if (other->rank() == GuildRank::Leader || place == places.end() ||
        (request.rank() == GuildRank::ViceLeader && !desk.IsLeader()))
        return NotYourRank();
    // The other isn't counted yet, as he holds a different rank. With 2 places and 2 holders he is
    // refused, with 1 holder he gets the second place.
    if (GuildHall::Count(*desk.guild, request.rank()) >= place->second) return No("guild.places");
    other->set_rank(request.rank());
    return Yes();
}

Outcome GuildOffice::HandOver(Member& member, const GuildTransferLeaderRequest& request, Payload& payload) {
    const Desk desk(m_hall, member);
    if (!desk.guild) return NoGuild();
    GuildMember* other = GuildHall::FindMember(*desk.guild, request.shortid());
    if (!other) return No("guild.left");
    // If the other leads already, the answer is yes without a look at the sender's rank. A
    // repeated request thus succeeds, though its sender has just given up the lead.
    if (other->rank() != GuildRank::Leader) {
        if (!desk.IsLeader()) return NotYourRank();
        GuildHall::SetLeader(*desk.guild, *other);
    }
    *payload.mutable_guildtransferleader()->mutable_guild() = m_hall.Describe(*desk.guild, member);
    return Yes();
}

Outcome GuildOffice::TakeOver(Member& member, Payload& payload) {
    const Desk desk(m_hall, member);
    if (!desk.guild) return NoGuild();
    if (!desk.IsLeader()) {
        // Any rank may take over, as long as the leader still counts as away at this moment.
        if (!m_hall.IsAbandoned(*desk.guild)) return No("guild.leaderIsBack");
        GuildHall::SetLeader(*desk.guild, *desk.own);
    }
    *payload.mutable_guildseize()->mutable_guild() = m_hall.Describe(*desk.guild, member);
    return Yes();
}

// --- the guild

// The game sends only what changes. An emptied description looks like one that isn't there: it comes with the
// entry level that the guild has already, and nothing else.
Outcome GuildOffice::Edit(Member& member, const GuildEditRequest& request, Payload&) {
    const Desk desk(m_hall, member);
    if (!desk.IsInCharge()) return NotYourRank();
    // Name and picture are up to the leader; a vice leader may change the description and the
    // entry level.
    const bool isOfTheLeader = !request.name().empty() || !request.avatarid().empty();
    if (isOfTheLeader && !desk.IsLeader()) return NotYourRank();
    // Checked before the first change, so that a refused edit leaves nothing half done.
    if (!IsShort(request.name(), Longest::GuildName) || !IsShort(request.desc(), Longest::GuildText))
        return No("guild.text");
    Guild& guild = *desk.guild;
    if (!request.name().empty()) guild.set_name(request.name());
    if (!request.avatarid().empty()) guild.set_avatar_id(request.avatarid());
    const int level = request.autoacceptlevel();
    // Compared before the level is set below, since the old one tells whether the description was
    // emptied. In a guild with entry level 30, a request with just 30 clears the description, and
    // one with just 50 leaves it as it is.
    const bool isSameLevel = level == guild.entry_level();
    if (!request.desc().empty() || (isSameLevel && !isOfTheLeader)) guild.set_description(request.desc());
    // Other numbers are passed over without a refusal, as is the 0 of a request that names no
    // level.
    if (std::ranges::count(ENTRY_LEVELS, level)) guild.set_entry_level(level);
    return Yes();
}

Outcome GuildOffice::Grow(Member& member, Payload& payload) {
    const Desk desk(m_hall, member);
    // A vice leader may spend the points only while the leader isn't away for too long.
    if (!desk.IsInCharge() || (!desk.IsLeader() && m_hall.IsAbandoned(*desk.guild))) return NotYourRank();
    Guild& guild = *desk.guild;
    // The row of the present level holds the price of the step to the next one.
    const double price = m_hall.GetLevel(guild).guildexp();
    if (!m_hall.HasNextLevel(guild)) return No("guild.level");
    if (guild.points() < price) return No("guild.points");
    // What is left over stays with the guild: 1200 points at a price of 1000 leave 200.
    guild.set_points(guild.points() - price);
    guild.set_level(guild.level() + 1);
    *payload.mutable_guildlevel()->mutable_guild() = m_hall.Describe(guild, member);
    return Yes();
}

}  // namespace server
