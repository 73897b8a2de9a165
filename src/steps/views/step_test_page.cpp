#include <algorithm>
#include <functional>

#include "analytics/analytics_manager.h"
#include "app/enum_extension.h"
#include "app/message.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "mail/views/forum.h"
#include "player/flag_model.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "steps/page_paths.h"
#include "steps/sources/pedometer_manager_wrapper.h"
#include "steps/step_controller.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "steps/step_sources.h"
#include "steps/views/step_source_list.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"
#include "ui/tips/wait_for_response_page.h"
#include "ui/util.h"

namespace game {
namespace {

constexpr int NEED_STEPS = 10;
constexpr double SECONDS_TO_ANSWER = 7;  // of a source that is asked for today's steps
constexpr int32_t HELP_WITH_COUNTING = 2, HELP_WITH_MISSING_STEPS = 3;  // topics of the forum

enum Stage { INTRODUCTION = 1, TESTED_SOURCES, COUNTING, FAILED, SUCCESS, HELP };

// What is said about each source: its texts end like this, and its help has a picture.
struct TestedSource {
    SyncOption option;
    const char *connected, *walk, *help;
    ViewItemType picture;
};
constexpr TestedSource TEXTS[] = {
    {SyncOption::Phone, "", "phone", "Android", ViewItemType::StepTest_tutorial_02_hint},
    {SyncOption::Fitbit, ".Fitbit", "Fitbit", "Fitbit", ViewItemType::StepTest_tutorial_03_hint},
    {SyncOption::GoogleFit, ".GoogleFit", "GoogleFit", "GoogleFit", ViewItemType::StepTest_tutorial_04_hint},
    {SyncOption::AppleWatch, ".AppleWatch", "AppleWatch", "AppleWatch",
     ViewItemType::StepTest_tutorial_05_hint},
};
const TestedSource& TextsOf(SyncOption option) {
    const TestedSource* found = std::ranges::find(TEXTS, option, &TestedSource::option);
    return found == std::end(TEXTS) ? TEXTS[0] : *found;
}

}  // namespace

// A new player chooses who counts his steps, and walks the first ten of them. From then on all steps count.
class StepTestPage : public BasePage {
  public:
    std::string GetPagePath() const override { return PagePaths::StepTest; }

    // "StepOrder": the stage to begin with; "Completion": what follows.
    void SetParams(const UiParams& uiParams) override {
        BasePage::SetParams(uiParams);
        Flags().canShowStepAlert = true;
        m_completion = uiParams.Get<std::function<void()>>("Completion");
        ShowStep(std::clamp(uiParams.Get<int>("StepOrder"), int(INTRODUCTION), int(HELP)));
    }

    void OnActivate() override {
        BasePage::OnActivate();
        player<StepSources>().isInStepTutorial = true;
        Listen<&StepTestPage::OnSyncOptionAuthFinished>(MessageType::View_SyncOptionAuthFinished);
        Listen<&StepTestPage::OnStepChanged>(MessageType::Model_CollectSteps_Successed);
    }

    void OnDeactivate() override {
        BasePage::OnDeactivate();
        StopWaiting();
        PedometerManagerWrapper::StopAccelerometerPedometer();
        if (AppState::CurrentUserContext()) player<StepSources>().isInStepTutorial = false;
    }

    // He has looked into the other app meanwhile.
    void OnAppPause(bool isPaused) override {
        if (!isPaused && m_stage == COUNTING && m_source != SyncOption::None && m_source != SyncOption::Phone)
            player<StepSources>().SyncSteps(m_source, true);
    }

  private:
    static FlagModel& Flags() { return AppState::CurrentUserContext()->model().flagModel; }

    // --- the stages
    void ShowStep(int stage) {
        m_stage = stage;
        m_figure.Stop();
        for (int i = INTRODUCTION; i <= HELP; ++i) ShowPart(fmt::format("step_panels/step{}", i), i == stage);
        PedometerManagerWrapper::StopAccelerometerPedometer();
        if (stage <= TESTED_SOURCES) m_storedSteps = 0;
        using Setup = void (StepTestPage::*)();
        constexpr Setup SETUPS[] = {&StepTestPage::Introduce,    &StepTestPage::AskForSource,
                                    &StepTestPage::Count,        &StepTestPage::TellFailure,
                                    &StepTestPage::Congratulate, &StepTestPage::Help};
        (this->*SETUPS[stage - 1])();
    }

    void Introduce() {
        SetText("top_tip", "steptest.tip1");
        SetText("bottom_tip", "steptest.tip2");
        Bind("NextButton", "steptest.button.next", [this] { ShowStep(TESTED_SOURCES); });
    }

    void AskForSource() {
        m_source = SyncOption::None;
        m_authChecked = false;
        SetText("select_device_panel/title", "steptest.tip3");
        ButtonCom* next = Bind("NextButton", "steptest.button.next", [this] {
            LogSource(m_wentBack ? "FTUE_CONNECT_SUCCESSED_SELECT" : "FTUE_CONNECT_SELECT");
            player<StepSources>().AuthSyncOption(m_source);
        });
        if (next) next->SetInteractable(false);
        if (auto* list = Find<HealthBasicSetConnectContentView>("select_device_panel/connect_content"))
            list->LetChoose([this, next = engine::Ref(next)](SyncOption option) {
                m_source = option;
                if (next) next->SetInteractable(true);
            });
    }

    void Count() {
        Bind("PreviousButton", "steptest.button.previous", [this] {
            m_wentBack = true;
            ShowStep(TESTED_SOURCES);
        });
        Bind("HelpButton", "steptest.button.help", [this] {
            LogSource("FTUE_CONNECT_SUCCESSED_HELP");
            ShowStep(HELP);
        });
        const TestedSource& texts = TextsOf(m_source);
        const bool isPhone = m_source == SyncOption::Phone;
        SetText("convert_panel/top_tip", std::string("steptest.tips.connect.success") + texts.connected);
        SetText("convert_panel/bottom_tip", std::string("steptest.tips.shake.tips.") + texts.walk);
        SetText("convert_panel/steps_tip/title", isPhone ? "steptest.tips.shake" : "steptest.tips.walk");
        ShowStepsLeft(isPhone ? "steptest.tips.shake.desc" : "steptest.tips.walk.desc");
        m_figure = Run(StepRunning());
        player<StepController>().StartCountingSteps();
        if (!isPhone) return player<StepSources>().SyncSteps(m_source, true);
        PedometerManagerWrapper::Instance()->StartService();
        PedometerManagerWrapper::StartAccelerometerPedometer();
        PedometerManagerWrapper::Instance()->StartPedometer();
    }

    void TellFailure() {
        SetText("top_tip", "steptest.tips.failed");
        Bind("bar/HelpButton", "steptest.button.help.button.morehelp", [this] {
            LogSource("FTUE_CONNECT_FAILED_FAQ");
            Forum::OpenForum(HELP_WITH_MISSING_STEPS);
        });
        Bind("bar/SwitchDeviceButton", "steptest.button.help.button.SelectDevice", [this] {
            LogSource("FTUE_CONNECT_FAILED_SELECT");
            ShowStep(TESTED_SOURCES);
        });
        AnalyticsManager::LogFTUEEvent(AnalyticsFlags::FTUE_0_sync_failed);
    }

    void Congratulate() {
        SetText("top_tip", "steptest.tips.complete");
        Bind("bar/NextButton", "steptest.tips.complete.OK", [this] { OnGoButtonClicked(); });
        AnalyticsManager::LogFTUEEvent(AnalyticsFlags::FTUE_0_sync_successed);
    }

    void Help() {
        const TestedSource& texts = TextsOf(m_source);
        SetText("content/title", "steptest.button.help.title");
        SetText("content/desc", std::string("steptest.button.help.desc.") + texts.help);
        if (auto* picture = Find<engine::Image>("content/hint_image"))
            picture->SetSprite(SpriteCache::GetButtonIconSprite(texts.picture));
        Bind("content/bar/HelpButton", "steptest.button.help.button.morehelp", [this] {
            LogSource("FTUE_CONNECT_SUCCESSED_FAQ");
            Forum::OpenForum(HELP_WITH_COUNTING);
        });
        Bind("content/bar/OKButton", "steptest.button.help.button.OK", [this] { ShowStep(COUNTING); });
        Bind("content/CloseButton", "", [this] { ShowStep(COUNTING); });
    }

    void OnGoButtonClicked() {
        const auto completion = m_completion;
        PageManager::ClosePage(PagePaths::StepTest);
        if (completion) completion();
    }

    // --- the source, and its first steps
    void OnSyncOptionAuthFinished(Message& message) {
        StopWaiting();
        m_source = message.Get<SyncOption>("SyncOption");
        m_authChecked = message.Get<SyncAuthState>("AuthState") == SyncAuthState::AuthSuccessed;
        LogSource(m_authChecked ? "FTUE_CONNECT_SUCCESSED" : "FTUE_CONNECT_FAILED");
        if (!m_authChecked) return ShowStep(FAILED);
        if (m_source == SyncOption::Phone && !Util::IsIOSPlatform()) return ShowStep(COUNTING);
        m_gettingTodayStep = true;
        player<StepController>().StartCountingSteps();
        m_waiting = Run(WaitGettingTodayStep());
        WaitForResponsePage::Open();
        player<StepSources>().SyncSteps(m_source, true);
    }

    engine::Routine WaitGettingTodayStep() {
        co_await engine::Seconds(SECONDS_TO_ANSWER);
        if (StopWaiting()) ShowStep(COUNTING);
    }

    // Whether it did wait.
    bool StopWaiting() {
        if (!std::exchange(m_gettingTodayStep, false)) return false;
        m_waiting.Stop();
        WaitForResponsePage::Close();
        return true;
    }

    void OnStepChanged(Message& message) {
        if (!m_authChecked || m_stage == SUCCESS) return;
        const int steps = message.Get<int>("DeltaSteps");
        const bool hasWalkedToday = player<StepDays>().GetTodayActivity().unusedSteps() >= NEED_STEPS;
        if (StopWaiting()) return ShowStep(steps >= NEED_STEPS || hasWalkedToday ? SUCCESS : COUNTING);
        LogSource("FTUE_STEP_COLLECTED");
        m_storedSteps += steps;
        if (m_storedSteps >= NEED_STEPS || hasWalkedToday) return ShowStep(SUCCESS);
        if (m_stage == COUNTING) ShowStepsLeft("steptest.tip5");
    }

    void ShowStepsLeft(const std::string& key) {
        const int left = NEED_STEPS - m_storedSteps;
        if (auto* text = Find<engine::Text>("convert_panel/steps_tip/steps"))
            text->SetText(left > 0 ? GetText(key, left) : "");
    }

    // The figure moves on for each step that has arrived; with the phone, it shakes.
    engine::Routine StepRunning() {
        constexpr double SECONDS = 0.1;
        using Type = ViewItemType;
        const std::vector<Type> frames =
            m_source == SyncOption::Phone
                ? std::vector{Type::Shake_1, Type::Shake_2}
                : std::vector{Type::StepRunning_1, Type::StepRunning_2, Type::StepRunning_3};
        for (size_t frame = 0;; ++frame) {
            if (auto* image = Find<engine::Image>("convert_panel/convert_panel/step_image"))
                image->SetSprite(SpriteCache::GetButtonIconSprite(frames[frame % frames.size()]));
            co_await engine::Seconds(SECONDS);
            // Until somebody walks, it shows now and then what is to be done.
            for (int i = 0; i < 6 && m_shownSteps >= m_storedSteps; ++i) co_await engine::Seconds(SECONDS);
            m_shownSteps = std::min(m_shownSteps + 1, m_storedSteps);
        }
    }

    // --- parts of the present stage
    std::string PathOf(const std::string& part) const {
        return fmt::format("step_panels/step{}/{}", m_stage, part);
    }
    template <class T>
    T* Find(const std::string& part) {
        return FindPart<T>(PathOf(part));
    }
    void SetText(const std::string& part, const std::string& key) {
        if (auto* text = Find<engine::Text>(part)) text->SetText(GetText(key));
    }
    ButtonCom* Bind(const std::string& part, const std::string& key, std::function<void()> action) {
        auto* button = Find<ButtonCom>(part);
        if (!button) return nullptr;
        BaseView::Bind(button->GetOnClick(), std::move(action));
        if (auto* label = button->GetNode().Find<engine::Text>("Text"); label && !key.empty())
            label->SetText(GetText(key));
        return button;
    }
    void LogSource(const char* event) const {
        std::string name(EnumExtension::ToNameString(m_source));
        std::ranges::transform(name, name.begin(), [](char letter) { return char(std::tolower(letter)); });
        AnalyticsManager::LogEvent(event, {{"device", name}});
    }

    std::function<void()> m_completion;
    SyncOption m_source = SyncOption::None;
    int m_stage = INTRODUCTION;
    bool m_wentBack = false;          // from counting to the choice
    bool m_authChecked = false;       // only then steps count
    bool m_gettingTodayStep = false;  // waits for what was walked before
    int m_storedSteps = 0, m_shownSteps = 0;
    engine::RoutineHandle m_waiting, m_figure;
};

static const engine::RegisterComponent s_stepTestPage = engine::ComponentFields<StepTestPage>("StepTestPage");

}  // namespace game
