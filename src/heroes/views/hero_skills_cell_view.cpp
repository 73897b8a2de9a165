#include "heroes/views/hero_skills_cell_view.h"

#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/hero_texts.h"
#include "heroes/views/skill_select_alert.h"
#include "heroes/views/skill_update_alert.h"
#include "player/wallet.h"
#include "proto/battle_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/held_tip.h"

namespace game {
namespace {

using Torvane::Game::PBActiveSkillConfig;
using Torvane::Game::PBPassiveSkillConfig;

constexpr const char *BUTTON = "skillbutton", *ICON = "skillbutton/icon", *LOCK = "skillbutton/lock",
                     *UPGRADE = "skillbutton/border/upgrade";
constexpr int32_t SECOND_SKILL = 1;

// What stands in place of the icon.
const char* GetLockSprite(HeroSkillsCellViewModel::SkillState state) {
    using State = HeroSkillsCellViewModel::SkillState;
    if (state == State::Locked) return "icon_lock_l";
    if (state == State::Empty) return "bg_add_equip";
    return state == State::HeroInfoPassive ? "icon_question" : nullptr;
}

}  // namespace

HeroModel* HeroSkillsCellViewModel::GetHero() const {
    return heroModel ? heroModel.get() : player<HeroController>().GetHeroModelByUUID(heroID);
}

void HeroSkillsCellView::UpdateCellView(int32_t passiveSkillID, bool isVariated) {
    const auto* skill = GetConfig<PBPassiveSkillConfig>(passiveSkillID);
    GetNode().SetActive(skill != nullptr);
    if (!skill) return;
    ShowParts(State::SkillupImage, isVariated);
    SetText("name", HeroTexts::GetPassiveSkillName(skill->skillbaseid()));
    SetText("skillbutton/bg_level/level", HeroTexts::ShowLvString(skill->skilllevel()));
    SetIcon(ICON, SpriteCache::GetSprite(skill->passiveskilliconname()));
}

void HeroSkillsCellView::UpdateCellView(int32_t skillID, State state, bool isVariated) {
    const auto* skill =
        state == State::HeroInfoInitialtive ? GetConfig<PBActiveSkillConfig>(skillID) : nullptr;
    const bool isThere = skill || state == State::HeroInfoPassive;
    GetNode().SetActive(isThere);
    if (!isThere) return;
    ShowParts(state, isVariated);
    if (!skill) return SetText("name", GetText("skill.passive.unknow"));
    SetText("name", HeroTexts::GetActiveSkillName(skill->skillbaseid()));
    SetIcon(ICON, SpriteCache::GetSprite(skill->activeskilliconname()));
    if (auto* button = GetNode().Find<ButtonCom>(BUTTON))
        ShowTipWhileHeld(*button, fmt::format("skill.initial.{}", skill->skillbaseid()),
                         fmt::format("skill.initial.desc.{}", skill->skillbaseid()));
}

void HeroSkillsCellView::UpdateCellView(const HeroSkillsCellViewModel& model) {
    ShowParts(model.cellState, model.isVariated);
    if (model.skillIcon) SetIcon(ICON, model.skillIcon);
    const auto describe = [&](const auto& skill, const std::string& name, bool isAtTheTop) {
        SetText("name", name);
        const bool isMax = isAtTheTop && model.cellState == State::Normal;
        SetText("skillbutton/bg_level/level",
                isMax ? HeroTexts::GetHeroMaxLevelString() : HeroTexts::ShowLvString(skill.skilllevel()));
        ShowPart(UPGRADE, model.cellState == State::Normal && !isAtTheTop &&
                              player<Wallet>().AffordSpendCurrency(skill.upgradeskillcurrencyid(),
                                                                   skill.upgradeskillcurrencynum()));
    };
    if (const auto* passive = model.isPassive ? GetConfig<PBPassiveSkillConfig>(model.skillId) : nullptr)
        describe(*passive, HeroTexts::GetPassiveSkillName(passive->skillbaseid()),
                 HeroSkills::ReachMaxPassiveSkillLevel(*passive));
    if (const auto* active = model.isPassive ? nullptr : GetConfig<PBActiveSkillConfig>(model.skillId))
        describe(*active, HeroTexts::GetActiveSkillName(active->skillbaseid()),
                 HeroSkills::ReachMaxInitialSkillLevel(*active));

    BindClick(BUTTON, [this, model] { OnButtonClicked(model); });
    auto* button = GetNode().Find<ButtonCom>(BUTTON);
    if (button && model.cellState == State::Locked)
        ShowTipWhileHeld(*button, "skill.passive.tooltip.title", "skill.passive.tooltip.desc");
}

void HeroSkillsCellView::OnButtonClicked(const HeroSkillsCellViewModel& model) {
    const bool isChosen = !model.isPassive && model.slotIndex == SECOND_SKILL;
    if (model.cellState == State::Empty || isChosen)
        SkillSelectAlert::OpenForSecondPlace(model.heroID);
    else
        SkillUpdateAlert::OpenAlert(model);
}

void HeroSkillsCellView::ShowParts(State state, bool isVariated) {
    const char* lock = GetLockSprite(state);
    ShowPart("name", !lock || state == State::HeroInfoPassive);
    ShowPart(ICON, !lock);
    ShowPart(LOCK, lock != nullptr);
    if (lock) SetIcon(LOCK, SpriteCache::GetSprite(lock));
    ShowPart("skillbutton/bg_level", state == State::Normal || state == State::SkillupImage);
    ShowPart(UPGRADE, false);
    SetIcon("skillbutton/border",
            SpriteCache::GetSprite(isVariated ? "bg_frame_skills_y" : "bg_frame_skills"));
    auto* button = GetNode().Find<ButtonCom>(BUTTON);
    if (!button) return;
    button->SetInteractable(state == State::Normal || state == State::Empty ||
                            state == State::HeroInfoInitialtive);
    button->GetOnClick().RemoveAll();
    button->onPointDown().RemoveAll();
    button->onPointUp().RemoveAll();
}

void HeroSkillsCellView::SetIcon(const char* part, const engine::SpriteRef& sprite) {
    if (auto* image = GetNode().Find<engine::Image>(part)) image->SetSprite(sprite);
}

static const engine::RegisterComponent s_heroSkillsCellView =
    engine::ComponentFields<HeroSkillsCellView>("HeroSkillsCellView");

}  // namespace game
