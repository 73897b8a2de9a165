#pragma once
#include "engine/scene/routine.h"
#include "player/user_context.h"

namespace game {

class Message;

// Lets the player's step source count when he first stands before his tower, and again each time he comes
// back to the game.
class StepSourceStart : public UserGroup {
  public:
    using UserGroup::UserGroup;

    void Begin();

  private:
    void TakeOverSource();
    void StartIn(double seconds);
    engine::Routine Start(double seconds);
    void OnPause(Message& message);
    void OnNewDay(Message& message);
};

}  // namespace game
