/*
 * Keeps the accounts in the server's state: finds members by token, short id or device, adds new
 * ones and makes the keys they come back with. FindCaller cuts a save's number off the token,
 * looks up the member by the rest and notes on his device entry that the save has arrived. The
 * searches walk the member list from its start, and the pointers they return lead into the shared
 * state, so a change made through them changes that state.
 */
#include "server/members.h"

#include "proto/server_state.pb.h"
#include "server/world.h"

namespace server {
namespace {

constexpr size_t LONGEST_ID = 64;
constexpr char SAVE_MARK = '-';  // between a token and the number of the save that came with it

std::string GetHeader(const Call& call, const std::string& name) {
    const auto found = call.headers.find(name);
    return found == call.headers.end() ? "" : found->second;
}

// The phone names its player's database after the id, beside one called "appModel".
bool IsPossibleId(const std::string& id) {
    // Takes an unsigned char because std::isalnum is undefined for the negative values a plain
    // char may hold.
    const auto isFine = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; };
    return !id.empty() && id.size() <= LONGEST_ID && id != "appModel" &&
           std::all_of(id.begin(), id.end(), isFine);
}

// The number follows the first mark: "ab12-7" gives 7, and a token without a mark gives 0.
int ReadSaveNumber(const std::string& token) {
    const size_t mark = token.find(SAVE_MARK);
    return mark == std::string::npos ? 0 : std::atoi(token.c_str() + mark + 1);
}

}  // namespace

Caller Members::FindCaller(const Call& call) {
    const std::string token = GetHeader(call, "token");
    Caller caller{FindByToken(token), GetHeader(call, "deviceid"), GetHeader(call, "language"),
                  token.find(SAVE_MARK) != std::string::npos};
    if (caller.member && !caller.member->record().langauage().empty())
        caller.language = caller.member->record().langauage();  // as he chose in the settings
    if (caller.member && caller.hasKeyOfSave) {
        auto& device = GetDevice(*caller.member, caller.deviceId);
        // Capped at the member's own count of saves, and the device's number never goes down: with
        // 5 saves a key ending in -9 counts as 5, and an older key ending in -3 leaves it at 5.
        const int arrived = std::min(ReadSaveNumber(token), caller.member->saves());
        device.set_save(std::max(device.save(), arrived));
    }
    return caller;
}

Member* Members::FindByToken(const std::string& token) {
    const std::string key = token.substr(0, token.find(SAVE_MARK));
    for (Member& member : *m_state.mutable_members())
        if (!key.empty() && member.token() == key) return &member;
    return nullptr;
}

Member* Members::FindByShortId(const std::string& shortId) {
    for (Member& member : *m_state.mutable_members())
        if (member.record().shortid() == shortId) return &member;
    return nullptr;
}

Member* Members::FindByDevice(const std::string& deviceId, const std::string& serverId) {
    Member* last = nullptr;
    int64_t lastLogin = -1;
    for (Member& member : *m_state.mutable_members()) {
        if (!serverId.empty() && member.record().serverid() != serverId) continue;
        // The device an account was made on counts only while no device entry has matched. Among
        // entries the latest login wins, so 250 beats 100, and a tie keeps the earlier member.
        // Starting from -1 lets an entry with a login of 0 match too.
        if (member.device_id() == deviceId && !last) last = &member;
        for (const auto& device : member.devices()) {
            if (device.device_id() != deviceId || device.last_login() <= lastLogin) continue;
            last = &member;
            lastLogin = device.last_login();
        }
    }
    return last;
}

Member& Members::Add(const std::string& deviceId, const std::string& serverId, const std::string& knownId) {
    const auto isTaken = [this](const std::string& id) {
        return std::any_of(m_state.members().begin(), m_state.members().end(),
                           [&](const Member& member) { return member.record()._id() == id; });
    };
    // The phone's id gets the first try; rolled ids replace it until one is well formed and free.
    std::string id = knownId;
    while (!IsPossibleId(id) || isTaken(id)) id = fmt::format("member{:016x}", m_world.roll());
    const std::string shortId = MakeShortId(id);
    Member& member = *m_state.add_members();
    // The token must not contain SAVE_MARK, or FindByToken would cut the key short.
    member.set_token(fmt::format("{:016x}{:016x}", m_world.roll(), m_world.roll()));
    member.set_device_id(deviceId);
    member.mutable_record()->set__id(id);
    member.mutable_record()->set_shortid(shortId);
    member.mutable_record()->set_serverid(serverId);
    member.set_joined(ToNumber(m_world.now()));
    return member;
}

// Made of the id, because the phone goes on showing the one it has when the server has lost its state.
std::string Members::MakeShortId(const std::string& id) {
    constexpr uint32_t FIRST = 10'000'000, COUNT = 90'000'000;
    // The hash of the id picks a number from 10000000 to 99999999, so there are eight digits. If a
    // member has that number already, the next one is tried.
    uint32_t sum = 2166136261;
    for (const unsigned char c : id) sum = (sum ^ c) * 16777619;
    std::string shortId;
    do shortId = std::to_string(FIRST + sum++ % COUNT);
    while (FindByShortId(shortId));
    return shortId;
}

marchlit::server::MemberDevice& Members::GetDevice(Member& member, const std::string& deviceId) {
    for (auto& device : *member.mutable_devices())
        if (device.device_id() == deviceId) return device;
    auto& device = *member.add_devices();
    device.set_device_id(deviceId);
    return device;
}

std::string Members::MakeToken(const Member& member) { return member.token(); }
std::string Members::MakeTokenForSave(const Member& member) {
    return fmt::format("{}{}{}", member.token(), SAVE_MARK, member.saves());
}

}  // namespace server
