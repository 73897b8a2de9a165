#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/result.h"

namespace game {

class AppModel;
struct MemberModel;

// The app model and the accounts known on this device, as the app database keeps them.
class AppModels {
  public:
    // Nothing before the app has started.
    static AppModel* appModel();
    static std::vector<MemberModel>& MemberModels();
    // The signed-in player's id; empty before the first login of this installation.
    static std::string CurrentUserId();

    // Reads both anew, fills in what a new installation lacks, and stores them. Each start and relaunch
    // begins so.
    static engine::Result<void> LoadAppModel();
    static void SaveAppModel();  // with every member
    static void SaveAppModel_OnlyApp();
    // As on a new phone. Nothing is stored before the next save.
    static void ClearAppModel();
    static std::filesystem::path appModelDBFilePath();

  private:
    static engine::Result<std::unique_ptr<AppModel>> LoadAppModelFromDB();
    static engine::Result<std::vector<MemberModel>> LoadMemberModelsFromDB();
    static void FillDefaultAppModel(AppModel& appModel);
    static void HandleDataMigrate();
};

}  // namespace game
