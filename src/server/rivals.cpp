/*
 * Loads the rivals from the content once, sorts them by power and indexes them by short id.
 * Describe then turns one into the same kind of record that members have, unpacking his stored
 * team again only when it is wanted.
 */
#include "server/rivals.h"

#include "proto/messages.pb.h"
#include "proto/server_records.pb.h"
#include "server/content.h"
#include "server/members.h"

namespace server {

using namespace Torvane::Game;

const std::string& Rival::ShortId() const { return record->shortid(); }

Rivals::Rivals(const Content& content) {
    for (const TournamentUser& record : content.Get<marchlit::protobuf::AdminAddBotsRequest>().bots()) {
        PBServerTournamentDataModel team;
        // A rival whose team can't be read is left out altogether, since his level and avatar come
        // from it.
        if (!team.ParseFromString(record.data())) continue;
        // Keeps a pointer into the content, which must therefore outlive the rivals.
        m_rivals.push_back({&record, std::atoi(record.shortid().c_str()), team.profile().userlevel(),
                            team.profile().useravatar()});
    }
    std::stable_sort(m_rivals.begin(), m_rivals.end(),
                     [](const Rival& a, const Rival& b) { return a.record->power() < b.record->power(); });
    // Must come after the sort: the index points at elements of m_rivals, and adding or sorting
    // would make those pointers lead to the wrong rival or nowhere. If two share a short id, the
    // later one, no weaker, is found.
    for (const Rival& rival : m_rivals) m_byShortId[rival.ShortId()] = &rival;
}

const Rival* Rivals::Find(const std::string& shortId) const {
    const auto found = m_byShortId.find(shortId);
    return found == m_byShortId.end() ? nullptr : found->second;
}

PBServerMemberModel Rivals::Describe(const Rival& rival, bool withTeam) {
    PBServerMemberModel member;
    member.set__id(rival.ShortId());
    member.set_shortid(rival.ShortId());
    member.set_serverid(SERVER_ID);
    member.set_username(rival.record->username());
    member.set_useravatar(rival.avatar);
    member.set_country(rival.record->country());
    member.set_userlevel(rival.level);
    member.set_maxpower(rival.record->max_power());
    PBServerTournamentDataModel team;
    if (!withTeam || !team.ParseFromString(rival.record->data())) return member;
    // Only these four parts of the team are passed on, packed into bytes as the guild data field
    // holds them.
    PBGuildPublicDataModel shown;
    *shown.mutable_heros() = team.heros();
    *shown.mutable_pet_formations() = team.pet_formations();
    *shown.mutable_relation_pet_models() = team.relation_pet_models();
    *shown.mutable_equiping_rune_models() = team.equiping_rune_models();
    member.set_guilddata(shown.SerializeAsString());
    return member;
}

}  // namespace server
