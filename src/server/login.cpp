/*
 * Lists the servers, tells the game to ask for consent, and signs a device in, adding a member if
 * the device has none on the wanted server. LogIn first stamps the member's record, then copies it
 * into the reply, then lets the backups and lastly the parts given to AddPart work on that reply.
 * CheckServers shows on which servers the device has an account.
 */
#include "server/login.h"

#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"
#include "server/backups.h"
#include "server/members.h"
#include "server/world.h"

namespace server {
namespace {

using namespace marchlit::protobuf;

// A template, because server/get and member/checkServers fill replies of different types that
// share these fields.
template <class Reply>
void ListAll(Reply& reply, const Member* known) {
    for (const ServerChoice& choice : SERVERS) {
        auto* server = reply.add_servers();
        server->set_serverid(choice.id);
        server->set_servername(choice.name);
        server->set_status(choice.status);
    }
    // Whoever has played before finds his game, even if his phone has forgotten where that was.
    reply.set_recommendedserverid(known ? known->record().serverid() : SERVER_ID);
    reply.set_activated(true);
}

// Whoever asks for a server that there isn't plays on the first.
std::string FindServer(const std::string& wanted) {
    const auto found = std::ranges::find(SERVERS, wanted, &ServerChoice::id);
    return found == std::end(SERVERS) ? SERVER_ID : found->id;
}

}  // namespace

Login::Login(Answers& answers, Members& members, const Backups& backups, const World& world)
    : m_members(members), m_backups(backups), m_world(world) {
    answers.Add("server/get", this, &Login::ListServers);
    answers.Add("server/checkGDPR", this, &Login::AskForConsent);
    answers.Add("member/login", this, &Login::LogIn);
    answers.Add("member/checkServers", this, &Login::CheckServers);
}

Outcome Login::ListServers(const Caller& caller, Payload& payload) {
    // Before the login there may be no member yet, so the device has to say where its player
    // belongs.
    ListAll(*payload.mutable_serverget(),
            caller.member ? caller.member : m_members.FindByDevice(caller.deviceId));
    return Yes();
}

Outcome Login::AskForConsent(const Caller&, Payload& payload) {
    payload.set_showgdpr(true);
    return Yes();
}

Outcome Login::LogIn(const Caller& caller, const MemberLoginRequest& request, Payload& payload) {
    const std::string& device = request.deviceid();
    if (device.empty()) return {ErrorCode::MissingParameter, "no.device"};
    const std::string serverId = FindServer(request.serverid());
    // Whoever asks for another server than his own isn't known there; the device is looked up on
    // that server, and a new member is added if it has none.
    const bool isKnown = caller.member && caller.member->record().serverid() == serverId;
    Member* member = isKnown ? caller.member : m_members.FindByDevice(device, serverId);
    if (!member) member = &m_members.Add(device, serverId, request.gameid());
    if (isKnown && caller.hasKeyOfSave) m_backups.NoteLoginWithKey(*member, device);
    const Time now = m_world.now();
    member->mutable_record()->set_lastlogindate(ToText(now));
    // Only filled in when empty, so a later login in another language doesn't change it.
    if (member->record().langauage().empty()) member->mutable_record()->set_langauage(request.language());
    Members::GetDevice(*member, device).set_last_login(ToNumber(now));

    MemberLoginResponseData& login = *payload.mutable_memberlogin();
    login.set_token(Members::MakeToken(*member));
    login.set_timeutc(ToText(now));
    // Touching the field makes it present in the message, though empty.
    login.mutable_refreshconfig();
    *login.mutable_member() = member->record();
    m_backups.CompleteLogin(*member, device, request.needrestore() || request.freshinstall(), login);
    // Last, because parts change the reply: the mailbox sets the mark for unread mail in the
    // copied record, and copying the record afterwards would wipe it out.
    for (const Part& part : m_parts) part(*member, login);
    return Yes();
}

Outcome Login::CheckServers(const Caller& caller, Payload& payload) {
    auto& servers = *payload.mutable_checkservers();
    ListAll(servers, caller.member);
    if (!caller.member) return Yes();
    for (auto& server : *servers.mutable_servers()) {
        const bool isHere = server.serverid() == caller.member->record().serverid();
        const Member* mine =
            isHere ? caller.member : m_members.FindByDevice(caller.deviceId, server.serverid());
        if (!mine) continue;
        server.set_hasaccount(true);
        server.set_token(Members::MakeToken(*mine));
        *server.mutable_member() = mine->record();
    }
    return Yes();
}

}  // namespace server
