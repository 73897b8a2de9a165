#include "app/fixed_rules.h"
#include "app/identifies.h"
#include "app/texts.h"
#include "battle/views/hero_select_page.h"
#include "battle/views/hero_team_panel.h"
#include "battle/views/team_page.h"
#include "darkrush/dark_rush_controller.h"
#include "darkrush/dark_rush_model.h"
#include "darkrush/page_paths.h"
#include "engine/scene/component_type.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/dialogs.h"

namespace game {
namespace {

using Status = FormationEditViewModel::SlotStatus;

constexpr int GROUPS = int(FixedRules::DARK_RUSH_OPEN_GROUP.size()) + 1;

}  // namespace

// The teams that fight a stage of the dark rush one after the other. Further ones open with the player's
// record there.
class DarkRushCharacterContentView : public HeroTeamPanel {
  public:
    void UpdateContent(int32_t stageID) {
        m_stageID = stageID;
        ChooseGroup(0);
    }

  private:
    const char* GetCountLabel() const override { return "darkRush.button.team"; }
    std::string GetCount() const override {
        const auto stage = player<DarkRushController>().FindStage(m_stageID);
        return fmt::format("{}/{}", stage ? stage->groupList.size() : 1, GROUPS);
    }
    // Heroes who have gone leave their places free.
    FormationEditViewModel ReadTeam(int group) const override {
        const auto stage = player<DarkRushController>().FindStage(m_stageID);
        const auto* stored = stage ? stage->GetDarkRushGroupByGroupOrder(group) : nullptr;
        Formation<std::string> team = (stored ? *stored : DarkRushGroupFormationModel()).GetHeroFormation();
        Formation<Status> status(team.Capacity());
        for (int slot = 0; slot < team.Capacity(); ++slot) {
            if (!player<HeroController>().GetHeroModelByUUID(team[slot])) team.Clear(slot);
            status[slot] = team[slot].empty() ? Status::Addable : Status::Removable;
        }
        return {std::move(team), std::move(status), BattleType::DarkRush};
    }
    // Only the first one must have somebody.
    void SaveTeam() override {
        player<DarkRushController>().SaveTeam(m_stageID, Group(), Team().GetFormation());
        ShowTips("darkRush.formation.saveSuccess");
    }
    bool MayBeEmpty() const override { return Group() > 0; }
    int CountGroups() const override { return GROUPS; }
    std::string GetObstacle(int group) const override {
        const auto stage = player<DarkRushController>().FindStage(m_stageID);
        if (group == 0 || (stage && stage->GetDarkRushGroupByGroupOrder(group))) return "";
        return GetText("darkRush.formation.lockDesc", FixedRules::DARK_RUSH_OPEN_GROUP[size_t(group - 1)]);
    }
    const char* GetSelectPage() const override { return PagePaths::DarkRushHeroSelect; }
    UiParams GetSelectParameters() const override {
        UiParams parameters;
        parameters.Set(Identifies::DARK_RUSH_STAGE_ID, m_stageID);
        parameters.Set(Identifies::DARK_RUSH_OPEN_GROUP_INDEX, Group());
        return parameters;
    }

    int32_t m_stageID = 0;
};

// Teams and pets for one stage of the dark rush.
class DarkRushTeamPage : public TeamPage {
  public:
    std::string GetPagePath() const override { return PagePaths::DarkRushTeam; }

    void SetParams(const UiParams& uiParams) override {
        TeamPage::SetParams(uiParams);
        if (auto* heroes = FindPart<DarkRushCharacterContentView>(HEROES))
            heroes->UpdateContent(uiParams.Get<int32_t>(Identifies::DARK_RUSH_STAGE_ID));
        ShowPets(BattleType::DarkRush);
    }
};

// Those for one of the teams. Who is in another one of the same stage can't come.
class DarkRushHeroSelectPage : public HeroSelectPage {
  public:
    std::string GetPagePath() const override { return PagePaths::DarkRushHeroSelect; }

    void SetParams(const UiParams& uiParams) override {
        m_stageID = uiParams.Get<int32_t>(Identifies::DARK_RUSH_STAGE_ID);
        m_groupOrder = uiParams.Get<int32_t>(Identifies::DARK_RUSH_OPEN_GROUP_INDEX);
        HeroSelectPage::SetParams(uiParams);
    }

  private:
    bool IsUsed(const HeroModel& hero) const override {
        const auto stage = player<DarkRushController>().FindStage(m_stageID);
        const auto* own = stage ? stage->GetDarkRushGroupByGroupOrder(m_groupOrder) : nullptr;
        return own && !own->GetHeroFormation().Contains(hero.id) && stage->IsUsedInFormation(hero.id);
    }

    int32_t m_stageID = 0;
    int32_t m_groupOrder = 0;
};

static const engine::RegisterComponent s_darkRushCharacterContentView =
    engine::ComponentFields<DarkRushCharacterContentView>("DarkRushCharacterContentView");
static const engine::RegisterComponent s_darkRushTeamPage =
    engine::ComponentFields<DarkRushTeamPage>("DarkRushTeamPage");
static const engine::RegisterComponent s_darkRushHeroSelectPage =
    engine::ComponentFields<DarkRushHeroSelectPage>("DarkRushHeroSelectPage");

}  // namespace game
