#pragma once
#include <string>

#include "server/answers.h"

namespace Torvane::Game {
class PBServerLetterConfig;
}

namespace server {

class Content;
class Mailbox;
class Rivals;
struct World;

// The server's own letters, which come by themselves: a welcome, a small gift each week, the pass of each
// season. They are rows of the table of letters that name an occasion.
class Greetings {
  public:
    Greetings(Mailbox& mailbox, const Rivals& rivals, const Content& content, const World& world);

  private:
    void PostWhatIsDue(Member& member);
    // Which time of its occasion it is, counted somehow; 0 when there is none now.
    int GetOccasion(const Torvane::Game::PBServerLetterConfig& letter) const;

    Mailbox& m_mailbox;
    const Rivals& m_rivals;
    const Content& m_content;
    const World& m_world;
};

}  // namespace server
