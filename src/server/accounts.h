#pragma once
#include "server/answers.h"

namespace marchlit::protobuf {
class AccountRequest;
}
namespace marchlit::server {
class State;
}

namespace server {

// Knows which accounts of other services belong to which member. Each leads to one member only.
class Accounts {
  public:
    Accounts(Answers& answers, marchlit::server::State& state);

  private:
    // Binds an account, or names those who have it already: then the player chooses whose save he keeps.
    Outcome Connect(Member& member, const marchlit::protobuf::AccountRequest& request, Payload& payload);
    Outcome Replace(Member& member, const marchlit::protobuf::AccountRequest& request, Payload& payload);
    Outcome Disconnect(Member& member, const marchlit::protobuf::AccountRequest& request, Payload& payload);

    marchlit::server::State& m_state;
};

}  // namespace server
