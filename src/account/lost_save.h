#pragma once

namespace game {

// A player's save was damaged, and the server has no copy of it: he begins anew. Once he is in the game he is
// told, and gets something for the way.
class LostSave {
  public:
    static inline bool isToBeTold = false;  // set by the login that has found it so

    static void Tell();
};

}  // namespace game
