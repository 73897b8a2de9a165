#include "server/game_server.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <ctime>
#include <fstream>
#include <functional>
#include <nlohmann/json.hpp>
#include <vector>

#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"

namespace server {

namespace fs = std::filesystem;
using namespace marchlit::protobuf;
using marchlit::server::Member;
using Torvane::Game::PBServerMemberModel;

namespace {

constexpr const char* SERVER_ID = "1";
constexpr const char* SERVER_NAME = "Meadow";
constexpr const char* PATCH_PATH = "patch/";
constexpr const char* META_FILE = "patch/meta.json";
constexpr int PATCH_VERSION = 1;
constexpr int SILENT_PATCH = 4;
constexpr const char* PLATFORM = "Android";

struct ErrorCode {
    static constexpr int MissingParameter = 1;
    static constexpr int MemberNotFound = 1001;
    static constexpr int InvalidToken = 2001;
};

std::string Now() {
    const std::time_t now = std::time(nullptr);
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%S.000Z", std::gmtime(&now));
    return text;
}

std::string ToHex(const unsigned char* bytes, size_t count) {
    std::string hex;
    for (size_t i = 0; i < count; ++i) hex += fmt::format("{:02x}", bytes[i]);
    return hex;
}

std::string MakeToken() {
    unsigned char bytes[16];
    RAND_bytes(bytes, sizeof bytes);
    return ToHex(bytes, sizeof bytes);
}

std::string GetMd5(const std::string& text) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    EVP_Digest(text.data(), text.size(), digest, &length, EVP_md5(), nullptr);
    return ToHex(digest, length);
}

std::string ReadFile(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

std::string GetHeader(const Call& call, const std::string& name) {
    const auto found = call.headers.find(name);
    return found == call.headers.end() ? "" : found->second;
}

void Refuse(APIResponse& reply, int code, const std::string& message) {
    reply.set_issuccess(false);
    reply.set_errorcode(code);
    reply.set_errormessage(message);
}

template <class Servers>
void DescribeServers(Servers& reply) {
    auto* server = reply.add_servers();
    server->set_serverid(SERVER_ID);
    server->set_servername(SERVER_NAME);
    server->set_status("new");
    reply.set_recommendedserverid(SERVER_ID);
    reply.set_activated(true);
}

bool IsSame(const Torvane::Game::PBServerAccountModel& account, const AccountRequest& request) {
    return account.accountid() == request.accountid() && account.service() == request.service();
}
bool IsBound(const Member& member, const AccountRequest& request) {
    const auto& accounts = member.record().account();
    return std::any_of(accounts.begin(), accounts.end(),
                       [&](const auto& account) { return IsSame(account, request); });
}
void Bind(Member& member, const AccountRequest& request) {
    auto* account = member.mutable_record()->add_account();
    account->set_accountid(request.accountid());
    account->set_service(request.service());
}
template <class Condition>
void Unbind(Member& member, Condition isMeant) {
    auto* accounts = member.mutable_record()->mutable_account();
    accounts->erase(std::remove_if(accounts->begin(), accounts->end(), isMeant), accounts->end());
}

}  // namespace

// One small function for each call that needs more than a yes. A feature that needs an answer adds one here
// and a line to the table below them.
struct Answers {
    GameServer& server;
    const Call& call;
    APIResponse& reply;

    void ServerGet() const { DescribeServers(*reply.mutable_data()->mutable_serverget()); }
    void CheckGDPR() const { reply.mutable_data()->set_showgdpr(true); }

    void MemberLogin(const MemberLoginRequest& request) const {
        if (request.deviceid().empty())
            return Refuse(reply, ErrorCode::MissingParameter, "The device has no id.");
        Member* member = server.FindMember(call);
        if (!member) member = server.FindMemberOfDevice(request.deviceid());
        if (!member) member = &server.AddMember(request.deviceid());
        member->mutable_record()->set_lastlogindate(Now());
        server.m_isChanged = true;
        auto* login = reply.mutable_data()->mutable_memberlogin();
        login->set_token(member->token());
        login->set_timeutc(Now());
        *login->mutable_member() = member->record();
        // A save in the answer takes the place of the one on the phone: only for a phone that has none.
        if (!request.needrestore() && !request.freshinstall()) login->mutable_member()->clear_gamedata();
        login->mutable_refreshconfig();
    }

    void MemberUpdate(Member& member, const MemberUpdateRequest& request) const {
        PBServerMemberModel& record = *member.mutable_record();
        if (request.has_gamedata()) *record.mutable_gamedata() = request.gamedata();
        record.set_userlevel(request.userlevel());
        record.set_username(request.username());
        record.set_useravatar(request.useravatar());
        record.set_maxpower(request.maxpower());
        auto* info = record.mutable_updateinfo();
        info->set_devicemodel(request.devicemodel());
        info->set_devicename(request.devicename());
        info->set_time(Now());
        *reply.mutable_data()->mutable_memberupdate()->mutable_updateinfo() = *info;
    }

    void MemberRestore(const MemberRestoreRequest& request) const {
        for (const Member& member : server.m_state->members()) {
            if (member.token().empty() || member.token() != request.token()) continue;
            *reply.mutable_data()->mutable_memberrestore()->mutable_member() = member.record();
            return;
        }
        Refuse(reply, ErrorCode::MemberNotFound, "There is no such member.");
    }

    void MemberCheckServers() const {
        auto* servers = reply.mutable_data()->mutable_checkservers();
        DescribeServers(*servers);
        if (const Member* member = server.FindMember(call)) {
            auto* mine = servers->mutable_servers(0);
            mine->set_hasaccount(true);
            mine->set_token(member->token());
            *mine->mutable_member() = member->record();
        }
    }

    void MemberUpdatePartialData(Member& member, const MemberUpdatePartialDataRequest& request) const {
        if (!request.gearstatsdata().empty())
            member.mutable_record()->set_gearstatsdata(request.gearstatsdata());
        if (request.userlevel() > 0) member.mutable_record()->set_userlevel(request.userlevel());
    }

    void MemberUpdateBasicInfo(Member& member, const MemberUpdateBasicInfoRequest& request) const {
        if (!request.basicinfo().username().empty())
            member.mutable_record()->set_username(request.basicinfo().username());
    }
    void MemberUpdateUserName(Member& member, const MemberUpdateUserNameRequest& request) const {
        member.mutable_record()->set_username(request.username());
    }
    void MemberUpdateUserAvatar(Member& member, const MemberUpdateUserAvatarRequest& request) const {
        member.mutable_record()->set_useravatar(request.useravatar());
    }
    void MemberUpdateCountry(Member& member, const MemberUpdateCountryRequest& request) const {
        member.mutable_record()->set_country(request.country());
    }
    void MemberUpdateLanguage(Member& member, const MemberUpdateLanguageRequest& request) const {
        member.mutable_record()->set_langauage(request.language());
    }

    void AccountConnect(Member& member, const AccountRequest& request) const {
        auto* connected = reply.mutable_data()->mutable_accountconnect();
        for (const Member& other : server.m_state->members()) {
            if (&other == &member || !IsBound(other, request)) continue;
            auto* conflict = connected->add_members();
            conflict->set_token(other.token());
            *conflict->mutable_member() = other.record();
        }
        if (connected->members_size() == 0 && !IsBound(member, request)) Bind(member, request);
    }

    // The player has chosen between two saves: his account now leads to this one only.
    void AccountReplace(Member& member, const AccountRequest& request) const {
        for (Member& each : *server.m_state->mutable_members())
            Unbind(each, [&](const auto& account) { return IsSame(account, request); });
        Bind(member, request);
    }

    void AccountDisconnect(Member& member, const AccountRequest& request) const {
        Unbind(member, [&](const auto& account) { return account.service() == request.service(); });
    }

    void HotPatchCheck() const {
        auto* patch = reply.mutable_data()->mutable_hotpatchcheck();
        patch->set_metaurl(server.m_address + META_FILE);
        patch->set_metamd5(GetMd5(server.DescribePatch()));
        patch->set_sitebaseurl(server.m_address + PATCH_PATH);
    }

    template <class Request>
    bool Read(Request& request) const {
        if (request.ParseFromString(call.body)) return true;
        Refuse(reply, ErrorCode::MissingParameter, "The request can't be read.");
        return false;
    }
    // Whoever sends this token, to be changed.
    Member* FindSender() const {
        Member* member = server.FindMember(call);
        server.m_isChanged = member != nullptr;
        if (!member) Refuse(reply, ErrorCode::InvalidToken, "Please sign in again.");
        return member;
    }
};

namespace {

// Hands an answer what it asks for: the request, or the member who sends it as well. Where one of them is
// missing, the call is refused before anything has changed.
class Answer {
  public:
    Answer(void (Answers::*answer)() const) : m_give(answer) {}

    template <class Request>
    Answer(void (Answers::*answer)(const Request&) const)
        : m_give([answer](const Answers& answers) {
              Request request;
              if (answers.Read(request)) (answers.*answer)(request);
          }) {}

    template <class Request>
    Answer(void (Answers::*answer)(Member&, const Request&) const)
        : m_give([answer](const Answers& answers) {
              Request request;
              Member* member = answers.FindSender();
              if (member && answers.Read(request)) (answers.*answer)(*member, request);
          }) {}

    void Give(const Answers& answers) const { m_give(answers); }

  private:
    std::function<void(const Answers&)> m_give;
};

// Calls that aren't here are granted without a payload.
const std::map<std::string, Answer> ANSWERS = {
    {"server/get", &Answers::ServerGet},
    {"server/checkGDPR", &Answers::CheckGDPR},
    {"hotPatch/check", &Answers::HotPatchCheck},
    {"member/login", &Answers::MemberLogin},
    {"member/update", &Answers::MemberUpdate},
    {"member/restore", &Answers::MemberRestore},
    {"member/checkServers", &Answers::MemberCheckServers},
    {"member/updatePartialData", &Answers::MemberUpdatePartialData},
    {"member/updateBasicInfo", &Answers::MemberUpdateBasicInfo},
    {"member/updateUserName", &Answers::MemberUpdateUserName},
    {"member/updateUserAvatar", &Answers::MemberUpdateUserAvatar},
    {"member/updateCountry", &Answers::MemberUpdateCountry},
    {"member/updateLanguage", &Answers::MemberUpdateLanguage},
    {"account/connect", &Answers::AccountConnect},
    {"account/replace", &Answers::AccountReplace},
    {"account/disconnect", &Answers::AccountDisconnect},
};

// Paths outside of the game's own protocol: reports and logs, which are taken and thanked for.
bool IsLogPath(const std::string& path) {
    return path == "v1/errorlog/submit" || path == "submitLog" || path == "v1/submitLog";
}

}  // namespace

GameServer::GameServer(fs::path stateFile, fs::path patchFolder)
    : m_stateFile(std::move(stateFile)),
      m_patchFolder(std::move(patchFolder)),
      m_state(std::make_unique<marchlit::server::State>()) {
    if (!m_state->ParseFromString(ReadFile(m_stateFile))) m_state->Clear();
}

GameServer::~GameServer() = default;

void GameServer::Save() const {
    if (m_stateFile.empty()) return;
    std::error_code error;
    fs::create_directories(m_stateFile.parent_path(), error);
    const fs::path beside = m_stateFile.string() + ".new";
    std::ofstream stream(beside, std::ios::binary);
    stream << m_state->SerializeAsString();
    stream.close();
    // On a full disk the last whole state stays.
    if (stream) fs::rename(beside, m_stateFile, error);
}

GameServer::Member* GameServer::FindMember(const Call& call) {
    const std::string token = GetHeader(call, "token");
    for (Member& member : *m_state->mutable_members())
        if (!token.empty() && member.token() == token) return &member;
    return nullptr;
}

GameServer::Member* GameServer::FindMemberOfDevice(const std::string& deviceId) {
    for (Member& member : *m_state->mutable_members())
        if (member.device_id() == deviceId) return &member;
    return nullptr;
}

GameServer::Member& GameServer::AddMember(const std::string& deviceId) {
    const int number = m_state->next_number() + 1;
    m_state->set_next_number(number);
    Member& member = *m_state->add_members();
    member.set_token(MakeToken());
    member.set_device_id(deviceId);
    member.mutable_record()->set__id(fmt::format("member{:06}", number));  // nine characters at least
    member.mutable_record()->set_shortid(fmt::format("{}", 10000 + number));
    member.mutable_record()->set_serverid(SERVER_ID);
    return member;
}

// ----------------------------------------------------------------------------------------------- the patch

std::string GameServer::DescribePatch() const {
    nlohmann::json pieces = nlohmann::json::array();
    if (fs::exists(m_patchFolder)) {
        std::vector<fs::path> files;
        for (const auto& entry : fs::recursive_directory_iterator(m_patchFolder))
            if (entry.is_regular_file()) files.push_back(entry.path());
        std::sort(files.begin(), files.end());
        for (const fs::path& file : files)
            pieces.push_back({{"path", "/" + file.lexically_relative(m_patchFolder).generic_string()},
                              {"md5", GetMd5(ReadFile(file))}});
    }
    return nlohmann::json{{"version", PATCH_VERSION}, {"mode", SILENT_PATCH}, {"pieces", pieces}}.dump();
}

Reply GameServer::HandleFile(const std::string& path) const {
    if (path == META_FILE) return {.body = DescribePatch()};
    const std::string root = fmt::format("{}{}/{}/", PATCH_PATH, PATCH_VERSION, PLATFORM);
    if (m_patchFolder.empty() || !path.starts_with(root)) return {.status = 404};
    const fs::path file = (m_patchFolder / path.substr(root.size())).lexically_normal();
    // Nobody climbs out of the patch folder.
    const bool isInside = file.string().starts_with(m_patchFolder.lexically_normal().string() + "/");
    if (!isInside || !fs::is_regular_file(file)) return {.status = 404};
    return {.body = ReadFile(file)};
}

// ------------------------------------------------------------------------------------------------- answers

void GameServer::SetFault(const std::string& path, const Fault& fault, int times) {
    const std::lock_guard guard(m_lock);
    m_faults[path] = {fault, times};
}

void GameServer::ClearFaults() {
    const std::lock_guard guard(m_lock);
    m_faults.clear();
}

std::optional<Fault> GameServer::TakeFault(const std::string& path) {
    auto planned = m_faults.find(path);
    if (planned == m_faults.end()) planned = m_faults.find("");
    if (planned == m_faults.end()) return {};
    const Fault fault = planned->second.fault;
    if (planned->second.times > 0 && --planned->second.times == 0) m_faults.erase(planned);
    return fault;
}

Reply GameServer::Handle(const Call& call) {
    const std::lock_guard guard(m_lock);
    const std::optional<Fault> fault = TakeFault(call.path);
    if (fault && fault->kind == Fault::Kind::Garbage) return {.body = "\xff\xfe<html>no message</html>"};
    if (fault && fault->kind == Fault::Kind::HttpError)
        return {.status = 500, .body = "the server has stumbled"};

    Reply reply;
    if (call.path.starts_with(PATCH_PATH)) {
        reply = HandleFile(call.path);
    } else if (IsLogPath(call.path)) {
        reply.body = R"({"isSuccess":true})";
    } else {
        APIResponse envelope;
        envelope.set_issuccess(true);
        if (fault && fault->kind == Fault::Kind::Refuse) {
            Refuse(envelope, fault->errorCode, fault->errorMessage);
        } else {
            envelope.mutable_data();
            if (const auto answer = ANSWERS.find(call.path); answer != ANSWERS.end())
                answer->second.Give({*this, call, envelope});
            if (std::exchange(m_isChanged, false)) Save();
            if (fault && fault->kind == Fault::Kind::NoPayload) envelope.clear_data();
        }
        reply.body = envelope.SerializeAsString();
    }
    if (fault && fault->kind == Fault::Kind::Delay) reply.delaySeconds = fault->seconds;
    reply.isCutOff = fault && fault->kind == Fault::Kind::CutOff;
    return reply;
}

}  // namespace server
