#pragma once
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/base/log.h"
#include "engine/base/result.h"

namespace game {

// The log files that the phone's own log library writes, and players can send us. A build that wants them
// calls InitLog at its start; this one doesn't, and only sends what older versions left behind.
class AppLog {
  public:
    static std::filesystem::path XLOG_ROOT();
    static std::filesystem::path XLOG_LOGS_DIR();
    static std::filesystem::path XLOG_MM_PATH();

    // Opens the library's files, and hands it every line of the platform log from then on.
    static engine::Result<void> InitLog();
    // Called on whichever thread writes the line.
    static void HandleLog(std::string_view logString, std::string_view stackTrace, engine::LogKind type);
    // Keeps the three newest log files; their names begin with their date.
    static engine::Result<void> CheckThenCleanLogs(const std::filesystem::path& logsDir);
};

}  // namespace game
