#pragma once

namespace game {

struct UserModel;

// Brings what an older version of the game has saved up to date. It works on the model alone, which may be a
// backup's, and saves nothing.
class DataMigrateController {
  public:
    static void MigrateData(UserModel& model);
};

}  // namespace game
