#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "server/call.h"
#include "server/world.h"

namespace server {

// How the server misbehaves, on purpose, to see what the game makes of it.
struct Fault {
    enum class Kind { Refuse, Delay, CutOff, Garbage, NoPayload, HttpError };
    Kind kind = Kind::Refuse;
    int errorCode = 0;  // of a refusal
    std::string errorMessage;
    double seconds = 0;  // of a delay
};

// The game server that makes the game playable on one's own machine. It decides only what a server must: who
// somebody is, what his last save was, and what he has to do with other players. Everything else it grants.
// Each feature answers its calls in a file of its own, and all keep their share of one state.
class GameServer {
  public:
    // `patchFolder` holds what the app may download: each file below it is a piece of the patch.
    // `contentFolder` is what the packer made for the server; without it nobody but the members plays here.
    GameServer(std::filesystem::path stateFile, std::filesystem::path patchFolder = {},
               std::filesystem::path contentFolder = {}, World world = World::Real());
    GameServer(const GameServer&) = delete;
    ~GameServer();

    // Answers one request. Callable from several threads.
    Reply Handle(const Call& call);

    // Where the game reaches this server; addresses of files begin with it.
    void SetAddress(std::string address);

    // The next so many calls of this path (all paths when empty) go wrong; -1 for all from now on.
    void SetFault(const std::string& path, const Fault& fault, int times = -1);
    void ClearFaults();

  private:
    struct Features;
    struct Planned {
        Fault fault;
        int times;
    };

    Reply HandleMessage(const Call& call, const std::optional<Fault>& fault);
    std::optional<Fault> TakeFault(const std::string& path);

    std::mutex m_lock;
    std::map<std::string, Planned> m_faults;
    std::unique_ptr<Features> m_features;
};

}  // namespace server
