/*
 * Builds the public view of a player from his short id, whether he is a member or a rival, and
 * finds the guild he belongs to. Find asks Members first and Rivals second, then adds the guild in
 * the same way for both.
 */
#include "server/people.h"

#include "proto/server_state.pb.h"
#include "server/members.h"
#include "server/rivals.h"

namespace server {

using marchlit::server::Guild;

std::string GetGuildId(const Guild& guild) { return fmt::format("guild{}", guild.number()); }

// Returns the first guild that lists the short id. The pointer leads into the shared state, so the
// caller can change the guild through it although this method is const.
Guild* People::FindGuildOf(const std::string& shortId) const {
    for (Guild& guild : *m_state.mutable_guilds()->mutable_guilds())
        for (const auto& member : guild.members())
            if (member.short_id() == shortId) return &guild;
    return nullptr;
}

std::optional<People::Profile> People::Find(const std::string& shortId, bool withTeam) const {
    Profile profile;
    if (const Member* member = m_members.FindByShortId(shortId)) {
        // Copied field by field, so that whatever else the record holds stays out; a new public
        // field has to be added here to be seen.
        const Profile& record = member->record();
        profile.set_shortid(shortId);
        profile.set_serverid(record.serverid());
        profile.set_username(record.username());
        profile.set_useravatar(record.useravatar());
        profile.set_country(record.country());
        profile.set_userlevel(record.userlevel());
        profile.set_maxpower(record.maxpower());
        profile.set_lastlogindate(record.lastlogindate());
        if (withTeam) profile.set_guilddata(record.guilddata());
    } else if (const Rival* rival = m_rivals.Find(shortId)) {
        profile = Rivals::Describe(*rival, withTeam);
    } else {
        return {};
    }
    if (const Guild* guild = FindGuildOf(shortId)) {
        profile.mutable_guildinfo()->set_guildid(GetGuildId(*guild));
        profile.mutable_guildinfo()->set_name(guild->name());
    }
    return profile;
}

}  // namespace server
