/*
 * Records that the player was asked for a rating, and decides whether the page about ads comes
 * before an action.
 */
#include "startup/app_prompts.h"

#include "ads/views/att_alert_page.h"
#include "app/app_clock.h"
#include "app/app_model.h"
#include "app/app_models.h"
#include "engine/base/device.h"
#include "player/dialogs.h"
#include "ui/util.h"

namespace game {

void AppPrompts::ShowRateGameAlert(int step) {
    AppModel* appModel = AppModels::appModel();
    // Only the first step counts, so the later steps of one request don't raise the counter again.
    if (step != 1 || !appModel) return;
    ++appModel->row.RateGameAlertShowCount;
    appModel->SetRateGameAlertLastShowTime(AppClock::UtcNow());
    appModel->row.RateGameAlertShowLastVersion = engine::Device::Current().facts.appVersion;
}

void AppPrompts::ShowComingSoonTips() { ShowTips("tips.comimgsoon"); }

bool AttController::AllowShowAttAlertPage() {
    const AppModel* appModel = AppModels::appModel();
    return Util::IsIOSPlatform() && appModel && appModel->row.attAlertPageDisplayTime == 0;
}

void AttController::CheckAttAlertPageDisplay(const std::function<void()>& action) {
    // The action runs exactly once here when no page is due; otherwise it is handed to the page. A
    // stored display time other than 0 means that the page is not due again.
    AllowShowAttAlertPage() ? AttAlertPage::Open(action) : action();
}

}  // namespace game
