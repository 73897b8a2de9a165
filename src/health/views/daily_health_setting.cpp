#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "health/daily_health_controller.h"
#include "health/views/daily_health_alerts.h"
#include "player/dialogs.h"
#include "proto/health_config.pb.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/widgets/dropdown_com.h"

namespace game {
namespace {

constexpr int STEP = 2, HOURS = 24;  // windows begin at even hours

struct SettingModelOfHabit : BaseAlertComModel {
    int32_t healthId = 0;
};

}  // namespace

// When the player wants to keep a habit. How long he has is up to the habit.
class DailyHealthSetting : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&DailyHealthSetting::SaveHealthConfigSuccess>(
            MessageType::Model_DailyHealthChangeConfig_Success);
    }

    void UpdateContents() override {
        const auto shown = GetModel<SettingModelOfHabit>();
        const auto habit = shown ? player<DailyHealthController>().Find(shown->healthId) : nullptr;
        auto* hours = FindPart<DropdownCom>("timeContent/content/back/settingDropdown");
        if (!habit || !habit->config() || !hours) return;
        const int length = int(DailyHealthController::GetDailyHealthConfigHourSpace(*habit->config()));
        std::vector<engine::Dropdown::Option> options;
        for (int start = 0; start < HOURS; start += STEP)
            options.push_back({fmt::format("{:02}:00 - {:02}:00", start, (start + length) % HOURS), {}});
        hours->SetOptions(std::move(options));
        hours->SetValue(int(habit->startHourInDay) / STEP);
        SetText("tips/Text", GetText(fmt::format("dailyHealth.quest.title.{}", habit->configId)));
        SetText("desc", DrawCheer(*habit->config()));
        BindClick("saveButton", [hours, id = habit->configId] {
            player<DailyHealthController>().SaveHealthModelTimeConfig(id, hours->GetValue() * STEP);
        });
    }

  private:
    void SaveHealthConfigSuccess(Message&) {
        ShowTips("dailyHealth.set.saveSuccess");
        BaseAlert::CloseAlert(AlertTagIdentifies::DAILY_HEALTH_SETTING);
    }
};

void OpenDailyHealthSetting(int32_t healthId) {
    auto shown = std::make_shared<SettingModelOfHabit>();
    shown->healthId = healthId;
    AlertPageModel alert{.title = GetText("dailyHealth.set.title"), .range = {0, -69, 690, 620}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "DailyHealthSetting";
    alert.model = shown;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::DAILY_HEALTH_SETTING);
}

static const engine::RegisterComponent s_dailyHealthSetting =
    engine::ComponentFields<DailyHealthSetting>("DailyHealthSetting");

}  // namespace game
