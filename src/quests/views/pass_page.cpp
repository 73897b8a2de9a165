/*
 * Frames the season pass: the tabs, the time left, and a top part that shows either a description
 * or the level with its points. Choosing a tab decides which of the two is seen, and messages
 * about points or a reset refresh the level. A repeated timer redraws the countdown and also
 * notices when the season starts or ends, which changes the tabs on offer. The door at the end
 * decides who gets in.
 */
#include "app/app_clock.h"
#include "app/count_down.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "home/door.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "quests/page_paths.h"
#include "quests/pass_controller.h"
#include "quests/pass_model.h"
#include "quests/views/pass_buy_level_page.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/base_page.h"
#include "ui/currencies/currency_bar.h"
#include "ui/page_manager.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

constexpr const char *TABS = "content/tabview/TabBarViewController", *LEVEL = "content/topView/levelView";
// Also the longest that the tabs lag behind the start or end of a season, give or take a frame.
constexpr double TICK = 500;  // milliseconds

}  // namespace

// The season: its ladder of rewards, and the quests that lead up there, each day and each week.
class PassPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::Pass; }
    void ClosePage() override { PageManager::ClosePage(PagePaths::Pass); }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        if (auto* background = FindPart<PointerCloseEventCom>("background"))
            background->closeEvent = [this] { ClosePage(); };
        // Attached before the default tab is chosen, so that this choice can reach OnTabBarSelect
        // too.
        if (TabBar* bar = GetTabBar()) Listen<&PassPage::OnTabBarSelect>(bar->onSelect());
        BindClick(std::string(LEVEL) + "/addBtn", &OpenPassBuyLevelPage);
        Listen<&PassPage::UpdateLevelView>(MessageType::Pass_Point_Update, MessageType::Pass_Reset);
        Repeat<&PassPage::TimerText>(TICK);
        // Taken before the first TimerText, which compares with it. Otherwise opening the page in
        // a running season would look like a season that has just begun.
        m_isRunning = player<PassController>().IsValid();
        UpdateTabContents();
        TimerText();
    }
    void OnStart() override {
        if (auto* bar = FindPart<CurrencyBar>("CurrencyBar")) bar->Show({CurrencyType::GEM});
        SetupDefaultOpenTab();
    }

  private:
    TabBar* GetTabBar() {
        auto* tabs = FindPart<TabBarViewController>(TABS);
        return tabs ? tabs->tabBar() : nullptr;
    }

    // Without a season there is nothing to do, but perhaps something to claim.
    void UpdateTabContents() {
        // Hidden as soon as the season is over, which leaves the rewards within reach.
        for (const int number : {2, 3}) ShowPart(fmt::format("{}/TabBar/item_{}", TABS, number), m_isRunning);
    }
    void SetupDefaultOpenTab() {
        if (TabBar* bar = GetTabBar()) bar->Choose(0);
    }

    void OnTabBarSelect(TabBar& bar, TabBarItem& item) {
        // Index 0 is the rewards tab. It shows the description and hides the level; on the other
        // tabs it is the other way round.
        m_isOnRewards = bar.IndexOf(item) == 0;
        SetText("content/topView/desc", m_isOnRewards ? DescribeSeason() : "");
        ShowPart(LEVEL, !m_isOnRewards);
        UpdateLevelView();
    }

    std::string DescribeSeason() const {
        // Comes first, as an ended season is announced in the same words whether or not he owns
        // the full pass.
        if (!m_isRunning) return GetText("pass.label.expired");
        return GetText(player<PassController>().GetPass().IsVip ? "pass.rewards.desc.owned"
                                                                : "pass.rewards.desc.vip");
    }

    // At the last level there is no next one: the last level is shown on both sides, and the bar
    // is full whatever the points are. Below it, the bar shows the points as a share of what one
    // level takes, so half the points fill half of it.
    void UpdateLevelView() {
        const PassModel& pass = player<PassController>().GetPass();
        const auto set = [this](const char* path, const std::string& text) {
            SetText(std::string(LEVEL) + path, text);
        };
        set("/curLevel/value", std::to_string(pass.Level()));
        set("/nextLevel/value", std::to_string(std::min(pass.Level() + 1, PassDefines::MAX_LEVEL)));
        set("/value", fmt::format("{}/{}", pass.Exp(), PassDefines::PER_LEVEL_POINT));
        if (auto* bar = FindPart<engine::Slider>(std::string(LEVEL) + "/progress"))
            bar->SetValue(pass.Level() >= PassDefines::MAX_LEVEL
                              ? 1
                              : float(pass.Exp()) / PassDefines::PER_LEVEL_POINT);
    }

    void TimerText() {
        const PassModel& pass = player<PassController>().GetPass();
        const bool isRunning = pass.IsValid();
        // Of use just while the season runs; otherwise the text is emptied.
        const double left = (pass.EndTime - AppClock::UtcNow()).TotalSeconds();
        SetText("content/topView/time",
                isRunning ? GetText("pass.label.time", Util::ToCountDownFormatStringWithDays(left)) : "");
        // What follows is for the moment of change. Without this return, each tick would throw the
        // player back to the first tab.
        if (isRunning == m_isRunning) return;
        m_isRunning = isRunning;
        UpdateTabContents();
        // The tab that he was on may have just been hidden.
        SetupDefaultOpenTab();
    }

    // As the tabs were last drawn for it, which may be up to one tick old.
    bool m_isRunning = false;  // the season
    bool m_isOnRewards = true;
};

static const engine::RegisterComponent s_passPage = engine::ComponentFields<PassPage>("PassPage");

// Whoever was there in an earlier season may still come in, to claim what he has reached.
static const Door s_pass(Place::Pass, [] {
    PassController& controller = player<PassController>();
    // Whoever is turned away gets a tip, and his visit isn't logged.
    if (!controller.GetPass().AllowEnter()) return ShowTips("pass.tip.notValid");
    PageManager::OpenPage(PagePaths::Pass);
    controller.LogEnterEvent();
});

}  // namespace game
