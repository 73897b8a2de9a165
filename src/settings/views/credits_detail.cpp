#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "native/crash_reports.h"
#include "native/native_wrappers.h"
#include "settings/views/setting_alerts.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"

namespace game {

// Who made the game and which version this is. When something is amiss, the player can send the log from
// here.
class CreditsDetail : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        SetText("versionText", NativeHelperWrapper::BundleVersion());
        BindClick("content/LogButton", &CrashReports::OnLogButtonClicked);
    }
};

void OpenCredits() {
    AlertPageModel alert{.title = GetText("setting.aboutUs.credits"), .range = {0, 40, 690, 988}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "CreditsDetail";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::CREDITS_DETAIL);
}

static const engine::RegisterComponent s_creditsDetail =
    engine::ComponentFields<CreditsDetail>("CreditsDetail");

}  // namespace game
