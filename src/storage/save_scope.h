#pragma once
#include <functional>
#include <string>

#include "engine/base/result.h"

namespace game {

class Database;

// Groups every save and deletion inside of it: an action of the player is written whole or not at all,
// whatever happens to the phone in between. A scope inside of another belongs to it. It must end in the frame
// in which it began, so never hold one while waiting for the server.
//
//   const SaveScope scope(userId);
//   EarnCurrency(...);
//   RemoveGear(...);
//
// When an action can't be written, the player keeps it in memory and the next save writes everything.
class SaveScope {
  public:
    explicit SaveScope(const std::string& userId);
    SaveScope(const SaveScope&) = delete;
    ~SaveScope();

    // Writes now instead of at the end, to know whether it worked.
    engine::Result<void> Finish();

    // --- for DBController: one change to the player's file, which tells how many rows it concerned
    using Change = std::function<engine::Result<int>(Database&)>;
    static engine::Result<int> Save(const std::string& userId, const Change& change);
    static engine::Result<int> Delete(const std::string& userId, const Change& change);

  private:
    bool m_isFinished = false;
};

// The same for a save of everything that the player has. It begins with the deletions that the file has
// missed, since their keys may be in use again.
class FullSaveScope : public SaveScope {
  public:
    explicit FullSaveScope(const std::string& userId);

    // Whether the file lacks something since a save failed or a deletion came while the login flow was
    // invalid.
    static bool IsDue(const std::string& userId);
    // How to save everything. The next save after a failed one does it.
    static void SetSaveAll(std::function<void(const std::string& userId)> saveAll);
    // The player's state in memory is gone, and what it had yet to delete goes with it.
    static void Forget(const std::string& userId);
};

}  // namespace game
