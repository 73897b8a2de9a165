#include "console/server_switch.h"

#include "app/app_context.h"
#include "app/app_model.h"
#include "app/settings.h"
#include "engine/base/log.h"
#include "storage/db_controller.h"

namespace game {

void ServerSwitch::OnServerButtonClicked() {
    const bool wasDevelopment = Settings::IsOn("app.development");
    if (const auto deleted = DBController::DeleteAppDB(); !deleted)
        return engine::LogError(deleted.GetError().message);
    Settings::Set("app.development", wasDevelopment ? "off" : "on");
    if (const auto loaded = AppContext::LoadAppModel(); loaded) {
        AppContext::appModel()->row.giveRewardForDeleteApp = false;
        AppContext::appModel()->row.isDevServer = wasDevelopment;
        AppContext::SaveAppModel();
    } else {
        engine::LogError(loaded.GetError().message);  // the new start tells the player
    }
    AppContext::serverData.reset();  // the other server has a list of its own
    AppContext::RelaunchApp();
}

}  // namespace game
