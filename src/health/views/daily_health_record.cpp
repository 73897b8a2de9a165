#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "health/daily_health_controller.h"
#include "health/views/daily_health_alerts.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/icons/items_layout_view.h"

namespace game {
namespace {

constexpr int DAYS = 3;

}  // namespace

// All rewards of the last days that the player has left lying, for one price in gems.
class DailyHealthRecord : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&DailyHealthRecord::OnRecoverSuccess>(MessageType::Model_DailyHealthRecover_Success);
    }

    void UpdateContents() override {
        const auto missed = player<DailyHealthController>().GetAllDailyHealthRecordRewards();
        const bool isSomethingLeft = missed.needGem > 0;
        for (const char* path : {"rewardContent", "collectButton"}) ShowPart(path, isSomethingLeft);
        SetText("desc", GetText(isSomethingLeft ? "dailyHealth.backTracking.desc"
                                                : "dailyHealth.backTracking.allComplete"));
        if (!isSomethingLeft) return;
        SetText("rewardContent/Text", GetText("dailyHealth.backTracking.dayDesc", DAYS));
        if (auto* icons = FindPart<ItemsLayoutView>("rewardContent/content")) {
            ItemsLayoutViewModel items{
                .itemWidth = 100, .itemHeight = 100, .itemFontSize = 24, .itemStarSize = 24};
            for (const int32_t currency : missed.awards.enabledCurrencyTypes())
                items.currencys[currency] = missed.awards[currency];
            icons->UpdateLayoutContent(items);
        }
        if (auto* button = FindPart<CommonButton>("collectButton")) {
            button->Init();
            ShowPriceButton(*button, {.title = GetText("dailyHealth.backTracking.buttonDesc"),
                                      .price = CurrencyPriceModel({{CurrencyType::GEM, missed.needGem}})});
            Bind(button->OnClick(),
                 [] { player<DailyHealthController>().RecoverAllDailyHealthRecordModel(); });
        }
    }

  private:
    void OnRecoverSuccess(Message&) {
        ShowTips("dailyHealth.backTracking.trackSuccess");
        BaseAlert::CloseAlert(AlertTagIdentifies::DAILY_HEALTH_BACK_TRACKING);
    }
};

void OpenDailyHealthRecord() {
    const bool isSomethingLeft = player<DailyHealthController>().GetAllDailyHealthRecordRewards().needGem > 0;
    AlertPageModel alert{.title = GetText("dailyHealth.backTracking.title"),
                         .range = {0, -40, 690, isSomethingLeft ? 756.0f : 416.0f}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "DailyHealthRecord";
    alert.model = std::make_shared<BaseAlertComModel>();
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::DAILY_HEALTH_BACK_TRACKING);
}

static const engine::RegisterComponent s_dailyHealthRecord =
    engine::ComponentFields<DailyHealthRecord>("DailyHealthRecord");

}  // namespace game
