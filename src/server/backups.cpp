#include "server/backups.h"

#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"
#include "proto/user_record.pb.h"
#include "proto/wallet_records.pb.h"
#include "server/members.h"
#include "server/names.h"
#include "server/rewards.h"
#include "server/world.h"

namespace server {

using namespace marchlit::protobuf;

namespace {

int ToCount(double amount) { return int(std::clamp(amount, 0.0, double(std::numeric_limits<int>::max()))); }

// A server that has lost its state learns from the first save how many guild coins the player has: the game
// takes over the server's count with every answer.
void TakeOverGuildCoins(Member& member) {
    Torvane::Game::PBUserModel player;
    if (!player.ParseFromString(member.record().gamedata().data())) return;
    for (const auto& entry : player.currency_property().currency_dict()) {
        if (entry.key() != Currency::GuildCoin || entry.value().earned() <= 0) continue;
        member.mutable_record()->mutable_guildcoin()->set_earned(ToCount(entry.value().earned()));
        member.mutable_record()->mutable_guildcoin()->set_spent(ToCount(entry.value().spent()));
    }
}

}  // namespace

Backups::Backups(Answers& answers, Members& members, const World& world)
    : m_members(members), m_world(world) {
    answers.Add("member/update", this, &Backups::Store);
    answers.Add("member/restore", this, &Backups::Restore);
}

void Backups::CompleteLogin(Member& member, const std::string& deviceId, bool isWanted,
                            MemberLoginResponseData& login) const {
    const bool hasMissed = Members::GetDevice(member, deviceId).save() < member.saves();
    const bool isSent = member.record().has_gamedata() && (isWanted || hasMissed);
    Members::GetDevice(member, deviceId).set_was_sent_save(isSent);
    if (isSent)
        login.set_token(Members::MakeTokenForSave(member));
    else
        login.mutable_member()->clear_gamedata();
}

// The game starts anew from a save that it takes. One that has a newer game keeps that, and as a rule stores
// it before its next login.
void Backups::NoteLoginWithKey(Member& member, const std::string& deviceId) const {
    auto& device = Members::GetDevice(member, deviceId);
    if (!device.was_sent_save()) return;
    device.set_was_sent_save(false);
    m_listener.onTaken(member, deviceId);
}

Outcome Backups::Store(const Caller& caller, const MemberUpdateRequest& request, Payload& payload) {
    if (!caller.member) return Answers::NotSignedIn();
    Member& member = *caller.member;
    auto& device = Members::GetDevice(member, caller.deviceId);
    if (device.save() < member.saves()) return {ErrorCode::MemberIsNewer, "no.save"};

    auto& record = *member.mutable_record();
    if (request.has_gamedata()) {
        *record.mutable_gamedata() = request.gamedata();
        if (member.saves() == 0 && !record.has_guildcoin()) TakeOverGuildCoins(member);
        member.set_saves(member.saves() + 1);
        device.set_save(member.saves());
        device.set_was_sent_save(false);
        m_listener.onStored(member, caller.deviceId);
    }
    record.set_userlevel(request.userlevel());
    TakeName(record, request.username());
    record.set_useravatar(request.useravatar());
    record.set_maxpower(request.maxpower());
    auto* info = record.mutable_updateinfo();
    info->set_devicemodel(request.devicemodel());
    info->set_devicename(request.devicename());
    info->set_time(ToText(m_world.now()));
    *payload.mutable_memberupdate()->mutable_updateinfo() = *info;
    return Yes();
}

Outcome Backups::Restore(const Caller& caller, const MemberRestoreRequest& request, Payload& payload) {
    Member* member = m_members.FindByToken(request.token());
    if (!member) return {ErrorCode::MemberNotFound, "no.member"};
    *payload.mutable_memberrestore()->mutable_member() = member->record();
    // A device that moves to this member starts from here. One that plays as him already may yet lose this
    // answer.
    if (member == caller.member) return Yes();
    Members::GetDevice(*member, caller.deviceId).set_save(member->saves());
    m_listener.onTaken(*member, caller.deviceId);
    return Yes();
}

}  // namespace server
