#include "native/crash_reports.h"

#include <google/protobuf/util/json_util.h>

#include <thread>

#include "app/app_clock.h"
#include "app/app_device.h"
#include "app/app_log.h"
#include "app/app_state.h"
#include "app/settings.h"
#include "app/texts.h"
#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/static_state.h"
#include "engine/files/whole_file.h"
#include "engine/scene/engine.h"
#include "native/native_wrappers.h"
#include "native/permissions.h"
#include "net/api_manager.h"
#include "net/multipart_form.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "proto/user_record.pb.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/message_boxes.h"

namespace game {
namespace {

constexpr const char* TIME_FORMAT = "MM/dd/yyyy HH:mm:ss";
constexpr int UPLOAD_SECONDS = 300;

std::thread::id s_mainThread;
bool s_isSending = false;
std::string s_lastError;  // of the report that waits
const engine::StaticState s_crashReportsState(engine::StaticState::OfProcess, s_mainThread, s_isSending,
                                              s_lastError, CrashReports::isCrashReportClose);

// The file of that kind whose name sorts first: the oldest log.
std::filesystem::path FindFirst(const std::filesystem::path& folder, const char* extension) {
    std::vector<std::filesystem::path> files;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error))
        if (entry.is_regular_file(error) && entry.path().extension() == extension)
            files.push_back(entry.path());
    const auto first = std::min_element(files.begin(), files.end());
    return first == files.end() ? std::filesystem::path() : *first;
}

using Report = std::map<std::string, std::string>;

// Nothing when the file holds anything but texts by name.
std::optional<Report> ReadReport(const std::string& text) {
    const engine::Json json = engine::Json::Parse(text);
    if (!json.IsObject()) return {};
    Report report;
    for (const auto& [key, value] : json.Members()) {
        if (!value.IsText()) return {};
        report[key] = value.Text();
    }
    return report;
}

// Writes down all that the player has, but for the token that opens his steps to others.
std::string DescribePlayer(const UserContext& player) {
    Torvane::Game::PBUserModel record = ConvertToPBUserModel(player.model());
    record.clear_fitbittoken();
    std::string text;
    if (!google::protobuf::util::MessageToJsonString(record, &text).ok()) text.clear();
    engine::Json::Object data{{"Id", player.UserId()}, {"UserModel", engine::Json::Parse(text)}};
    return engine::Json(std::move(data)).Write();
}

// An error, but none to report: the report would take the way that has just failed.
void TellFailedUpload(const std::string& text) {
    const bool wasClosed = std::exchange(CrashReports::isCrashReportClose, true);
    engine::LogError(text);
    CrashReports::isCrashReportClose = wasClosed;
}

std::string GetUploadAddress() {
    const std::string address = Settings::Get("server.logCollection");
    return address.empty() ? APIManager::GetURLWithPath("submitLog") : address + "/submitLog";
}

}  // namespace

// -------------------------------------------------------------------------------------------- crash reports

void CrashReports::RegisterLogException() {
    isCrashReportClose = false;
    s_isSending = false;
    s_lastError.clear();
    s_mainThread = std::this_thread::get_id();
    engine::AddLogListener(&EngineLogExceptionHandler);
}

void CrashReports::InitCrashReporter() {
    const UserContext* player = AppState::CurrentUserContext();
    if (!player || player->UserId().empty()) return;
    CrashReporterWrapper::RegisterException(AppDevice::PRODUCT, player->UserId(),
                                            engine::Device::Current().facts.appVersion);
    if (Permissions::hasWritePermissionEnable)
        engine::Engine::Current().GetRoutines().Start(SendCrashReportToServer());
}

void CrashReports::EngineLogExceptionHandler(engine::LogKind type, std::string_view message) {
    if (type != engine::LogKind::Error || std::this_thread::get_id() != s_mainThread || isCrashReportClose)
        return;
    const UserContext* player = AppState::CurrentUserContext();
    if (!player || player->UserId().empty() || !engine::Engine::Exists()) return;
    // One that comes in every frame tells nothing new, and a report takes longer than a frame.
    if (s_lastError == message) return;
    s_lastError = message;
    isCrashReportClose = true;  // for errors of the report itself
    const std::string gameData = DescribePlayer(*player);
    isCrashReportClose = false;
    CrashReporterWrapper::OnCrashTrigger(AppClock::UtcNow().ToString(TIME_FORMAT), std::string(message), "",
                                         gameData);
    engine::Engine::Current().GetRoutines().Start(SendCrashReportToServer());
}

// One at a time. The report goes only when the server has it, and only if no newer one has taken its place
// meanwhile.
engine::Routine CrashReports::SendCrashReportToServer() {
    co_await engine::NextFrame();
    const std::filesystem::path file = CrashReporterWrapper::GetLogFilePath();
    const engine::Result<std::string> text = engine::ReadFile(file);
    const std::optional<Report> report = text ? ReadReport(*text) : std::nullopt;
    if (s_isSending || !report) co_return;
    s_isSending = true;
    APIManager::SendRequest(
        APIManager::Request_SendCrashReport(*report, [file, sent = *text](const Response& response) {
            s_isSending = false;
            s_lastError.clear();
            const engine::Result<std::string> kept = engine::ReadFile(file);
            std::error_code error;
            if (response.isSuccess && kept && *kept == sent) std::filesystem::remove(file, error);
        }));
}

void CrashReports::OnCloseCrashReport() {
    isCrashReportClose = true;
    CrashReporterWrapper::OnCrashReportClose(true);
}

// ----------------------------------------------------------------------------------------------------- logs

void CrashReports::OnLogButtonClicked() {
    const auto close = [] { BaseAlert::CloseAlert(AlertTagIdentifies::SEND_LOG_MEESAGE_BOX); };
    MessageBox_TwoButtonModel box;
    box.desc = GetText("sendlog.desc");
    box.leftText = GetText("sendlog.cancel");
    box.rightText = GetText("sendlog.ok");
    box.leftAction = close;
    box.rightAction = [close] {
        UploadLogFiles();
        close();
    };
    MessageBox_TwoButton::OpenAlert(GetText("sendlog.title"), AlertTagIdentifies::SEND_LOG_MEESAGE_BOX,
                                    std::move(box));
}

void CrashReports::UploadLogFiles() {
    UploadLogFile(FindFirst(AppLog::XLOG_ROOT(), ".txt"));
    UploadLogFile(FindFirst(AppLog::XLOG_LOGS_DIR(), ".log"));
}

void CrashReports::UploadLogFile(const std::filesystem::path& path) {
    if (path.empty()) return;
    const engine::Result<std::string> log = engine::ReadFile(path);
    if (!log) return TellFailedUpload(log.GetError().message);
    const UserContext* player = AppState::CurrentUserContext();
    MultipartForm form;
    form.AddText("productName", AppDevice::PRODUCT);
    form.AddText("shortId",
                 player && !player->model().shortId.empty() ? player->model().shortId : "NoShortID");
    form.AddFile("log", path.filename().string(), *log);
    form.AddText("date", path.stem().string());
    form.AddText("deviceId", AppDevice::deviceUniqueIdentifier());
    form.AddText("dateNow", DateTime::UtcNow().ToString(TIME_FORMAT));
    const auto finish = [](HTTPRequest& request) {
        if (request.IsError() || request.GetResponseCode() >= 400)
            TellFailedUpload(fmt::format("a log couldn't be sent: {}", request.GetResponseCode()));
    };
    HTTPRequest::Create(HTTPMethods::Post, GetUploadAddress(), form.GetBody(), form.GetContentType(), finish,
                        UPLOAD_SECONDS)
        ->Send();
}

}  // namespace game
