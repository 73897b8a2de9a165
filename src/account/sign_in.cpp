#include "account/sign_in.h"

#include "account/lost_save.h"
#include "account/member_login.h"
#include "account/social_binding.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "app/app_state.h"
#include "engine/base/log.h"
#include "gear/gear_stats.h"
#include "native/crash_reports.h"
#include "player/timed_checks.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "player/user_storage.h"
#include "proto/messages.pb.h"
#include "storage/db_controller.h"
#include "ui/ui_session.h"

namespace game {
namespace {

using engine::Result;
using marchlit::protobuf::MemberLoginResponseData;
using Torvane::Game::PBServerMemberModel;

// The server's copy can't be written into a damaged file.
Result<void> SetDamagedFileAside(const std::string& userId) {
    if (!DBController::IsUserDBExists(userId)) return {};
    const auto file = DBController::GetUserDB(userId);
    const Result<void> checked = file ? (*file)->Check() : file.GetError();
    if (checked || !Database::IsDamage(checked.GetError())) return {};
    engine::LogError("the player's file is damaged and set aside: " + checked.GetError().message);
    return DBController::MoveUserDBAside(userId);
}

// What this phone holds of him; nothing for a new player. A damaged file is set aside: the server was asked
// for its copy when the login began.
Result<std::unique_ptr<UserModel>> LoadPhonesCopy(const std::string& userId) {
    Result<std::unique_ptr<UserModel>> loaded = LoadDB(userId);
    if (loaded || !Database::IsDamage(loaded.GetError())) return loaded;
    engine::LogError("the player's file is damaged and set aside: " + loaded.GetError().message);
    if (const Result<void> moved = DBController::MoveUserDBAside(userId); !moved) return moved.GetError();
    LostSave::isToBeTold = true;
    return std::unique_ptr<UserModel>();
}

bool IsSignedIn(const std::string& userId) {
    return AppState::CurrentUserContext() && AppState::CurrentUserContext()->UserId() == userId;
}

// A kill from here on must not lose the server's copy: the next login asks for it again.
void AskForRestore(bool needed) {
    AppModels::appModel()->row.needRetore = needed;
    AppModels::SaveAppModel_OnlyApp();
}

}  // namespace

std::unique_ptr<UserModel> SignIn::ReadServerCopy(const PBServerMemberModel& member) {
    if (!member.has_gamedata()) return nullptr;
    auto model = std::make_unique<UserModel>(member._id(), member.shortid());
    if (const Result<void> read = ConvertGameData(member.gamedata(), *model); !read) {
        engine::LogError("the server's copy can't be used: " + read.GetError().message);
        return nullptr;
    }
    GearStats::UpdateGearStatsData(*model, member.gearstatsdata());
    SocialBinding::UpdateUserModelAccountsData(*model, member);
    SocialBinding::UpdateUserModelDeviceData(*model, member);
    return model;
}

Result<void> SignIn::InitUserContext(std::unique_ptr<UserModel> model, bool replacesFile) {
    AppState::SetCurrentUserContext(std::make_unique<UserContext>(model->Id));
    const Result<void> begun = AppState::CurrentUserContext()->Init(std::move(model), replacesFile);
    if (!begun) {
        AppState::SetCurrentUserContext(nullptr);
        return begun;
    }
    AppModels::appModel()->row.currentUserId = AppState::CurrentUserContext()->UserId();
    CrashReports::InitCrashReporter();
    player<TimedChecks>().CheckTimers();
    player<UiSession>();  // from now on the back key works
    return {};
}

Result<SignIn::Outcome> SignIn::TakeOver(const MemberLoginResponseData& login) {
    const PBServerMemberModel& member = login.member();
    const std::string& userId = member._id();
    std::unique_ptr<UserModel> copy = ReadServerCopy(member);
    const bool isRestored = copy != nullptr;
    if (isRestored) {
        AskForRestore(true);
        if (const Result<void> free = SetDamagedFileAside(userId); !free) return free.GetError();
    } else if (!IsSignedIn(userId)) {
        Result<std::unique_ptr<UserModel>> loaded = LoadPhonesCopy(userId);
        if (!loaded) return loaded.GetError();
        copy = *std::move(loaded);
        if (!copy) copy = std::make_unique<UserModel>(userId, member.shortid());
    }
    if (copy) {
        if (const Result<void> begun = InitUserContext(std::move(copy), isRestored); !begun)
            return begun.GetError();
    } else if (const Result<void> saved = SaveDB(AppState::CurrentUserContext()->model()); !saved) {
        // What he has played while the login was checked hasn't been written yet; the next save tries again.
        engine::LogError("nothing is saved after the login: " + saved.GetError().message);
    }

    AppModel& appModel = *AppModels::appModel();
    AppState::CurrentUserContext()->model().shortId = member.shortid();
    if (!login.token().empty()) MemberLogins::UpdateToken(login.token(), userId);
    // A save that has moved to another server is played there from now on.
    if (isRestored && !login.token().empty() && !member.serverid().empty())
        appModel.row.currentServerID = member.serverid();
    MemberLogins::Member_UpdateRelation(MemberLogins::token(), userId, appModel.row.currentServerID);
    appModel.row.needRetore = false;
    AppModels::SaveAppModel();
    return isRestored ? Outcome::Restored : Outcome::Ready;
}

}  // namespace game
