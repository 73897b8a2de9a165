#include "heroes/views/hero_detail_alert_com.h"

#include "app/texts.h"
#include "battle/team/attribute_tables.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_texts.h"
#include "heroes/passive_skills.h"
#include "heroes/views/hero_on_stage.h"
#include "heroes/views/hero_skills_cell_view.h"
#include "player/user_icons.h"
#include "player/user_texts.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"
#include "ui/icons/item_touch.h"
#include "ui/stage/figure_stage.h"

namespace game {
namespace {

using State = HeroSkillsCellViewModel::SkillState;

struct HeroDetailAlertModel : BaseAlertComModel {
    int32_t heroConfigID = 0;
};

void ShowSkill(engine::Node* cells, int32_t place, int32_t skillId, State state) {
    engine::Node* node =
        cells && place >= 0 && place < cells->GetChildCount() ? cells->GetChild(place) : nullptr;
    if (auto* cell = node ? node->Get<HeroSkillsCellView>() : nullptr)
        cell->UpdateCellView(skillId, state, false);
}

void OpenDetails(const ItemTouch::Model& model, engine::PointerEvent&) {
    BaseAlert::ShowAlert(HeroDetailAlertCom::GetAlertPageModel(model.id));
}

}  // namespace

AlertPageModel HeroDetailAlertCom::GetAlertPageModel(int32_t heroConfigID) {
    auto shown = std::make_shared<HeroDetailAlertModel>();
    shown->heroConfigID = heroConfigID;
    AlertPageModel alert{.title = GetText("shop.info.alert.hero"), .range = {0, 0, 690, 1112}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "HeroDetailCom";
    alert.model = shown;
    return alert;
}

void HeroDetailAlertCom::UpdateContents() {
    const auto shown = GetModel<HeroDetailAlertModel>();
    const auto* hero = shown ? GetConfig<Torvane::Game::PBHeroConfig>(shown->heroConfigID) : nullptr;
    if (!hero) return;
    ShowSkills(hero->heroid());
    SetText("story/desc", GetText(fmt::format("hero.story.{}", hero->heroid())));
    SetText("avata/basic_info/name", HeroTexts::GetHeroName(hero->heroid()));
    SetText("avata/basic_info/power/value/Text",
            CustomDouble(AttributeTables::GetHeroDefaultPower(hero->heroid())).ToString());
    if (const auto* heroClass = GetConfig<Torvane::Game::PBClassConfig>(hero->classid()))
        SetText("avata/basic_info/class/value/Text", UserTexts::GetClassTypeName(heroClass->classtypeid()));
    ShowNewHeroOnStage(FindPart<FigureStage>("avata/view/stage"), hero->heroid());
    if (auto* ground = FindPart<engine::Image>("avata/basic_info/class/bg"))
        ground->SetSprite(UserIcons::GetClassTypeBackgroundSprite(hero->classid()));
    if (auto* icon = FindPart<engine::Image>("avata/basic_info/class/bg/icon"))
        icon->SetSprite(UserIcons::GetClassTypeSprite(hero->classid()));
}

// Those that he begins with; what he learns on the way is left to chance.
void HeroDetailAlertCom::ShowSkills(int32_t heroConfigID) {
    const auto& hero = *GetConfig<Torvane::Game::PBHeroConfig>(heroConfigID);
    engine::Node* active = GetNode().Find("initial/bar/Viewport/Content");
    for (const auto& skill : Column(hero.activeskillids()))
        ShowSkill(active, skill.key(), skill.value(), State::HeroInfoInitialtive);
    engine::Node* passive = GetNode().Find("passive/bar/Viewport/Content");
    for (int32_t place = 0; place < PassiveSkillRules::GetMaxPassiveSkillCount(); ++place)
        ShowSkill(passive, place, 0,
                  place < hero.herostarlevel() - 1 ? State::HeroInfoPassive : State::Locked);
}

static const engine::RegisterComponent s_heroDetailAlertCom =
    engine::ComponentFields<HeroDetailAlertCom>("HeroDetailAlertCom");
static const ItemTouch s_touch(ItemTouch::Model::ItemType::Hero, {.click = &OpenDetails});

}  // namespace game
