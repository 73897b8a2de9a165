#include "app/app_log.h"

#include <fmt/format.h>

#include <algorithm>
#include <vector>

#include "app/log_util.h"
#include "app/x_log_wrapper.h"
#include "engine/base/device.h"

namespace game {
namespace {

namespace fs = std::filesystem;

constexpr size_t KEPT_LOGS = 3;
constexpr uint32_t BUFFER_BYTES = 150 * 1024;

engine::Error Fail(const fs::path& path, const std::error_code& error) {
    return {fmt::format("{}: {}", path.string(), error.message()), error.value()};
}

}  // namespace

fs::path AppLog::XLOG_ROOT() { return engine::Device::Current().facts.dataFolder / "xlog"; }
fs::path AppLog::XLOG_LOGS_DIR() { return XLOG_ROOT() / "logs"; }
fs::path AppLog::XLOG_MM_PATH() { return XLOG_ROOT() / "mm.txt"; }

engine::Result<void> AppLog::InitLog() {
    std::error_code error;
    fs::create_directories(XLOG_LOGS_DIR(), error);
    if (error) return Fail(XLOG_LOGS_DIR(), error);
    if (const auto cleaned = CheckThenCleanLogs(XLOG_LOGS_DIR()); !cleaned) return cleaned;
    if (const auto opened = XLogWrapper::Open(XLOG_MM_PATH(), XLOG_LOGS_DIR(), BUFFER_BYTES); !opened)
        return opened;
    engine::AddLogListener([](engine::LogKind kind, std::string_view text) { HandleLog(text, {}, kind); });
    LogUtil::LogInfo(LogUtil::ALL, "InitLog Finished");
    return {};
}

void AppLog::HandleLog(std::string_view logString, std::string_view stackTrace, engine::LogKind type) {
    switch (type) {
        case engine::LogKind::Error:
            return LogUtil::LogError(LogUtil::EngineLog, logString, "\n", stackTrace);
        case engine::LogKind::Warning:
            return LogUtil::LogWarning(LogUtil::EngineLog, logString, "\n", stackTrace);
        case engine::LogKind::Info:
            return LogUtil::LogInfo(LogUtil::EngineLog, logString, "\n", stackTrace);
    }
}

engine::Result<void> AppLog::CheckThenCleanLogs(const fs::path& logsDir) {
    std::error_code error;
    std::vector<fs::path> logs;
    for (const auto& entry : fs::directory_iterator(logsDir, error)) {
        if (entry.path().extension() == ".log") logs.push_back(entry.path());
    }
    if (error) return Fail(logsDir, error);
    std::sort(logs.begin(), logs.end());
    for (size_t i = 0; i + KEPT_LOGS < logs.size(); ++i) {
        if (!fs::remove(logs[i], error)) return Fail(logs[i], error);
    }
    return {};
}

}  // namespace game
