#include "console/server_switch.h"

#include "app/app_model.h"
#include "app/app_models.h"
#include "app/settings.h"
#include "engine/base/log.h"
#include "startup/app_life.h"
#include "storage/db_controller.h"

namespace game {

void ServerSwitch::OnServerButtonClicked() {
    const bool wasDevelopment = Settings::IsOn("app.development");
    if (const auto deleted = DBController::DeleteAppDB(); !deleted)
        return engine::LogError(deleted.GetError().message);
    Settings::Set("app.development", wasDevelopment ? "off" : "on");
    if (const auto loaded = AppModels::LoadAppModel(); loaded) {
        AppModels::appModel()->row.giveRewardForDeleteApp = false;
        AppModels::appModel()->row.isDevServer = wasDevelopment;
        AppModels::SaveAppModel();
    } else {
        engine::LogError(loaded.GetError().message);  // the new start tells the player
    }
    AppLife::RelaunchApp();
}

}  // namespace game
