/*
 * Answers the calls by which a player finds, founds, enters and leaves a guild. Each handler lets
 * the hall work itself out first and looks guilds up only afterwards, so no pointer to a guild is
 * held across that step. It then checks its conditions, makes changes through the hall, and puts
 * any guild to show into its part of the payload. The level that Enter stores in the member's
 * record is the one that Create and Apply compare.
 */
#include "server/guild_doors.h"

#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"
#include "server/guild_hall.h"
#include "server/names.h"
#include "server/pages.h"

namespace server {
namespace {

using namespace marchlit::protobuf;

constexpr int CREATE_FROM_LEVEL = 15;

const std::string& IdOf(const Member& member) { return member.record().shortid(); }

Outcome NoSuchGuild() { return No("guild.gone"); }
Outcome IsInAnother() { return No("guild.another"); }
Outcome GuildIsFull() { return No("guild.full"); }

}  // namespace

// Answers gets the address of this object with each handler, so the object has to stay where it is
// as long as calls can come in.
GuildDoors::GuildDoors(Answers& answers, GuildHall& hall) : m_hall(hall) {
    answers.Add("guild/enter", this, &GuildDoors::Enter);
    answers.Add("guild/list", this, &GuildDoors::List);
    answers.Add("guild/search", this, &GuildDoors::Search);
    answers.Add("guild/get", this, &GuildDoors::Get);
    answers.Add("guild/create", this, &GuildDoors::Create);
    answers.Add("guild/apply", this, &GuildDoors::Apply);
    answers.Add("guild/join", this, &GuildDoors::Join);
    answers.Add("guild/quit", this, &GuildDoors::Quit);
}

Outcome GuildDoors::Enter(Member& member, const GuildEnterRequest& request, Payload& payload) {
    m_hall.WorkOut();
    auto& record = *member.mutable_record();
    record.set_guilddata(request.guilddata());
    record.set_userlevel(request.userlevel());
    record.set_maxpower(request.maxpower());
    TakeName(record, request.username());
    if (!request.useravatar().empty()) record.set_useravatar(request.useravatar());
    payload.mutable_guildenter();
    if (Guild* guild = m_hall.FindOf(member))
        *payload.mutable_guildenter()->mutable_guild() = m_hall.Describe(*guild, member);
    return Yes();
}

Outcome GuildDoors::List(Member& member, const GuildListRequest& request, Payload& payload) {
    m_hall.WorkOut();
    auto& reply = *payload.mutable_guildlist();
    for (Guild* guild : TakePage(m_hall.Rank(), request.page(), reply))
        *reply.add_guilds() = m_hall.Describe(*guild, member);
    return Yes();
}

Outcome GuildDoors::Search(Member& member, const GuildSearchRequest& request, Payload& payload) {
    m_hall.WorkOut();
    auto& reply = *payload.mutable_guildsearch();
    for (Guild* guild : m_hall.Rank())
        if (guild->short_id() == request.shortid()) *reply.add_guilds() = m_hall.Describe(*guild, member);
    // Short ids differ from guild to guild, so this is 1 when the guild was found and 0 when not.
    reply.set_totalpage(reply.guilds_size());
    return Yes();
}

Outcome GuildDoors::Get(Member& member, const GuildGetRequest& request, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.Find(request.guildid());
    if (!guild) return NoSuchGuild();
    auto& reply = *payload.mutable_guildget();
    *reply.mutable_guild() = m_hall.Describe(*guild, member);
    // Comparing addresses relies on both lookups returning pointers into the same stored list. A
    // player without a guild gives null, which can't equal the guild found above.
    reply.set_ownguild(guild == m_hall.FindOf(member));
    return Yes();
}

Outcome GuildDoors::Create(Member& member, const GuildCreateRequest& request, Payload& payload) {
    m_hall.WorkOut();
    if (request.name().empty() || !IsShort(request.name(), Longest::GuildName)) return No("guild.name");
    if (member.record().userlevel() < CREATE_FROM_LEVEL) return No("guild.found");
    if (m_hall.FindOf(member)) return IsInAnother();
    Guild& guild = m_hall.Found(request.name(), request.avatarid(), IdOf(member));
    *payload.mutable_guildcreate()->mutable_guild() = m_hall.Describe(guild, member);
    return Yes();
}

// The game takes a guild whose entry level the player meets for a yes, so one that is full must refuse the
// call.
Outcome GuildDoors::Apply(Member& member, const GuildApplyRequest& request, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.Find(request.guildid());
    if (!guild) return NoSuchGuild();
    if (Guild* own = m_hall.FindOf(member); own && own != guild) return IsInAnother();
    // A member skips the checks, so a repeated call isn't refused because his own joining filled
    // the guild.
    if (!GuildHall::FindMember(*guild, IdOf(member))) {
        if (m_hall.IsFull(*guild)) return GuildIsFull();
        // With an entry level of 30, a player of level 30 joins at once and one of 29 leaves an
        // application.
        if (member.record().userlevel() >= guild->entry_level())
            m_hall.Join(*guild, IdOf(member));
        else
            m_hall.Apply(*guild, IdOf(member));
    }
    // The game may know of a level that the server hasn't heard of yet: who has to wait gets no guild.
    auto& answer = *payload.mutable_guildapply();
    if (GuildHall::FindMember(*guild, IdOf(member)))
        *answer.mutable_guild() = m_hall.Describe(*guild, member);
    return Yes();
}

Outcome GuildDoors::Join(Member& member, const GuildJoinRequest& request, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.Find(request.guildid());
    if (!guild) return NoSuchGuild();
    if (Guild* own = m_hall.FindOf(member); own && own != guild) return IsInAnother();
    if (!GuildHall::FindMember(*guild, IdOf(member))) {
        // Join erases the invitation, so membership has to be tested before it: otherwise a
        // repeated call would be refused. An invitation also spares the player the entry level,
        // but not the limit on members.
        if (!GuildHall::IsInvited(*guild, IdOf(member))) return No("guild.invitation");
        if (m_hall.IsFull(*guild)) return GuildIsFull();
        m_hall.Join(*guild, IdOf(member));
    }
    *payload.mutable_guildjoin()->mutable_guild() = m_hall.Describe(*guild, member);
    return Yes();
}

Outcome GuildDoors::Quit(Member& member, Payload&) {
    m_hall.WorkOut();
    Guild* guild = m_hall.FindOf(member);
    if (!guild) return Yes();
    // FindOf has returned a guild, so he is taken to be among its members and the pointer isn't
    // tested. A leader may go only as the last member, and then Leave removes the guild.
    if (GuildHall::FindMember(*guild, IdOf(member))->rank() == GuildRank::Leader && guild->members_size() > 1)
        return No("guild.leader");
    // Goes before Leave, which erases a guild that has become empty and so ends this reference.
    m_hall.TellLeader(*guild, "guild_left", IdOf(member));
    m_hall.Leave(*guild, IdOf(member));
    return Yes();
}

}  // namespace server
