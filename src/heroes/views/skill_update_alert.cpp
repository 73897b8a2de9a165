#include "heroes/views/skill_update_alert.h"

#include <limits>

#include "app/message_center.h"
#include "app/phrases.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/base/text_values.h"
#include "engine/figure/figure.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/hero_texts.h"
#include "heroes/passive_skills.h"
#include "heroes/skill_description.h"
#include "heroes/views/hero_skills_cell_view.h"
#include "heroes/views/needs_to_save.h"
#include "heroes/views/skill_replace_alert.h"
#include "player/currency_type.h"
#include "player/dialogs.h"
#include "player/user_texts.h"
#include "player/wallet.h"
#include "proto/battle_config.pb.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/currency_alert.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/currencies/currency_bar.h"
#include "ui/stage/figure_stage.h"

namespace game {
namespace {

using Torvane::Game::PBActiveSkillConfig;
using Torvane::Game::PBPassiveSkillConfig;

constexpr const char *REPLACE = "Bottom/Button (1)", *UPGRADE_BUTTON = "Bottom/Button (2)";

struct SkillUpdateAlertModel : BaseAlertComModel {
    HeroSkillsCellViewModel skill;
};

void Open(HeroSkillsCellViewModel skill, const char* titleKey, bool hasCurrencies) {
    skill.cellState = HeroSkillsCellViewModel::SkillState::SkillupImage;
    auto shown = std::make_shared<SkillUpdateAlertModel>();
    shown->skill = std::move(skill);
    BaseAlert::ShowAlert(MakeSkillAlert(titleKey, "SkillLevelUp", shown, hasCurrencies),
                         std::string(SkillUpdateAlert::ALERT_TAG));
}

// A passive skill knows what its next level needs; an active one is asked for it.
bool CanGrow(const HeroModel& hero, const PBActiveSkillConfig& skill, const CurrencyPriceModel& price) {
    const auto* next = GetConfig<PBActiveSkillConfig>(skill.rearactiveskillid());
    return next && !HeroSkills::ReachMaxInitialSkillLevel(skill) &&
           hero.level >= next->upgradeskillneedherolevel() &&
           hero.stars() >= next->upgradeskillneedherostarlevel() &&
           player<Wallet>().AffordSpendCurrency(price);
}

template <class Skill>
CurrencyPriceModel GetUpgradePrice(const Skill& skill) {
    return CurrencyPriceModel({{skill.upgradeskillcurrencyid(), skill.upgradeskillcurrencynum()}});
}

}  // namespace

AlertPageModel MakeSkillAlert(const char* titleKey, const char* templateName,
                              std::shared_ptr<BaseAlertComModel> model, bool hasCurrencies) {
    AlertPageModel alert{.title = GetText(titleKey), .range = {0, 0, 690, 820}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = templateName;
    alert.model = std::move(model);
    alert.hasCurrencyBar = hasCurrencies;
    if (hasCurrencies)
        alert.boarderCallback = [](engine::Node& boarder) {
            CurrencyBar::ShowAbove(boarder, {CurrencyType::GEM, CurrencyType::COIN});
        };
    return alert;
}

void TakeRoomOfButtons(engine::Node* words) {
    constexpr float EDGE = 14;
    if (words) words->SetOffsetMin({words->GetOffsetMin().x, EDGE});
}

std::string GetPassiveSkillValue(const HeroModel& hero, const PBPassiveSkillConfig& skill,
                                 bool showsNothing) {
    const int32_t attribute = skill.passiveskillattributeid();
    const double own = skill.passiveskillattributevalue(),
                 added = hero.VariationPassiveSkill(skill).passiveskillattributevalue() - own;
    const std::string text = "+" + UserTexts::GetAttributeValueFormatString(attribute, own);
    return added > 0 || showsNothing
               ? fmt::format("{}(+{})", text, UserTexts::GetAttributeValueFormatString(attribute, added))
               : text;
}

// ------------------------------------------------------------------------------------------------- openers

void SkillUpdateAlert::OpenAlert(const HeroSkillsCellViewModel& skill) {
    Open(skill, "alert.title.skillup", true);
}

void SkillUpdateAlert::OpenAlert(const std::string& heroId, int32_t skillId, int32_t skillSlot,
                                 const std::string& iconName, bool isPassive) {
    OpenAlert({.heroID = heroId,
               .skillId = skillId,
               .slotIndex = skillSlot,
               .isPassive = isPassive,
               .skillIcon = SpriteCache::GetSprite(iconName)});
}

void SkillUpdateAlert::OpenAlert(std::shared_ptr<HeroModel> hero, int32_t skillId, int32_t skillSlot,
                                 const std::string& iconName) {
    Open({.heroModel = std::move(hero),
          .skillId = skillId,
          .slotIndex = skillSlot,
          .skillIcon = SpriteCache::GetSprite(iconName)},
         "alert.title.book.SkillDetail", false);
}

// ------------------------------------------------------------------------------------------- what it shows

void SkillUpdateAlert::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&SkillUpdateAlert::OnSkillUpdate>(MessageType::Model_Hero_Skillup_Success);
    BindClick(REPLACE, [this] { Rollskill(); });
    BindClick(UPGRADE_BUTTON, [this] { UpdateSkill(); });
}

void SkillUpdateAlert::UpdateContents() {
    const auto shown = GetModel<SkillUpdateAlertModel>();
    const HeroModel* hero = shown ? shown->skill.GetHero() : nullptr;
    if (!hero) return;
    HeroSkillsCellViewModel& skill = shown->skill;
    const auto* passive = skill.isPassive ? GetConfig<PBPassiveSkillConfig>(skill.skillId) : nullptr;
    const auto* active = skill.isPassive ? nullptr : GetConfig<PBActiveSkillConfig>(skill.skillId);
    skill.isVariated = skill.isPassive ? hero->IsPassiveSkillBeImproved(skill.slotIndex)
                                       : hero->IsInitialSkillCanbeImproved(skill.slotIndex);
    if (auto* cell = FindPart<HeroSkillsCellView>("HeroSkillCell")) cell->UpdateCellView(skill);

    const bool isOnlyRead = skill.heroModel != nullptr;
    ShowPart(REPLACE, skill.isPassive && !isOnlyRead);
    ShowPart(UPGRADE_BUTTON, !isOnlyRead);
    if (isOnlyRead) TakeRoomOfButtons(FindPart("Cntent"));
    ShowPart("Cntent/desc", skill.isPassive);
    ShowPart("Cntent/initialScroll", !skill.isPassive);
    ShowPart("Cntent/max", false);
    ShowPart("Cntent/upgrade_info", false);
    if (passive) ShowPassive(*hero, *passive);
    if (active) ShowActive(*hero, *active);
}

void SkillUpdateAlert::ShowPassive(const HeroModel& hero, const PBPassiveSkillConfig& skill) {
    const bool isMax = HeroSkills::ReachMaxPassiveSkillLevel(skill);
    const auto* next = isMax ? nullptr : GetConfig<PBPassiveSkillConfig>(skill.rearpassiveskillid());
    const std::string attribute = UserTexts::GetAttributeShortName(skill.passiveskillattributeid(), 0),
                      name(engine::Trim(WithLabel(attribute, ""))), value = GetPassiveSkillValue(hero, skill);
    ShowPart("Cntent/max", !next);
    ShowPart("Cntent/upgrade_info", next != nullptr);
    SetText("Cntent/desc/Text", HeroTexts::GetHeroPassiveSkillDesc(skill.skillbaseid()));
    SetText("Cntent/max", value);
    SetText("Cntent/max/name", name);
    SetText("Cntent/upgrade_info/name", name);
    SetText("Cntent/upgrade_info/origin", value);
    if (next) SetText("Cntent/upgrade_info/target", GetPassiveSkillValue(hero, *next));
    if (auto* button = FindPart<CommonButton>(UPGRADE_BUTTON))
        ShowPriceButton(*button, {.title = GetText("hero.skillUpgrade.upgrade"),
                                  .price = GetUpgradePrice(hero.VariationPassiveSkill(skill)),
                                  .isMax = isMax});
    if (auto* button = FindPart<CommonButton>(REPLACE))
        ShowPriceButton(*button, {.title = GetText("hero.skillReplace.replace"),
                                  .price = CurrencyPriceModel({{CurrencyType::GEM, REPLACE_PRICE}})});
}

void SkillUpdateAlert::ShowActive(const HeroModel& hero, const PBActiveSkillConfig& skill) {
    const auto shown = GetModel<SkillUpdateAlertModel>();
    const bool isOnlyRead = shown && shown->skill.heroModel;
    SetText("Cntent/initialScroll/Viewport/Content",
            isOnlyRead
                ? SkillDescriptionContorller::GetInitialtiveSkillConditionDesc(skill.activeskillid(), hero)
                : SkillDescriptionContorller::DescribeUpgrade(skill.activeskillid(), hero));
    const CurrencyPriceModel price = GetUpgradePrice(hero.VariationInitialSkill(skill));
    if (auto* button = FindPart<CommonButton>(UPGRADE_BUTTON))
        ShowPriceButton(*button, {.title = GetText("hero.skillUpgrade.upgrade"),
                                  .price = price,
                                  .isAvailable = CanGrow(hero, skill, price),
                                  .isMax = HeroSkills::ReachMaxInitialSkillLevel(skill)});
}

// -------------------------------------------------------------------------------------------- what it does

// Whether he may, the rules say, and tell him why not.
void SkillUpdateAlert::UpdateSkill() {
    const auto shown = GetModel<SkillUpdateAlertModel>();
    if (!shown) return;
    player<HeroSkills>().UpdateSkill(shown->skill.heroID, shown->skill.slotIndex, shown->skill.isPassive);
    TellHeroNeedsToSave(this, shown->skill.heroID);
}

void SkillUpdateAlert::OnSkillUpdate(Message& message) {
    const auto shown = GetModel<SkillUpdateAlertModel>();
    const HeroModel* hero = shown ? shown->skill.GetHero() : nullptr;
    if (!hero || message.Get<bool>("IsPassive") != shown->skill.isPassive) return;
    shown->skill.skillId = shown->skill.isPassive ? hero->GetPassiveSkill(shown->skill.slotIndex)
                                                  : hero->GetInitialSkill(shown->skill.slotIndex);
    UpdateContents();
    if (auto* effect = FindPart<FigureStage>("learned")) effect->PlayEffect();
}

// Chance picks before anything is paid: when there is no other skill to win, he keeps his gems.
void SkillUpdateAlert::Rollskill() {
    const auto shown = GetModel<SkillUpdateAlertModel>();
    const HeroModel* hero = shown ? shown->skill.GetHero() : nullptr;
    if (!hero) return;
    const int32_t offered = PassiveSkillRules::RollPassiveSkillForSwap(*hero);
    if (offered < 1) return ShowTips("skill.error.noneToWin");
    const auto pay = [skill = shown->skill, offered] {
        player<Wallet>().SpendCurrency(CurrencyType::GEM, REPLACE_PRICE, true);
        CurrencyAlert::CloseAlert("CurrencyAlert");
        BaseAlert::CloseAlert(std::string(ALERT_TAG));
        SkillReplaceAlert::OpenAlert(skill, offered);
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_Hero_Skillrefresh_Success));
    };
    player<Wallet>().AffordSpendCurrencyWithSubmit(CurrencyType::GEM, REPLACE_PRICE, pay,
                                                   std::numeric_limits<double>::max());
}

static const engine::RegisterComponent s_skillUpdateAlert =
    engine::ComponentFields<SkillUpdateAlert>("SkillUpdateAlert");

}  // namespace game
