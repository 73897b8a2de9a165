#include "heroes/views/skill_replace_alert.h"

#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/views/hero_skills_cell_view.h"
#include "heroes/views/needs_to_save.h"
#include "heroes/views/skill_update_alert.h"
#include "player/user_texts.h"
#include "proto/battle_config.pb.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"

namespace game {
namespace {

using Torvane::Game::PBPassiveSkillConfig;

struct SkillReplaceAlertModel : BaseAlertComModel {
    HeroSkillsCellViewModel skill;
    int32_t offeredId = 0;
};

}  // namespace

void SkillReplaceAlert::OpenAlert(const HeroSkillsCellViewModel& skill, int32_t offeredSkillId) {
    auto shown = std::make_shared<SkillReplaceAlertModel>();
    shown->skill = skill;
    shown->offeredId = offeredSkillId;
    BaseAlert::ShowAlert(MakeSkillAlert("alert.title.skillreplace", "SkillReplace", shown, true));
    player<HeroSkills>().ReportDraw(skill.heroID, skill.skillId);
}

void SkillReplaceAlert::UpdateContents() {
    const auto shown = GetModel<SkillReplaceAlertModel>();
    const HeroModel* hero = shown ? shown->skill.GetHero() : nullptr;
    if (!hero) return;
    const int32_t place = shown->skill.slotIndex, current = hero->GetPassiveSkill(place);
    ShowSide("skill_icons/Panel (1)", *hero, current, hero->IsPassiveSkillBeImproved(place));
    ShowSide("skill_icons/Panel (2)", *hero, shown->offeredId,
             hero->IsPassiveSkillBeImprovedById(shown->offeredId));
    if (const auto* row = GetConfig<PBPassiveSkillConfig>(current)) {
        if (auto* icon = FindPart<engine::Image>("details/currency/icon"))
            icon->SetSprite(SpriteCache::GetCurrencyIconSprite(row->recycleskillcurrencyid()));
        SetText("details/currency/border/price", CustomDouble(row->recycleskillcurrencynum()).ToString());
    }
    BindClick("Bottom/Button (1)", [this] { OnCancelClicked(); });
    BindClick("Bottom/Button (2)", [this] { OnOKClicked(); });
}

void SkillReplaceAlert::ShowSide(const char* panel, const HeroModel& hero, int32_t skillId, bool isVariated) {
    engine::Node* side = GetNode().Find(panel);
    const auto* skill = GetConfig<PBPassiveSkillConfig>(skillId);
    if (!side || !skill) return;
    if (auto* cell = side->Find<HeroSkillsCellView>("HeroSkillCell"))
        cell->UpdateCellView(skillId, isVariated);
    if (auto* name = side->Find<engine::Text>("properties/name"))
        name->SetText(UserTexts::GetAttributeShortName(skill->passiveskillattributeid(), 0));
    if (auto* value = side->Find<engine::Text>("properties/value"))
        value->SetText(GetPassiveSkillValue(hero, *skill, isVariated));
}

void SkillReplaceAlert::OnOKClicked() {
    const auto shown = GetModel<SkillReplaceAlertModel>();
    if (!shown) return;
    player<HeroSkills>().AskForReplacement(shown->skill.heroID, shown->skill.slotIndex, shown->offeredId,
                                           [self = engine::Ref(this), heroId = shown->skill.heroID] {
                                               TellHeroNeedsToSave(self.Get(), heroId);
                                               if (self) BaseAlert::CloseAlert();
                                           });
}

void SkillReplaceAlert::OnCancelClicked() {
    const auto shown = GetModel<SkillReplaceAlertModel>();
    BaseAlert::CloseAlert();
    if (shown) SkillUpdateAlert::OpenAlert(shown->skill);
}

static const engine::RegisterComponent s_skillReplaceAlert =
    engine::ComponentFields<SkillReplaceAlert>("SkillReplaceAlert");

}  // namespace game
