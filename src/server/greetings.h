#pragma once
#include <string>

#include "server/answers.h"
#include "server/common.h"

namespace Torvane::Game {
class PBServerLetter;
}

namespace server {

// The server's own letters, which come by themselves: a welcome, a small gift each week, the pass of each
// season. They are rows of the table of letters that name an occasion.
class Greetings {
  public:
    explicit Greetings(const Common& common);

  private:
    void PostWhatIsDue(Member& member);
    // Which time of its occasion it is, counted somehow; 0 when there is none now.
    int GetOccasion(const Member& member, const Torvane::Game::PBServerLetter& letter) const;

    const Common& m_common;
};

}  // namespace server
