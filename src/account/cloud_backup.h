#pragma once
#include <functional>
#include <memory>
#include <string>

namespace Torvane::Game {
class PBServerAccountConflictModel;
}

namespace game {

struct UserModel;
enum class SNSPlatform : int32_t;

// Keeps a copy of the player's whole state on the server, and brings it back. How each ends is told on the
// message bus.
class CloudBackup {
  public:
    // Once after each login, when the last backup is old enough and the network costs nothing.
    static void CheckThenUploadData();
    static bool IsNeededUploadData();
    // Stores the state on the phone, too. The wait page shows only when the player asked for the backup.
    static void MemberUpdate(bool forced, std::function<void()> onSuccess = {});

    // What the server is told of his team, and shows when he chooses between his saves.
    static double GetMaxPower();

    // Hands over a player's backup. Nothing changes by it yet.
    using OnRestored = std::function<void(std::unique_ptr<UserModel>)>;
    static void MemberRestore(const std::string& token, OnRestored onRestored);
    // Asks on which servers the player has data.
    static void Member_CheckServers();

    // --- After the player has chosen between two saves. What follows, a new start or the end of the game, is
    // the caller's.
    static bool ChooseLocalDataComplete(SNSPlatform platform, const std::string& accountId);
    static bool ChooseServerDataComplete(const Torvane::Game::PBServerAccountConflictModel& conflict,
                                         SNSPlatform platform, std::unique_ptr<UserModel> restored);
};

}  // namespace game
