#include "app/message_center.h"
#include "engine/scene/component_type.h"
#include "home/door.h"
#include "player/currency_type.h"
#include "player/feature_gates.h"
#include "quests/page_paths.h"
#include "quests/quest_controller.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/currencies/currency_bar.h"
#include "ui/page_manager.h"
#include "ui/tabs/tab_bar.h"

namespace game {
namespace {

constexpr const char* QUEST_TABS = "content/tabview/TabBarViewController";

}  // namespace

// The player's daily, weekly and main quests, and his healthy habits: a tab for each kind that is open to
// him.
class QuestDetailPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::QuestDetail; }

    void OnActivate() override {
        BaseClosablePage::OnActivate();
        Listen<&QuestDetailPage::OnReloadView>(MessageType::Model_User_LevelUp);
        if (auto* background = FindPart<PointerCloseEventCom>("background"))
            background->closeEvent = [this] { ClosePage(); };
        UpdateContents();
    }
    void OnStart() override {
        if (auto* bar = FindPart<CurrencyBar>("CurrencyBar")) bar->Show({CurrencyType::GEM});
        SetupDefaultOpenTab();
    }
    void OnDeactivate() override {
        BaseClosablePage::OnDeactivate();
        if (AppState::CurrentUserContext()) player<QuestController>().ForgetNewBadge();
    }

    void ClosePage() override {
        PageManager::ClosePage(PagePaths::QuestDetail);
        MessageCenter::SendMessage(TypableMessage(MessageType::View_Back_To_Map, this));
    }

  private:
    void OnReloadView(Message&) { UpdateContents(); }

    // Tabs stand in the order of their panels; the main quests, which are last, are always open.
    void UpdateContents() {
        const FeatureGates& gates = player<FeatureGates>();
        ShowTab(1, gates.IsFunctionOpen_DailyTask());
        ShowTab(2, gates.IsFunctionOpen_HealthQuest());
        ShowTab(3, gates.IsFunctionOpen_WeekTask());
    }
    void ShowTab(int number, bool isOpen) {
        ShowPart(fmt::format("{}/TabBar/item_{}", QUEST_TABS, number), isOpen);
    }

    void SetupDefaultOpenTab() {
        auto* tabs = FindPart<TabBarViewController>(QUEST_TABS);
        if (!tabs || !tabs->tabBar()) return;
        for (const auto& tab : tabs->tabBar()->tabBarItems())
            if (tab && tab->GetNode().IsActive()) return tab->actionButton()->OnPointerClickWithoutSounds();
    }
};

static const engine::RegisterComponent s_questDetailPage =
    engine::ComponentFields<QuestDetailPage>("QuestDetailPage");
static const Door s_quests(Place::Quests, [] { PageManager::OpenPage(PagePaths::QuestDetail); });

}  // namespace game
