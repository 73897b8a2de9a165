#include "book/views/hero_book_detail_content_view.h"

#include <algorithm>

#include "assets/icon_lookups.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/hero_texts.h"
#include "heroes/views/hero_detail_skill_cell_view.h"
#include "heroes/views/hero_on_stage.h"
#include "heroes/views/skill_select_alert.h"
#include "heroes/views/skill_update_alert.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/battle_config.pb.h"
#include "proto/book_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/stage/figure_stage.h"
#include "ui/widgets/cell_row.h"

namespace game {
namespace {

using Torvane::Game::PBActiveSkillConfig;
using Torvane::Game::PBClassConfig;
using Torvane::Game::PBClassTypeConfig;
using Torvane::Game::PBHeroBookConfig;
using Torvane::Game::PBHeroConfig;

constexpr float HERO_SIZE = 120;

std::shared_ptr<HeroModel> FindOrMakeHero(int32_t heroId) {
    const auto& owned = AppState::CurrentUserContext()->model().OwnedHeros;
    const auto found = std::ranges::find(owned, heroId, [](const auto& hero) { return hero->configId; });
    if (found != owned.end()) return *found;
    const auto* config = GetConfig<PBHeroConfig>(heroId);
    return config ? std::make_shared<HeroModel>(*config) : nullptr;
}

// The skill on the level on which a hero of the class learns it; 0 for none. A second skill comes with its
// last.
int32_t FindLearntLevel(int32_t skillBaseId, int32_t classId) {
    if (const auto* heroClass = GetConfig<PBClassConfig>(classId))
        for (const auto& second : Column(heroClass->secondactiveskillid()))
            if (const auto* skill = GetConfig<PBActiveSkillConfig>(second.value());
                skill && skill->skillbaseid() == skillBaseId)
                return skill->activeskillid();
    for (const PBActiveSkillConfig& skill : GetAllConfigs<PBActiveSkillConfig>())
        if (skill.skillbaseid() == skillBaseId) return skill.activeskillid();
    return 0;
}

}  // namespace

struct HeroBookSkillCellViewModel {
    int32_t classId = 0;
    std::string classTypeIconID, classIconBackground;
    std::vector<int32_t> skillIdList;
};

// A class, and the skills that it teaches.
class HeroBookSkillCellView : public BaseView {
  public:
    void UpdateContent(const HeroBookSkillCellViewModel& model, const std::shared_ptr<HeroModel>& hero) {
        SetText("class/feild/Text", HeroTexts::GetHeroClassName(model.classId));
        if (auto* ground = GetNode().Find<engine::Image>("class/bg"))
            ground->SetSprite(IconLookups::GetClassIconButtonBackSprite(model.classIconBackground));
        if (auto* icon = GetNode().Find<engine::Image>("class/bg/icon"))
            icon->SetSprite(IconLookups::GetClassIconSprite(model.classTypeIconID));

        std::vector<HeroDetailSkillCellViewModel> cells;
        for (const int32_t id : model.skillIdList)
            if (const auto* skill = GetConfig<PBActiveSkillConfig>(id)) {
                HeroDetailSkillCellViewModel& cell = cells.emplace_back();
                cell.level = skill->skilllevel();
                cell.showMaxLevel = HeroSkills::ReachMaxInitialSkillLevel(*skill);
                cell.iconName = skill->activeskilliconname();
                cell.skillName = HeroTexts::GetActiveSkillName(skill->skillbaseid());
                cell.clickedEvent = [=, all = model.skillIdList, icon = cell.iconName] {
                    if (all.size() == 1)
                        SkillUpdateAlert::OpenAlert(hero, id, 0, icon);
                    else
                        SkillSelectAlert::OpenAlert(all[0], all[1], id, hero);
                };
            }
        if (engine::Node* row = GetNode().Find("skill"))
            ShowCells<HeroDetailSkillCellView>(
                *row, "HeroDetailSkillCellView", cells,
                [](auto& cell, const auto& skill) { cell.UpdateContent(skill, HERO_SIZE, HERO_SIZE); });
    }
};

void HeroBookDetailContentView::UpdateContent(int32_t heroId) {
    m_heroModel = FindOrMakeHero(heroId);
    if (!m_heroModel) return;
    UpdateHeroFigure();
    UpdateHeroSkill(heroId);
}

// In the first clothes of the class in which he begins, whatever the player's own wears.
void HeroBookDetailContentView::UpdateHeroFigure() {
    auto* stage = GetNode().Find<FigureStage>("heroFigure/stage");
    if (!stage) return;
    ShowNewHeroOnStage(stage, m_heroModel->configId);
    stage->ShowStars(m_heroModel->stars());
}

void HeroBookDetailContentView::UpdateHeroSkill(int32_t heroId) {
    const auto* page = GetConfig<PBHeroBookConfig>(heroId);
    const auto* heroClass = page ? GetConfig<PBClassConfig>(page->classid()) : nullptr;
    const auto* type = heroClass ? GetConfig<PBClassTypeConfig>(heroClass->classtypeid()) : nullptr;
    if (!type) return;
    const Column later(heroClass->changeclassid());
    const auto show = [&](const char* row, int32_t classId, const std::vector<int32_t>& skills,
                          int32_t location) {
        if (auto* view = GetNode().Find<HeroBookSkillCellView>(row))
            view->UpdateContent({.classId = classId,
                                 .classTypeIconID = type->classtypeiconid(),
                                 .classIconBackground = type->classiconbackground(),
                                 .skillIdList = GetSkillIdList(skills, classId, location)},
                                m_heroModel);
    };
    show("classInfo0", heroClass->classid(), {page->skillbaseid1()}, 0);
    show("classInfo1", later.Get(0), {page->skillbaseid2(), page->skillbaseid3()}, 1);
    show("classInfo2", later.Get(1), {page->skillbaseid4(), page->skillbaseid5()}, 1);
}

// A skill that he already has in this place stands there as he has it.
std::vector<int32_t> HeroBookDetailContentView::GetSkillIdList(const std::vector<int32_t>& baseIdList,
                                                               int32_t classId, int32_t location) const {
    const int32_t known = m_heroModel->GetInitialSkill(location);
    const auto* knownSkill = GetConfig<PBActiveSkillConfig>(known);
    std::vector<int32_t> ids;
    for (const int32_t baseId : baseIdList) {
        const bool isKnown = knownSkill && knownSkill->skillbaseid() == baseId;
        if (const int32_t id = isKnown ? known : FindLearntLevel(baseId, classId)) ids.push_back(id);
    }
    return ids;
}

static const engine::RegisterComponent s_heroBookSkillCellView =
    engine::ComponentFields<HeroBookSkillCellView>("HeroBookSkillCellView");
static const engine::RegisterComponent s_heroBookDetailContentView =
    engine::ComponentFields<HeroBookDetailContentView>("HeroBookDetailContentView");

}  // namespace game
