#include "steps/views/step_source_list.h"

#include <map>
#include <vector>

#include "app/app_device.h"
#include "app/color_util.h"
#include "app/count_down.h"
#include "app/date_time.h"
#include "app/message_center.h"
#include "app/string_custom_format.h"
#include "app/texts.h"
#include "app/timer_manager.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/timer_record_model.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "steps/step_sources.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/message_boxes.h"
#include "ui/base_view.h"
#include "ui/buttons/button_com.h"
#include "ui/collection/row_list.h"
#include "ui/util.h"

namespace game {
namespace {

constexpr double SECOND = 1000;
constexpr RowList::Look ROWS{.cell = "HealthBasicConnectCellView", .height = 180, .space = 10};
constexpr float HEIGHT_WITH_TIPS = 260;
constexpr float TITLE_ABOVE_STATUS = 44, TITLE_ALONE = 80;

struct SourceTexts {
    const char* name;
    const char* success;
    const char* error;
    ViewItemType icon;
};
// Their keys stand below "health.basicSet.connect.".
const std::map<SyncOption, SourceTexts> SOURCES{
    {SyncOption::Phone,
     {"phone", "statusSuccess.androidTips", "statusError.phoneTips",
      ViewItemType::Player_Connect_Phone_Icon}},
    {SyncOption::Fitbit,
     {"fitbit", "statusSuccess.fitbitTips", "statusError.fibitTips",
      ViewItemType::Player_Connect_Fitbit_Icon}},
    {SyncOption::GoogleFit,
     {"googlefit", "statusSuccess.googlefitTips", "statusError.googlefitTips",
      ViewItemType::Player_Connect_GoogleFit_Icon}},
    {SyncOption::AppleWatch,
     {"applewatch", "statusSuccess.appleWatchTips", "statusError.appleWatchTips",
      ViewItemType::Player_Connect_AppleWatch_Icon}},
};
std::string SourceText(const char* key) { return GetText(std::string("health.basicSet.connect.") + key); }

// What the phone can offer, the best one first.
std::vector<SyncOption> GetOfferedSources() {
    if (Util::IsAndroidPlatform()) return {SyncOption::GoogleFit, SyncOption::Phone, SyncOption::Fitbit};
    if (Util::IsIOSPlatform()) return {SyncOption::Phone, SyncOption::AppleWatch, SyncOption::Fitbit};
    return {SyncOption::Phone, SyncOption::Fitbit};
}

// How things stand with one source.
struct SourceState {
    SyncOption option;
    SyncAuthState authState;
    bool isCurrent;
    bool isWaiting;  // chosen, but today is still counted by another one

    explicit SourceState(SyncOption option) : option(option) {
        const StepSources& sources = player<StepSources>();
        const SyncModel* const current = sources.GetCurrentSyncModel();
        authState = sources.GetSyncAuthState(option);
        isCurrent = current && current->source() == option;
        isWaiting = sources.GetSyncOptionWaitState(option);
    }

    std::string GetName() const {
        const std::string name = SourceText(SOURCES.at(option).name);
        if (option == SyncOption::GoogleFit) return name + " " + GetText("recommend");
        return AppDevice::IsIpad() ? GetText("player.tab.connect.device") : name;
    }
    std::string GetTips() const {
        const SourceTexts& texts = SOURCES.at(option);
        const bool isPhone = option == SyncOption::Phone;
        if (isWaiting)
            return StringCustomFormat::CustomFormat(SourceText("statusError.waitingTips"),
                                                    SourceText(texts.name));
        if (authState == SyncAuthState::AuthSuccessed)
            return !isPhone || (isCurrent && Util::IsAndroidPlatform()) ? SourceText(texts.success) : "";
        if (AppDevice::IsIpad()) return "";
        if (authState == SyncAuthState::AuthFailed) return SourceText(texts.error);
        return isPhone ? SourceText("statusSuccess.androidTutorialTips") : "";
    }
    std::pair<std::string, engine::Color> GetStatus() const {
        if (authState == SyncAuthState::AuthFailed)
            return {SourceText("statusError"), ColorUtil::HexColor("#ee6e24")};
        if (isWaiting) return {SourceText("statusWaiting"), ColorUtil::HexColor("#fbcf2f")};
        if (authState == SyncAuthState::AuthSuccessed)
            return {SourceText("statusConnected"), ColorUtil::HexColor("#7bce21")};
        return {};
    }
};

void CloseQuestion() { BaseAlert::CloseAlert(AlertTagIdentifies::MESSAGE_BOX); }

void AskForChange(SyncOption option) {
    MessageBox_TwoButtonModel question;
    question.desc = GetText("health.basicSet.changeDevice.desc");
    question.leftText = GetText("health.basicSet.changeDevice.cancel");
    question.rightText = GetText("health.basicSet.changeDevice.ok");
    question.isHideCloseButton = true;
    question.isFilterTutorial = true;
    question.leftAction = &CloseQuestion;
    question.rightAction = [option] {
        CloseQuestion();
        player<StepSources>().AuthSyncOption(option);
    };
    MessageBox_TwoButton::OpenAlert(GetText("health.basicSet.changeDevice.title"), question);
}

// Another source than the present one needs a second thought, unless today is counted by it anyway.
void ChooseSource(SyncOption option) {
    StepSources& sources = player<StepSources>();
    const SyncModel* const current = sources.GetCurrentSyncModel();
    if (!current || current->source() == option) return sources.AuthSyncOption(option);
    if (player<StepDays>().GetTodayActivity().source() != option) return AskForChange(option);
    sources.OnAuthSyncOptionFinished(sources.GetSyncAuthState(option) == SyncAuthState::AuthSuccessed,
                                     option);
}

}  // namespace

// One source: whether it counts, and what the player may do about it. Tomorrow's source shows how long today
// still lasts.
class HealthBasicConnectCellView : public CollectionViewCell {
  public:
    // Without "choose", a touch makes the source the current one.
    void UpdateContents(SyncOption option, std::function<void()> choose, bool isMarked) {
        m_option = option;
        m_choose = std::move(choose);
        const SourceState state(option);
        SetText("content/title", state.GetName());
        if (auto* icon = GetNode().Find<engine::Image>("content/icon"))
            icon->SetSprite(SpriteCache::GetButtonIconSprite(SOURCES.at(option).icon));
        const auto [status, color] = state.GetStatus();
        SetText("content/status_text", status);
        if (auto* text = GetNode().Find<engine::Text>("content/status_text")) text->SetColor(color);
        const bool isAtWork =
            !state.isWaiting && state.isCurrent && state.authState == SyncAuthState::AuthSuccessed;
        Show("chosen", isAtWork || isMarked);
        Show("content/status_image", isAtWork);
        Show("content/status_text", isAtWork || state.isWaiting);
        Show("content/clock", state.isWaiting);
        if (engine::Node* title = GetNode().Find("content/title"))
            title->SetSize(engine::Axis::Vertical,
                           isAtWork || state.isWaiting ? TITLE_ABOVE_STATUS : TITLE_ALONE);
        const std::string tips = state.GetTips();
        Show("content/tips", !tips.empty());
        SetText("content/tips", tips);
        ShowTimeLeft(0);
    }

    void OnActivate() override {
        CollectionViewCell::OnActivate();
        if (auto* button = GetNode().Get<ButtonCom>())
            button->GetOnClick().Add([this] { m_choose ? m_choose() : ChooseSource(m_option); });
        TimerManager::AddListener(GetTick(), TimerTypes::NONE, SECOND);
    }
    void OnDeactivate() override {
        CollectionViewCell::OnDeactivate();
        if (auto* button = GetNode().Get<ButtonCom>()) button->GetOnClick().RemoveAll();
        TimerManager::RemoveListener(GetTick(), TimerTypes::NONE);
    }

  private:
    TimerManager::OnTimerEventHandler GetTick() {
        return TimerManager::OnTimerEventHandler::To<&HealthBasicConnectCellView::ShowTimeLeft>(this);
    }
    void ShowTimeLeft(int) {
        const DateTime now = DateTime::Now();
        SetText("content/clock/Text",
                Util::ToCountDownFormatString((now.Date().AddDays(1) - now).TotalSeconds()));
    }
    void Show(const char* path, bool isShown) {
        if (engine::Node* part = GetNode().Find(path)) part->SetActive(isShown);
    }
    void SetText(const char* path, const std::string& text) {
        if (auto* label = GetNode().Find<engine::Text>(path)) label->SetText(text);
    }

    SyncOption m_option = SyncOption::None;
    std::function<void()> m_choose;
};

// ------------------------------------------------------------------------------------------------- the list

HealthBasicSetConnectContentView::HealthBasicSetConnectContentView() = default;

HealthBasicSetConnectContentView::Rows::Rows(HealthBasicSetConnectContentView& list)
    : RowList(ROWS, FillWith<HealthBasicConnectCellView>([&list](auto& cell, int row) {
                  const SyncOption option = list.m_sources[size_t(row)];
                  std::function<void()> choose;
                  if (list.m_onChosen) choose = [&list, option] { list.Choose(option); };
                  cell.UpdateContents(option, std::move(choose), option == list.m_selectSyncOption);
              })),
      m_sources(list.m_sources) {}

engine::Vec2 HealthBasicSetConnectContentView::Rows::SizeForItemAtIndexPath(CollectionView& list,
                                                                            CollectionViewLayout& layout,
                                                                            IndexPath path) {
    const engine::Vec2 size = RowList::SizeForItemAtIndexPath(list, layout, path);
    const bool hasTips = !SourceState(m_sources[size_t(path.row)]).GetTips().empty();
    return {size.x, hasTips ? HEIGHT_WITH_TIPS : size.y};
}

void HealthBasicSetConnectContentView::OnActivate() {
    BaseView::OnActivate();
    MessageCenter::AddListener(MessageType::View_SyncOptionAuthFinished,
                               MessageEvent::To<&HealthBasicSetConnectContentView::OnReloadContent>(this));
    Reload();
}

void HealthBasicSetConnectContentView::OnDeactivate() {
    BaseView::OnDeactivate();
    MessageCenter::RemoveListener(this);
}

void HealthBasicSetConnectContentView::LetChoose(std::function<void(SyncOption)> onChosen) {
    m_onChosen = std::move(onChosen);
    m_selectSyncOption = SyncOption::None;
    Reload();
}

void HealthBasicSetConnectContentView::Choose(SyncOption option) {
    m_selectSyncOption = option;
    Reload();
    m_onChosen(option);
}

void HealthBasicSetConnectContentView::OnReloadContent(Message&) { Reload(); }

void HealthBasicSetConnectContentView::Reload() {
    m_sources = GetOfferedSources();
    Run(m_rows.Show(GetNode(), int(m_sources.size())));
}

static const engine::RegisterComponent s_cell =
    engine::ComponentFields<HealthBasicConnectCellView, CollectionReusableView>("HealthBasicConnectCellView");
static const engine::RegisterComponent s_list =
    engine::ComponentFields<HealthBasicSetConnectContentView>("HealthBasicSetConnectContentView");

}  // namespace game
