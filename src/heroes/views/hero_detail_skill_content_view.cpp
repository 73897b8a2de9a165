#include "heroes/views/hero_detail_skill_content_view.h"

#include "app/texts.h"
#include "assets/packed_assets.h"
#include "engine/scene/component_type.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/hero_texts.h"
#include "heroes/passive_skills.h"
#include "heroes/views/hero_on_stage.h"
#include "heroes/views/hero_tab_view.h"
#include "heroes/views/skill_select_alert.h"
#include "heroes/views/skill_update_alert.h"
#include "player/wallet.h"
#include "proto/battle_config.pb.h"
#include "storage/config_access.h"
#include "ui/collection/collection_view_flow_layout.h"
#include "ui/stage/figure_stage.h"

namespace game {
namespace {

using Torvane::Game::PBActiveSkillConfig;
using Torvane::Game::PBPassiveSkillConfig;

constexpr const char* HERO_SKILL_CELL_ITEM_IDENTITIER = "HERO_SKILL_CELL_ITEM_IDENTITIER";
constexpr float SKILL_SIZE = 120;
constexpr int32_t SECOND_PLACE = 1;  // for an active skill that the player chooses

HeroDetailSkillCellViewModel MakeLockedCell(int32_t place, bool isPassive) {
    HeroDetailSkillCellViewModel cell;
    cell.showLock = true;
    cell.lockedTip = GetText("hero.detail.skill.needStarDesc",
                             PassiveSkillRules::GetHeroSkillUnlockNeedStarLevel(place, isPassive));
    return cell;
}

// What active and passive skills have in common; the row is already what the hero makes of it.
template <class Skill>
HeroDetailSkillCellViewModel MakeSkillCell(const Skill& skill, bool isAtTheTop) {
    HeroDetailSkillCellViewModel cell;
    cell.level = skill.skilllevel();
    cell.showUpgrade = !isAtTheTop && player<Wallet>().AffordSpendCurrency(skill.upgradeskillcurrencyid(),
                                                                           skill.upgradeskillcurrencynum());
    return cell;
}

}  // namespace

HeroSkillCells SetupInitializeViewModels(const HeroModel& hero) {
    HeroSkillCells cells;
    for (int32_t place = 0; place < hero.InitialSkillSlotCount(); ++place) {
        if (!hero.IsInitialSkillSlotUnlock(place)) {
            cells.push_back(MakeLockedCell(place, false));
            continue;
        }
        const int32_t id = hero.GetInitialSkill(place);
        HeroDetailSkillCellViewModel cell;
        cell.showEmpty = true;
        if (HeroSkills::HeroSkillValid(id)) {
            const auto* row = GetConfig<PBActiveSkillConfig>(id);
            if (!row) continue;
            const PBActiveSkillConfig skill = hero.VariationInitialSkill(*row);
            cell = MakeSkillCell(skill, HeroSkills::ReachMaxInitialSkillLevel(skill));
            cell.skillName = HeroTexts::GetActiveSkillName(skill.skillbaseid());
            cell.iconName = skill.activeskilliconname();
            cell.variated = hero.IsInitialSkillCanbeImproved(place);
            cell.clickedEvent = [heroId = hero.id, id, place, icon = cell.iconName] {
                SkillUpdateAlert::OpenAlert(heroId, id, place, icon, false);
            };
        }
        if (place == SECOND_PLACE) {
            cell.showMaxLevel = !cell.showEmpty;
            cell.clickedEvent = [heroId = hero.id] { SkillSelectAlert::OpenForSecondPlace(heroId); };
        }
        cells.push_back(std::move(cell));
    }
    return cells;
}

HeroSkillCells SetupPassiveViewModels(const HeroModel& hero) {
    HeroSkillCells cells;
    for (int32_t place = 0; place < hero.PassiveSkillsCount(); ++place) {
        const int32_t id = hero.GetPassiveSkill(place);
        if (!HeroSkills::HeroSkillValid(id)) {
            cells.push_back(MakeLockedCell(place, true));
            continue;
        }
        const auto* row = GetConfig<PBPassiveSkillConfig>(id);
        if (!row) continue;
        const PBPassiveSkillConfig skill = hero.VariationPassiveSkill(*row);
        HeroDetailSkillCellViewModel cell =
            MakeSkillCell(skill, HeroSkills::ReachMaxPassiveSkillLevel(skill));
        cell.skillName = HeroTexts::GetPassiveSkillName(skill.skillbaseid());
        cell.iconName = skill.passiveskilliconname();
        cell.variated = hero.IsPassiveSkillBeImproved(place);
        cell.clickedEvent = [heroId = hero.id, id, place, icon = cell.iconName] {
            SkillUpdateAlert::OpenAlert(heroId, id, place, icon, true);
        };
        cells.push_back(std::move(cell));
    }
    return cells;
}

// What a hero can do in battle: above, the skills that he casts; below, those that always help him.
class HeroDetailSkillContentView : public HeroTabView,
                                   public ICollectionViewDataSource,
                                   public ICollectionViewDelegateFlowLayout {
  public:
    int NumberOfSections(CollectionView&) override { return 1; }
    int NumberOfItemsInSection(int, CollectionView& list) override { return int(GetCells(list).size()); }
    CollectionViewCell* CellForItemAtIndexPath(IndexPath path, CollectionView& list) override {
        auto* cell = dynamic_cast<HeroDetailSkillCellView*>(
            list.DequeueReusableCellWithReuseIdentifier(HERO_SKILL_CELL_ITEM_IDENTITIER, path));
        if (cell) cell->UpdateContent(GetCells(list)[size_t(path.row)], SKILL_SIZE, SKILL_SIZE);
        return cell;
    }
    engine::Vec2 SizeForItemAtIndexPath(CollectionView&, CollectionViewLayout&, IndexPath) override {
        return {128, 164};
    }
    float MinimumLineSpacingForSectionAtIndex(CollectionView& list, CollectionViewLayout&, int) override {
        return &list == m_initialCollectionView.Get() ? 24 : 0;
    }
    float MinimumInteritemSpacingForSectionAtIndex(CollectionView& list, CollectionViewLayout&,
                                                   int) override {
        return &list == m_initialCollectionView.Get() ? 0 : 20;
    }

  protected:
    void ShowHero(HeroModel& shown) override {
        ShowHeroOnStage(GetNode().Find<FigureStage>("scene/stage"), shown);
        m_initialViewModels = SetupInitializeViewModels(shown);
        m_passiveViewModels = SetupPassiveViewModels(shown);
        Reload(m_initialCollectionView, "initial/CollectionView", ScrollDirection::Horizontal);
        Reload(m_passiveCollectionView, "passive/CollectionView", ScrollDirection::Vertical);
    }

  private:
    const HeroSkillCells& GetCells(const CollectionView& list) const {
        return &list == m_initialCollectionView.Get() ? m_initialViewModels : m_passiveViewModels;
    }
    void Reload(engine::Ref<CollectionView>& list, const char* path, ScrollDirection direction) {
        if (!list) {
            list = GetNode().Find<CollectionView>(path);
            if (!list) return;
            auto layout = std::make_unique<CollectionViewFlowLayout>();
            layout->scrollDirection = direction;
            list->Init(std::move(layout), this, this);
            list->RegisterTemplateForCell(HERO_SKILL_CELL_ITEM_IDENTITIER,
                                          PackedAssets::LoadTemplate("ab_ui.ab", "HeroDetailSkillCellView"));
        }
        list->ReloadData();
    }

    engine::Ref<CollectionView> m_initialCollectionView, m_passiveCollectionView;
    HeroSkillCells m_initialViewModels, m_passiveViewModels;
};

static const engine::RegisterComponent s_heroDetailSkillContentView =
    engine::ComponentFields<HeroDetailSkillContentView>("HeroDetailSkillContentView");

}  // namespace game
