#pragma once
#include <memory>
#include <string>

#include "engine/base/result.h"

namespace Torvane::Game {
class PBServerGameDataModel;
class PBUserModel;
}  // namespace Torvane::Game

namespace game {

struct UserModel;

// --- In the player's file on this device.

// Writes everything that the player has, at once or not at all.
engine::Result<void> SaveDB(const UserModel& model);
// Writes only the row with his numbers and texts.
void SaveUserModelOnly(const UserModel& model);
// Reads everything that the player has. Nothing when he has no file, or an empty one; neither is made then.
engine::Result<std::unique_ptr<UserModel>> LoadDB(const std::string& userId);
// Deletes everything that the file holds, in the save that is under way: what follows takes its place.
void EmptyDB(const UserModel& model);

// --- In his backup on the server.

Torvane::Game::PBServerGameDataModel ToProtoGameData(const UserModel& model);
Torvane::Game::PBUserModel ConvertToPBUserModel(const UserModel& model);
// Fills a new model. A backup that can't be read, or lacks what every backup has, is none: an error, and the
// model is of no use.
engine::Result<void> ConvertGameData(const Torvane::Game::PBServerGameDataModel& data, UserModel& model);

}  // namespace game
