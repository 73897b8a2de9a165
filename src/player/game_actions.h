#pragma once
#include <utility>

#include "net/api_call.h"
#include "player/user_context.h"

namespace Torvane::Game {
class PBServerIOBaseRequestModel;
}

namespace game {

// Asks the server to allow what the player does. Every such request carries a picture of what he has at that
// moment; the answer says no more than yes or no, and the caller then does it. By then something else may
// have happened: whatever allowed the action must be tested again.
//
//   player<GameActions>().Send(APIManager::Request_TalentLevel, request, [this](const Response& response)
//   {…});
class GameActions : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Some actions aren't told to the server before the first tutorial is over: those are allowed at once, or
    // not answered at all.
    enum class InTutorial { Ask, Allow, Ignore };

    template <class Request>
    void Send(const ApiCall& call, Request request, ResponseCallback callback,
              InTutorial inTutorial = InTutorial::Ask) {
        if (inTutorial != InTutorial::Ask && !IsTutorialFinished()) {
            if (inTutorial == InTutorial::Allow) callback({.isSuccess = true});
            return;
        }
        GetBaseRequestModel(*request.mutable_baserequestdata());
        call(request, std::move(callback));
    }

  private:
    bool IsTutorialFinished() const;
    void GetBaseRequestModel(Torvane::Game::PBServerIOBaseRequestModel& request);
};

}  // namespace game
