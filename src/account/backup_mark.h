#pragma once
#include <string>

namespace Torvane::Game {
class PBServerGameDataModel;
}

namespace game {

// Tells backups apart by what they hold. A player's file remembers the one from which it has gone on, even if
// the answer that told when that was made got lost.
class BackupMark {
  public:
    static constexpr const char* NONE_YET = "none yet";  // of a new player

    static std::string Of(const Torvane::Game::PBServerGameDataModel& backup);
    // Empty in files of versions that knew no marks.
    static std::string Read(const std::string& userId);
    static void Write(const std::string& userId, const std::string& mark);
};

}  // namespace game
