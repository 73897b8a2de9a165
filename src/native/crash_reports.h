#pragma once
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/base/log.h"
#include "engine/scene/routine.h"

namespace game {

// Brings the errors and logs of a player's phone to those who can mend them: errors by themselves, logs when
// he sends them. A part of AppContext.
class CrashReports {
  public:
    static inline bool isCrashReportClose = false;

    static void RegisterLogException();  // at each start
    static void InitCrashReporter();     // after each login
    static void OnCloseCrashReport();

    // The question of the log buttons, and what follows a yes.
    static void OnLogButtonClicked();
    static void UploadLogFiles();

  private:
    static void EngineLogExceptionHandler(engine::LogKind type, std::string_view message);
    static engine::Routine SendCrashReportToServer();
    static void UploadLogFile(const std::filesystem::path& path);
};

}  // namespace game
