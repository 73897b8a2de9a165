#include "server/login.h"

#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"
#include "server/backups.h"
#include "server/members.h"
#include "server/world.h"

namespace server {
namespace {

using namespace marchlit::protobuf;

constexpr const char* SERVER_NAME = "Meadow";

template <class Servers>
void Describe(Servers& servers) {
    auto* server = servers.add_servers();
    server->set_serverid(SERVER_ID);
    server->set_servername(SERVER_NAME);
    server->set_status("new");
    servers.set_recommendedserverid(SERVER_ID);
    servers.set_activated(true);
}

}  // namespace

Login::Login(Answers& answers, Members& members, const Backups& backups, const World& world)
    : m_members(members), m_backups(backups), m_world(world) {
    answers.Add("server/get", this, &Login::ListServers);
    answers.Add("server/checkGDPR", this, &Login::AskForConsent);
    answers.Add("member/login", this, &Login::LogIn);
    answers.Add("member/checkServers", this, &Login::CheckServers);
}

Outcome Login::ListServers(const Caller&, Payload& payload) {
    Describe(*payload.mutable_serverget());
    return Yes();
}

Outcome Login::AskForConsent(const Caller&, Payload& payload) {
    payload.set_showgdpr(true);
    return Yes();
}

Outcome Login::LogIn(const Caller& caller, const MemberLoginRequest& request, Payload& payload) {
    const std::string& device = request.deviceid();
    if (device.empty()) return {ErrorCode::MissingParameter, "The device has no id."};
    Member* member = caller.member ? caller.member : m_members.FindByDevice(device);
    if (!member) member = &m_members.Add(device, request.gameid());
    const Time now = m_world.now();
    member->mutable_record()->set_lastlogindate(ToText(now));
    Members::GetDevice(*member, device).set_last_login(ToNumber(now));

    MemberLoginResponseData& login = *payload.mutable_memberlogin();
    login.set_token(Members::MakeToken(*member));
    login.set_timeutc(ToText(now));
    login.mutable_refreshconfig();
    *login.mutable_member() = member->record();
    m_backups.CompleteLogin(*member, device, request.needrestore() || request.freshinstall(), login);
    for (const Part& part : m_parts) part(*member, login);
    return Yes();
}

Outcome Login::CheckServers(const Caller& caller, Payload& payload) {
    auto& servers = *payload.mutable_checkservers();
    Describe(servers);
    if (!caller.member) return Yes();
    auto* mine = servers.mutable_servers(0);
    mine->set_hasaccount(true);
    mine->set_token(Members::MakeToken(*caller.member));
    *mine->mutable_member() = caller.member->record();
    return Yes();
}

}  // namespace server
