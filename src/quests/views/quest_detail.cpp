#include "app/message_center.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "home/page_paths.h"
#include "player/feature_gates.h"
#include "quests/page_paths.h"
#include "quests/quest_controller.h"
#include "ui/alerts/alert_opener.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/button_com.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

constexpr const char* DETAIL_TABS = "tabview/TabBarViewController";

// The map below hears that it is seen again.
void CloseDetail() {
    BaseAlert::CloseAlert(AlertTagIdentifies::QUEST_DETAIL);
    if (PageManager::IsPageTopest(PagePaths::HomeUI))
        MessageCenter::SendMessage(TypableMessage(MessageType::View_HomeMap_Clicked));
}

}  // namespace

// The player's quests in a pop-up, for screens that he isn't to leave.
class QuestDetail : public BaseAlertComponent {
  public:
    void OnActivate() override {
        BaseAlertComponent::OnActivate();
        Listen<&QuestDetail::OnReloadView>(MessageType::Model_User_LevelUp);
    }
    void OnStart() override {
        if (auto* tabs = FindPart<TabBarViewController>(DETAIL_TABS); tabs && tabs->tabBar())
            tabs->tabBar()->Choose(0);
    }
    void OnDeactivate() override {
        BaseAlertComponent::OnDeactivate();
        if (AppState::CurrentUserContext()) player<QuestController>().ForgetNewBadge();
    }

    // The main quests, which are first, are always open.
    void UpdateContents() override {
        const FeatureGates& gates = player<FeatureGates>();
        ShowTab(2, gates.IsFunctionOpen_DailyTask());
        ShowTab(3, gates.IsFunctionOpen_WeekTask());
    }

  private:
    void OnReloadView(Message&) { UpdateContents(); }
    void ShowTab(int number, bool isOpen) {
        ShowPart(fmt::format("{}/TabBar/item_{}", DETAIL_TABS, number), isOpen);
    }
};

static const engine::RegisterComponent s_questDetail = engine::ComponentFields<QuestDetail>("QuestDetail");

static const AlertOpener s_opener(PagePaths::QuestDetailAlert, [](const ItemMap&) {
    AlertPageModel alert{.title = GetText("quest.title"), .range = {0, 40, 690, 1100}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "QuestDetail";
    alert.model = std::make_shared<BaseAlertComModel>();
    alert.closeEvent = &CloseDetail;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::QUEST_DETAIL);
});

}  // namespace game
