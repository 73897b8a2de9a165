#include "battle/views/pve_battle_character_content_view.h"

#include "app/localization_service.h"
#include "app/string_custom_format.h"
#include "assets/skeleton_animation_manager.h"
#include "battle/page_paths.h"
#include "battle/team/hero_team_edit.h"
#include "battle/team/team_editors.h"
#include "battle/team/teams.h"
#include "battle/views/formation_edit_view.h"
#include "battle/views/pve_hero_select_page.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "player/user_model.h"
#include "proto/heroes_config.pb.h"
#include "ui/buttons/button_com.h"
#include "ui/page_manager.h"
#include "ui/stage/figure_stage.h"
#include "ui/tips/tiny_tips_page.h"

namespace game {
namespace {

constexpr int GROUPS = 2;
constexpr int SECOND_TEAM_DIFFICULTY = 4;  // earlier nobody needs one, and it isn't kept

std::string InPanel(const std::string& path) { return "top_panel/shadow/" + path; }
std::string GroupButton(int group) { return InPanel(fmt::format("group_btn/button{}", group)); }
std::string Read(const char* key) { return LocalizationService::Instance().Get(key); }

}  // namespace

void PVEBattleCharacterContentView::OnActivate() {
    BaseView::OnActivate();
    for (int group = 0; group < GROUPS; ++group)
        if (auto* button = GetNode().Find<ButtonCom>(GroupButton(group)))
            button->GetOnClick().Add([this, group] { ChooseGroup(group); });
    if (auto* save = GetNode().Find<ButtonCom>(InPanel("save_btn")))
        save->GetOnClick().Add(
            engine::Delegate<void()>::To<&PVEBattleCharacterContentView::OnClickButtonSaved>(this));
}

void PVEBattleCharacterContentView::OnDeactivate() {
    BaseView::OnDeactivate();
    for (const std::string& path : {GroupButton(0), GroupButton(1), InPanel("save_btn")})
        if (auto* button = GetNode().Find<ButtonCom>(path)) button->GetOnClick().RemoveAll();
}

// ------------------------------------------------------------------------------------------------- contents

void PVEBattleCharacterContentView::UpdateContent(BattleType battleType, int group,
                                                  CustomDouble opponentPower) {
    m_battleType = battleType;
    if (engine::Node* opponent = GetNode().Find(InPanel("opponent"))) {
        opponent->SetActive(opponentPower > 0);
        if (auto* power = opponent->Find<engine::Text>("power")) power->SetText(opponentPower.ToString());
    }
    ChooseGroup(group);
}

void PVEBattleCharacterContentView::ChooseGroup(int group) {
    CloseSelectPage();
    m_group = group;
    const TeamEditors& editors = player<TeamEditors>();
    m_team = std::make_shared<HeroTeamEdit>(m_battleType == BattleType::PVP
                                                ? editors.GetTournamentFormationEditViewModel()
                                                : editors.GetPVEHeroFormationEditViewModel(group));
    ShowGroups();
    ShowTeam();
}

void PVEBattleCharacterContentView::ShowGroups() {
    const UserModel& user = AppState::CurrentUserContext()->model();
    const bool hasTwo =
        m_battleType == BattleType::PVE && user.unlockedMaxDifficulty >= SECOND_TEAM_DIFFICULTY;
    if (engine::Node* buttons = GetNode().Find(InPanel("group_btn"))) buttons->SetActive(hasTwo);
    for (int group = 0; group < GROUPS; ++group) {
        engine::Node* button = GetNode().Find(GroupButton(group));
        if (!button) continue;
        if (auto* text = button->Find<engine::Text>("openText"))
            text->SetText(StringCustomFormat::CustomFormat(Read("battle.team.group"), group + 1));
        if (engine::Node* selected = button->Find("selected")) selected->SetActive(group == m_group);
    }
}

void PVEBattleCharacterContentView::ShowTeam() {
    const FormationEditViewModel& team = m_team->Team();
    if (auto* places = GetNode().Find<PVEHeroFormationEditView>(InPanel("hero_formation_edit_view"))) {
        if (!places->IsInited()) places->Init(312, 414, team);
        places->onActionButtonClick =
            places->onRemoveButtonClick = [this](int slot) { OnPlaceClicked(slot); };
        places->UpdateContents(team);
    }
    if (auto* power = GetNode().Find<engine::Text>(InPanel("team_power/power_text/power")))
        power->SetText(player<Teams>().GetTeamPower(team.GetFormation()).ToString());
    if (auto* count = GetNode().Find<engine::Text>(InPanel("teamCount")))
        count->SetText(fmt::format("{}/{}", team.GetAllCount(), HeroTeamEdit::LARGEST_TEAM));
    ShowFigures();
}

// The team as it will stand on the field.
void PVEBattleCharacterContentView::ShowFigures() {
    const auto& formation = m_team->Team().GetFormation();
    for (int slot = 0; slot < formation.Capacity(); ++slot) {
        auto* place = GetNode().Find<FigureStage>(fmt::format("rest/field/place_{}", slot));
        if (!place) continue;
        const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(formation[slot]);
        const auto* heroClass = hero ? hero->classConfig() : nullptr;
        place->GetNode().SetActive(heroClass);
        if (heroClass)
            place->ShowHero(heroClass->skeletonname(),
                            SkeletonAnimationManager::GetSkinIdsOfHero(hero->configId, hero->ClothesMap));
    }
}

// ----------------------------------------------------------------------------------------------------- taps

void PVEBattleCharacterContentView::OnPlaceClicked(int slot) {
    switch (m_team->Touch(slot)) {
        case HeroTeamEdit::Answer::Locked:
            return TinyTipsPage::ShowTips(Read("pve.select.hero.slot.locked"));
        case HeroTeamEdit::Answer::Full:
            return TinyTipsPage::ShowTips(StringCustomFormat::CustomFormat(Read("pve.select.hero.max.heros"),
                                                                           HeroTeamEdit::LARGEST_TEAM));
        case HeroTeamEdit::Answer::Done:
            ShowTeam();
            ShowHerosPannel();
    }
}

void PVEBattleCharacterContentView::OnSelectPageHeroSelected(const std::string& heroId, bool isUsed) {
    if (m_team->Contains(heroId)) return;
    if (isUsed) return TinyTipsPage::ShowTips(Read("darkRush.formation.tips.heroUsed"));
    if (m_team->Place(heroId)) ShowTeam();
}

void PVEBattleCharacterContentView::OnClickButtonSaved() {
    if (m_team->Team().GetAllCount() == 0)
        return TinyTipsPage::ShowTips(Read("pve.select.hero.at.least.one"));
    player<TeamEditors>().SaveHeroTeam(m_team->Team(), m_group);
    TinyTipsPage::ShowTips(Read("battle.team.saveCharacterSuccess"));
}

// ---------------------------------------------------------------------------------- the page with all heroes

PVEHeroSelectPage* PVEBattleCharacterContentView::GetSelectPage() const {
    return dynamic_cast<PVEHeroSelectPage*>(PageManager::GetPage(PagePaths::PVEHeroSelect));
}

void PVEBattleCharacterContentView::CloseSelectPage() {
    if (GetSelectPage()) PageManager::ClosePage(PagePaths::PVEHeroSelect);
}

void PVEBattleCharacterContentView::ShowHerosPannel() {
    if (PVEHeroSelectPage* page = GetSelectPage()) return page->UpdateHeroes();
    UiParams parameters;
    parameters.Set("Formation", PVEHeroSelectPage::Team(m_team));
    parameters.Set("SelectGroup", m_group);
    parameters.Set("BattleType", m_battleType);
    PageManager::OpenPage(PagePaths::PVEHeroSelect, parameters);
    if (PVEHeroSelectPage* page = GetSelectPage())
        page->onSelected = [self = engine::Ref(this)](const std::string& heroId, bool isUsed) {
            if (self) self->OnSelectPageHeroSelected(heroId, isUsed);
        };
}

static const engine::RegisterComponent s_view =
    engine::ComponentFields<PVEBattleCharacterContentView>("PVEBattleCharacterContentView");

}  // namespace game
