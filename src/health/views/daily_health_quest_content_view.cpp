#include <vector>

#include "app/app_clock.h"
#include "app/count_down.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "health/daily_health_controller.h"
#include "health/views/daily_health_alerts.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "proto/health_config.pb.h"
#include "storage/column.h"
#include "ui/base_view.h"
#include "ui/collection/row_list.h"

namespace game {
namespace {

constexpr RowList::Look ROWS{.cell = "DailyHealthItemCellView", .height = 150, .space = 12};
constexpr double SECOND = 1000;

// What a habit can do for the player just now, what its button says, and what a touch then explains.
struct HealthState {
    enum Look { Ready, Over, Quiet, Missed };
    Look look;
    const char* label;
    const char* tips;
};
HealthState GetState(const DailyHealthModel& habit) {
    if (habit.IsFinishState()) return {HealthState::Ready, "dailyHealth.state.finish", nullptr};
    if (habit.IsTriesMax()) return {HealthState::Over, "", "dailyHealth.tips.triesLimit"};
    if (habit.IsInColddownTime())
        return {HealthState::Quiet, "dailyHealth.state.coldDown", "dailyHealth.tips.coldDown"};
    if (habit.IsNotStartState())
        return {HealthState::Quiet, "dailyHealth.state.doing", "dailyHealth.tips.doing"};
    return {HealthState::Missed, "dailyHealth.state.failed", "dailyHealth.tips.missingTime"};
}

// With its hours, if it has any. An end past midnight is shown as the hour of the next morning.
std::string GetDescription(const DailyHealthModel& habit) {
    const std::string key = fmt::format("dailyHealth.quest.desc.{}", habit.configId);
    const Column limits(habit.config()->timelimit());
    if (limits.Count() < 2) return GetText(key);
    const DateTime today = AppClock::UtcNow().ToLocalTime().Date();
    const auto show = [&](double chosen, double fixed) {
        return today.AddHours(habit.IsConfigable() ? chosen : fixed).ToString("HH:mm");
    };
    return GetText(key, show(habit.startHourInDay, limits.Get(0)), show(habit.endHourInDay, limits.Get(1)));
}

}  // namespace

// One habit: what it is, how often it was kept today, and the button that says so.
class DailyHealthItemCellView : public CollectionViewCell {
  public:
    void UpdateContents(int32_t healthId) {
        m_healthId = healthId;
        const auto habit = player<DailyHealthController>().Find(healthId);
        if (!habit || !habit->config()) return;
        SetText("title/Text", GetText("dailyHealth.quest.tries",
                                      GetText(fmt::format("dailyHealth.quest.title.{}", healthId)),
                                      habit->today.historyTires, habit->GetTriesLimit()));
        SetText("desc", GetDescription(*habit));
        if (auto* icon = GetNode().Find<engine::Image>("icon/resource"))
            icon->SetSprite(SpriteCache::GetSprite(habit->config()->healthawardiconname()));
        ShowPart("title/configButton", habit->IsConfigable());

        const HealthState state = GetState(*habit);
        m_label = state.label;
        ShowPart("newFlag", state.look == HealthState::Ready);
        ShowPart("stateButton/tick", state.look == HealthState::Over);
        ShowPart("ready", state.look == HealthState::Ready);
        if (auto* button = GetNode().Find<engine::Image>("stateButton"))
            button->SetSprite(SpriteCache::GetSprite(
                state.look == HealthState::Ready ? "btn_small_green" : "btn_small_disabled"));
        SetText("stateButton/Text", *state.label ? GetText(state.label) : "");
        ShowCountdown();
    }

    void OnActivate() override {
        CollectionViewCell::OnActivate();
        BindClick("stateButton", [this] { OnClickedStateButton(); });
        BindClick("title/configButton", [this] { OpenDailyHealthSetting(m_healthId); });
        Repeat<&DailyHealthItemCellView::LookAtClock>(SECOND);
    }

  private:
    // Its hours begin and end while he looks.
    void LookAtClock() {
        const auto habit = player<DailyHealthController>().Find(m_healthId);
        if (habit && habit->config() && GetState(*habit).label != m_label) return UpdateContents(m_healthId);
        ShowCountdown();
    }

    // Only until he may go on: a habit that is done for today waits for nothing.
    void ShowCountdown() {
        const auto habit = player<DailyHealthController>().Find(m_healthId);
        const bool isWaiting = habit && habit->config() && GetState(*habit).look == HealthState::Quiet;
        const double seconds = isWaiting ? habit->ColdDownRemindSeconds() : 0;
        SetText("processText", seconds > 0 ? Util::ToCountDownFormatStringWithDays(seconds) : "");
    }

    void OnClickedStateButton() {
        const auto habit = player<DailyHealthController>().Find(m_healthId);
        if (!habit) return;
        if (const HealthState state = GetState(*habit); state.tips)
            ShowTips(state.tips);
        else
            OpenDailyHealthRewardDetail(m_healthId);
    }

    int32_t m_healthId = 0;
    const char* m_label = nullptr;  // of the state that it shows
};

// The player's healthy habits, and the way to make up for those that he has missed.
class DailyHealthQuestContentView : public BaseView {
  public:
    void OnCreate() override {
        BaseView::OnCreate();
        SpriteCache::CacheSpritesIn_DAILY_HEALTH_AB_UI();
    }
    void OnActivate() override {
        BaseView::OnActivate();
        Listen<&DailyHealthQuestContentView::Reload>(
            MessageType::Model_DailyHealthRecover_Success, MessageType::Model_DailyHealthColddownComplete,
            MessageType::Model_DailyHealthChangeConfig_Success,
            MessageType::Model_DailyHealthCollectReward_Success, MessageType::Day_Changed);
        BindClick("Button", [] { OpenDailyHealthRecord(); });
        Reload();
    }

  private:
    void Reload() {
        m_habits.clear();
        for (const auto& habit : AppState::CurrentUserContext()->model().dailyHealthQuestList)
            if (habit->config()) m_habits.push_back(habit->configId);
        Run(m_rows.Show(GetNode(), int(m_habits.size())));
    }

    std::vector<int32_t> m_habits;
    RowList m_rows{ROWS, RowList::FillWith<DailyHealthItemCellView>(
                             [this](auto& cell, int row) { cell.UpdateContents(m_habits[size_t(row)]); })};
};

static const engine::RegisterComponent s_dailyHealthItemCellView =
    engine::ComponentFields<DailyHealthItemCellView, CollectionReusableView>("DailyHealthItemCellView");
static const engine::RegisterComponent s_dailyHealthQuestContentView =
    engine::ComponentFields<DailyHealthQuestContentView>("DailyHealthQuestContentView");

}  // namespace game
