#pragma once
#include <vector>

#include "server/answers.h"

namespace marchlit::protobuf {
class MemberLoginRequest;
class MemberLoginResponseData;
}  // namespace marchlit::protobuf

namespace server {

class Backups;
struct World;

// Tells the game which servers there are, and lets its player in.
class Login {
  public:
    Login(Answers& answers, Members& members, const Backups& backups, const World& world);

    // What a feature adds to the answer of each login.
    using Part = std::function<void(Member&, marchlit::protobuf::MemberLoginResponseData&)>;
    void AddPart(Part part) { m_parts.push_back(std::move(part)); }

  private:
    Outcome ListServers(const Caller& caller, Payload& payload);
    Outcome AskForConsent(const Caller& caller, Payload& payload);
    Outcome LogIn(const Caller& caller, const marchlit::protobuf::MemberLoginRequest& request,
                  Payload& payload);
    Outcome CheckServers(const Caller& caller, Payload& payload);

    Members& m_members;
    const Backups& m_backups;
    const World& m_world;
    std::vector<Part> m_parts;
};

}  // namespace server
