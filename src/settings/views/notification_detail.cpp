#include <functional>
#include <string>
#include <vector>

#include "app/app_state.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "player/stored_feature.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "settings/setting_model.h"
#include "settings/views/setting_alerts.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/row_list.h"

namespace game {
namespace {

struct NotificationItemCellViewModel {
    std::string name;
    std::string desc;
    bool openFlag = false;
    std::function<void()> stateEvent;
};

// Those that every player has. The habits' own follow them.
struct FixedReminder {
    const char* name;
    bool SettingModel::*isOn;
};
constexpr FixedReminder FIXED_REMINDERS[] = {{"shop", &SettingModel::isEnableShopRefreshNotification},
                                             {"step", &SettingModel::isEnableStepRefreshNotification},
                                             {"powerFull", &SettingModel::isEnablePowerFullNotification},
                                             {"mapReward", &SettingModel::isEnableMapRewardNotification},
                                             {"dailyQuest", &SettingModel::isEnableDailyQuestNotification}};

}  // namespace

// One reminder with its switch.
class NotificationItemCellView : public CollectionViewCell {
  public:
    void UpdateContent(const NotificationItemCellViewModel& row) {
        m_stateEvent = row.stateEvent;
        SetText("name", row.name);
        SetText("desc", row.desc);
        for (const char* part : {"state/onText", "state/stateButton/onFlag"}) ShowPart(part, row.openFlag);
        for (const char* part : {"state/offText", "state/stateButton/offFlag"}) ShowPart(part, !row.openFlag);
    }

    void OnActivate() override {
        CollectionViewCell::OnActivate();
        BindClick("state/stateButton", [this] { OnClickedStateButton(); });
    }

  private:
    // By a copy: the row is filled anew while it runs.
    void OnClickedStateButton() {
        if (const auto stateEvent = m_stateEvent) stateEvent();
    }

    std::function<void()> m_stateEvent;
};

// Which reminders the player wants while the game is closed. A change is stored at once, and holds when he
// next leaves the game.
class NotificationDetail : public BaseAlertComponent {
  public:
    void UpdateContents() override { ForceReloadData(); }

  private:
    void ForceReloadData() {
        SetupViewModels();
        Run(m_list.Show(GetNode(), int(m_viewModels.size())));
    }

    void SetupViewModels() {
        m_viewModels.clear();
        SettingModel& setting = *AppState::CurrentUserContext()->model().Setting;
        for (const FixedReminder& reminder : FIXED_REMINDERS)
            AddRow(reminder.name, setting.*reminder.isOn,
                   [isOn = reminder.isOn](SettingModel& changed) { changed.*isOn = !(changed.*isOn); });
        for (const auto& [questId, isOn] : setting.isEnableDailyHealthNotifications)
            AddRow(fmt::format("dailyHealth.{}", questId), isOn, [id = questId](SettingModel& changed) {
                changed.isEnableDailyHealthNotifications[id] = !changed.isEnableDailyHealthNotifications[id];
            });
    }

    void AddRow(const std::string& name, bool isOn, std::function<void(SettingModel&)> flip) {
        m_viewModels.push_back({.name = GetText(fmt::format("notification.{}.title", name)),
                                .desc = GetText(fmt::format("notification.{}.desc", name)),
                                .openFlag = isOn,
                                .stateEvent = [this, flip] {
                                    const UserModel& model = AppState::CurrentUserContext()->model();
                                    flip(*model.Setting);
                                    STORED_SETTINGS.save(model);
                                    ForceReloadData();
                                }});
    }

    std::vector<NotificationItemCellViewModel> m_viewModels;
    RowList m_list{{.cell = "NotificationItemCellView", .height = 104, .space = 12},
                   RowList::FillWith<NotificationItemCellView>([this](auto& cell, int row) {
                       if (size_t(row) < m_viewModels.size()) cell.UpdateContent(m_viewModels[size_t(row)]);
                   })};
};

void OpenNotificationDetail() {
    AlertPageModel alert{.title = GetText("setting.notification"), .range = {0, 40, 690, 1000}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "NotificationDetail";
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::NOTIFICATION_DETAIL);
}

static const engine::RegisterComponent s_notificationItemCellView =
    engine::ComponentFields<NotificationItemCellView, CollectionReusableView>("NotificationItemCellView");
static const engine::RegisterComponent s_notificationDetail =
    engine::ComponentFields<NotificationDetail>("NotificationDetail");

}  // namespace game
