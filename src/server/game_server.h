#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

namespace marchlit::protobuf {
class APIResponse;
}
namespace marchlit::server {
class Member;
class State;
}  // namespace marchlit::server

namespace server {

// A request as it comes in: its path without the leading slash, its headers by lower-case name, its body.
struct Call {
    std::string path;
    std::map<std::string, std::string> headers;
    std::string body;
};

struct Reply {
    int status = 200;
    std::string body;
    double delaySeconds = 0;
    bool isCutOff = false;  // the connection ends in the middle of the body
};

// How the server misbehaves, on purpose, to see what the game makes of it.
struct Fault {
    enum class Kind { Refuse, Delay, CutOff, Garbage, NoPayload, HttpError };
    Kind kind = Kind::Refuse;
    int errorCode = 0;  // of a refusal
    std::string errorMessage;
    double seconds = 0;  // of a delay
};

// The game server that makes the game playable on one's own machine. It decides only what a server must: who
// somebody is, and what his last save was. Everything else it grants. Its members live in one file.
class GameServer {
  public:
    // `patchFolder` holds what the app may download: each file below it is a piece of the patch.
    GameServer(std::filesystem::path stateFile, std::filesystem::path patchFolder = {});
    GameServer(const GameServer&) = delete;
    ~GameServer();

    // Answers one request. Callable from several threads.
    Reply Handle(const Call& call);

    // Where the game reaches this server; patch addresses begin with it.
    void SetAddress(std::string address) { m_address = std::move(address); }

    // The next so many calls of this path (all paths when empty) go wrong; -1 for all from now on.
    void SetFault(const std::string& path, const Fault& fault, int times = -1);
    void ClearFaults();

  private:
    friend struct Answers;
    using Member = marchlit::server::Member;

    Reply HandleFile(const std::string& path) const;
    std::string DescribePatch() const;  // the patch's meta.json
    Member* FindMember(const Call& call);
    Member* FindMemberOfDevice(const std::string& deviceId);
    Member& AddMember(const std::string& deviceId);
    void Save() const;
    std::optional<Fault> TakeFault(const std::string& path);

    struct Planned {
        Fault fault;
        int times;
    };
    std::mutex m_lock;
    std::filesystem::path m_stateFile;
    std::filesystem::path m_patchFolder;
    std::string m_address;
    std::unique_ptr<marchlit::server::State> m_state;
    std::map<std::string, Planned> m_faults;
    bool m_isChanged = false;  // the call that is being answered changed a member
};

}  // namespace server
