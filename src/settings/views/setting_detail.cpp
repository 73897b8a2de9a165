/*
 * Opens the settings as an alert and keeps its title in the chosen language. The door registered
 * at the end describes the alert and names the template; the component on it picks the first tab
 * when it starts and sends a new title when the language changes.
 */
#include "app/message_center.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "home/door.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

std::string GetTitle() { return GetText("setting.title"); }

}  // namespace

// The settings: how the game is played on this phone, the player's account, and who makes the game.
class SettingDetail : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&SettingDetail::OnSelectedLanguage>(MessageType::View_Select_Language);
    }
    void OnStart() override {
        // Either the part or its tab bar may be absent, and then no tab is chosen here.
        auto* tabs = FindPart<TabBarViewController>("tabview/TabBarViewController");
        if (tabs && tabs->tabBar()) tabs->tabBar()->Choose(0);
    }
    void UpdateContents() override {}

  private:
    void OnSelectedLanguage(Message&) {
        // The title was passed as finished text when the alert was opened, so a new language needs
        // a message with the text fetched again.
        MessageCenter::SendMessage(
            TypableMessage(MessageType::View_UpdateAlertTitle, this).Add("AlertTitle", GetTitle()));
    }
};

static const engine::RegisterComponent s_settingDetail =
    engine::ComponentFields<SettingDetail>("SettingDetail");

// The static object registers the door at program start, but the function runs only when the door
// is used, so the title is fetched at each opening.
static const Door s_settings(Place::Settings, [] {
    AlertPageModel alert{.title = GetTitle(), .range = {0, 40, 690, 1000}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "SettingDetail";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::SETTING_DETAIL);
});

}  // namespace game
