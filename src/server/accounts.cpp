#include "server/accounts.h"

#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"
#include "server/erase_if.h"
#include "server/members.h"

namespace server {
namespace {

using namespace marchlit::protobuf;
using Torvane::Game::PBServerAccountModel;

bool IsSame(const PBServerAccountModel& account, const AccountRequest& request) {
    return account.accountid() == request.accountid() && account.service() == request.service();
}
bool IsBound(const Member& member, const AccountRequest& request) {
    const auto& accounts = member.record().account();
    return std::any_of(accounts.begin(), accounts.end(),
                       [&](const PBServerAccountModel& account) { return IsSame(account, request); });
}
void Bind(Member& member, const AccountRequest& request) {
    auto* account = member.mutable_record()->add_account();
    account->set_accountid(request.accountid());
    account->set_service(request.service());
}

}  // namespace

Accounts::Accounts(Answers& answers, marchlit::server::State& state) : m_state(state) {
    answers.Add("account/connect", this, &Accounts::Connect);
    answers.Add("account/replace", this, &Accounts::Replace);
    answers.Add("account/disconnect", this, &Accounts::Disconnect);
}

Outcome Accounts::Connect(Member& member, const AccountRequest& request, Payload& payload) {
    auto& connected = *payload.mutable_accountconnect();
    for (const Member& other : m_state.members()) {
        if (&other == &member || !IsBound(other, request)) continue;
        auto* conflict = connected.add_members();
        conflict->set_token(Members::MakeToken(other));
        *conflict->mutable_member() = other.record();
    }
    if (connected.members_size() == 0 && !IsBound(member, request)) Bind(member, request);
    return Yes();
}

// The player has chosen between two saves: his account now leads to this one only.
Outcome Accounts::Replace(Member& member, const AccountRequest& request, Payload&) {
    for (Member& each : *m_state.mutable_members())
        EraseIf(each.mutable_record()->mutable_account(),
                [&](const PBServerAccountModel& account) { return IsSame(account, request); });
    Bind(member, request);
    return Yes();
}

Outcome Accounts::Disconnect(Member& member, const AccountRequest& request, Payload&) {
    EraseIf(member.mutable_record()->mutable_account(),
            [&](const PBServerAccountModel& account) { return account.service() == request.service(); });
    return Yes();
}

}  // namespace server
