#include "app/app_models.h"

#include "app/app_clock.h"
#include "app/app_device.h"
#include "app/app_model.h"
#include "app/date_time_util.h"
#include "app/localization_service.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/static_state.h"
#include "storage/db_controller.h"
#include "storage/save_trouble.h"

namespace game {
namespace {

namespace fs = std::filesystem;

// The first versions knew one server and kept one token in the app model.
constexpr const char* FIRST_SERVER = "1";

std::unique_ptr<AppModel> s_appModel;
std::vector<MemberModel> s_memberModels;
const engine::StaticState s_appModelsState(engine::StaticState::OfProcess, [] {
    s_appModel.reset();
    s_memberModels.clear();
});

// Whose file was written last; nobody's when there is none.
std::string FindLatestPlayer() {
    std::string latest;
    fs::file_time_type latestTime = fs::file_time_type::min();
    std::error_code error;
    for (const fs::directory_entry& entry :
         fs::directory_iterator(DBController::GetAppDBPath().parent_path(), error)) {
        const std::string userId = entry.path().stem().string();
        if (DBController::GetUserDBPath(userId) != entry.path()) continue;
        const fs::path journal = entry.path().string() + "-wal";  // what was written last stands there
        const auto written = std::max(entry.last_write_time(error), fs::last_write_time(journal, error));
        if (written <= latestTime) continue;
        latest = userId;
        latestTime = written;
    }
    return latest;
}

void Save(const std::vector<DBMemberModel>& members) {
    engine::Result<void> saved = DBController::SaveDBAppModel(s_appModel->ToDB(), members);
    if (!saved && Database::IsDamage(saved.GetError())) {
        DBController::CloseAppConnection();  // the next one finds the damage, and begins a new file
        saved = DBController::SaveDBAppModel(s_appModel->ToDB(), members);
    }
    if (!saved) engine::LogError(saved.GetError().message);
    SaveTrouble::Note("", saved);
}

}  // namespace

AppModel* AppModels::appModel() { return s_appModel.get(); }
std::vector<MemberModel>& AppModels::MemberModels() { return s_memberModels; }
std::string AppModels::CurrentUserId() { return s_appModel ? s_appModel->row.currentUserId : ""; }
std::filesystem::path AppModels::appModelDBFilePath() { return DBController::GetAppDBPath(); }

engine::Result<void> AppModels::LoadAppModel() {
    auto appModel = LoadAppModelFromDB();
    if (!appModel) return appModel.GetError();
    auto members = LoadMemberModelsFromDB();
    if (!members) return members.GetError();
    s_appModel = std::move(*appModel);
    s_memberModels = std::move(*members);
    AppClock::SetServerTime({});  // not known before this start's login

    FillDefaultAppModel(*s_appModel);
    SaveAppModel();
    HandleDataMigrate();
    return {};
}

void AppModels::ClearAppModel() {
    s_appModel = std::make_unique<AppModel>(DBAppModel{});
    AppClock::SetServerTime({});
}

engine::Result<std::unique_ptr<AppModel>> AppModels::LoadAppModelFromDB() {
    auto row = DBController::QueryDBAppModel();
    if (!row) return row.GetError();
    // The app's file may be lost, but not who plays here.
    return std::make_unique<AppModel>(row->value_or(DBAppModel{.currentUserId = FindLatestPlayer()}));
}

engine::Result<std::vector<MemberModel>> AppModels::LoadMemberModelsFromDB() {
    const auto rows = DBController::QueryMemberModels();
    if (!rows) return rows.GetError();
    std::vector<MemberModel> members;
    for (const DBMemberModel& row : *rows) members.push_back({row.userID, row.serverID, row.token});
    return members;
}

void AppModels::FillDefaultAppModel(AppModel& appModel) {
    DBAppModel& row = appModel.row;
    if (row.installTimestamp == 0)
        row.installTimestamp = int64_t(DateTimeUtil::ToUnixTimestamp(DateTime::UtcNow()));
    if (!row.isSetDefaultLanguage) {
        appModel.SetCurrentLanguageInfo(AppDevice::GetSystemLanguageInfo());
        LocalizationService::Instance().SetLanguage(appModel.currentLanguageInfo());
        row.isSetDefaultLanguage = true;
    }
    row.dataAppVersion = engine::Device::Current().facts.appVersion;
}

void AppModels::HandleDataMigrate() {
    DBAppModel& row = s_appModel->row;
    if (row.currentUserId.empty()) return;
    const bool isKnown =
        std::any_of(s_memberModels.begin(), s_memberModels.end(),
                    [&](const MemberModel& member) { return member.userID == row.currentUserId; });
    if (!row.token.empty() && !isKnown) {
        s_memberModels.push_back({row.currentUserId, FIRST_SERVER, row.token});
        row.currentServerID = FIRST_SERVER;
    }
    SaveAppModel();
}

void AppModels::SaveAppModel() {
    if (!s_appModel) return;
    std::vector<DBMemberModel> rows;
    for (const MemberModel& member : s_memberModels) rows.push_back(member.ToDB());
    Save(rows);
}

void AppModels::SaveAppModel_OnlyApp() {
    if (s_appModel) Save({});
}

}  // namespace game
