#include "app/identifies.h"
#include "battle/page_paths.h"
#include "battle/views/pve_battle_character_content_view.h"
#include "battle/views/pve_battle_pet_content_view.h"
#include "engine/scene/component_type.h"
#include "home/door.h"
#include "player/feature_gates.h"
#include "player/stored_feature.h"
#include "player/user_model.h"
#include "ui/alerts/pointer_close_event_com.h"
#include "ui/base_page.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"
#include "ui/tabs/tab_bar.h"

namespace game {

// Where the player puts his heroes and pets in their places, for stages or for the tournament.
class PVEBattleTeamPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVEBattleTeam; }

    // All may be missing: "TeamBattleType", "TeamPower" (the opponent's), "TeamGroupSelect" (0 or 1).
    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        const auto battleType = uiParams.Get<BattleType>(Identifies::TEAM_BATTLE_TYPE);
        if (auto* heroes = FindPart<PVEBattleCharacterContentView>(HEROES))
            heroes->UpdateContent(battleType, uiParams.Get<int32_t>(Identifies::TEAM_GROUP_SELECT),
                                  uiParams.Get<CustomDouble>(Identifies::TEAM_POWER));
        const bool hasPets = player<FeatureGates>().IsFunctionOpen_Pet();
        if (engine::Node* tabs = FindPart(TAB_BAR)) tabs->SetActive(hasPets);
        if (auto* pets = FindPart<PVEBattlePetContentView>(PETS); pets && hasPets)
            pets->UpdateContent(battleType);
    }
    void OnActivate() override {
        BaseClosablePage::OnActivate();
        if (auto* background = FindPart<PointerCloseEventCom>("background"))
            background->closeEvent = [this] { ClosePage(); };
        if (auto* tabs = FindPart<TabBar>(TAB_BAR))
            tabs->onSelect().Add(TabBar::SelectEvent::Listener::To<&PVEBattleTeamPage::OnTabBarSelect>(this));
        FlagModel& flags = AppState::CurrentUserContext()->model().flagModel;
        if (std::exchange(flags.hasEnterTeamPage, true)) return;
        STORED_FLAGS.save(AppState::CurrentUserContext()->model());
    }
    void OnStart() override {
        auto* tabs = FindPart<TabBar>(TAB_BAR);
        if (tabs && !tabs->tabBarItems().empty())
            tabs->tabBarItems()[0]->actionButton()->OnPointerClickWithoutSounds();
    }
    void OnDeactivate() override {
        BaseClosablePage::OnDeactivate();
        if (auto* tabs = root()->Find<TabBar>(TAB_BAR)) tabs->onSelect().RemoveObject(this);
    }

    ButtonCom* closeButton() override { return FindPart<ButtonCom>("content/close"); }
    void ClosePage() override {
        CloseSelectPage();
        PageManager::ClosePage(PagePaths::PVEBattleTeam);
    }

  private:
    static constexpr const char* TAB_BAR = "content/TabBarViewController/TabBar";
    static constexpr const char* HEROES = "content/TabBarViewController/Contents/content_1";
    static constexpr const char* PETS = "content/TabBarViewController/Contents/content_2";

    void OnTabBarSelect(TabBar&, TabBarItem&) { CloseSelectPage(); }
    void CloseSelectPage() {
        if (auto* heroes = FindPart<PVEBattleCharacterContentView>(HEROES)) heroes->CloseSelectPage();
    }
};

static const engine::RegisterComponent s_page =
    engine::ComponentFields<PVEBattleTeamPage>("PVEBattleTeamPage");
static const Door s_team(Place::Team, [](const ItemMap& params) {
    PageManager::OpenPage(PagePaths::PVEBattleTeam, params);
});

}  // namespace game
