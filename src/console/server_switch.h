#pragma once

namespace game {

// For developers: forgets this installation and starts anew against the other server, the game's or the
// developers'. A part of AppContext.
class ServerSwitch {
  public:
    static void OnServerButtonClicked();
};

}  // namespace game
