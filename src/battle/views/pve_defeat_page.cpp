#include <algorithm>

#include "app/identifies.h"
#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "battle/battle_entry.h"
#include "battle/defeat_advice.h"
#include "battle/page_paths.h"
#include "battle/team/team_editors.h"
#include "battle/team/teams.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "gear/gear_controller.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_texts.h"
#include "heroes/views/hero_detail_skill_content_view.h"
#include "home/door.h"
#include "levelmap/page_paths.h"
#include "levelmap/pve_result_view_model.h"
#include "player/dialogs.h"
#include "player/user_model.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {
namespace {

using Advice = DefeatAdvice::Advice;
using Kind = DefeatAdvice::Kind;

// A row's icon, its texts, which are stage.result.NAME and stage.result.NAMEHint, and the tab of the heroes'
// page to which it leads.
struct Look {
    const char *icon, *name;
    int heroTab;
};
Look GetLook(Kind kind) {
    switch (kind) {
        case Kind::Join:
            return {"icon_heroes", "join", 0};
        case Kind::SecondSkill:
            return {"icon_tab_skill", "secondSkill", 1};
        case Kind::Skill:
            return {"icon_tab_skill", "skill", 1};
        case Kind::Dress:
            return {"icon_bag", "dress", 0};
        case Kind::Star:
            return {"star_on", "star", 2};
        case Kind::Stones:
            return {"star_off", "stones", 0};
        case Kind::Level:
            return {"icon_heroes", "level", 0};
        case Kind::Gear:
            return {"icon_gear_shop", "gear", 0};
        default:
            return {"pet_icon_0", "pets", 0};
    }
}

}  // namespace

// After a lost stage: what would help now, or a walk.
class PVEDefeatPage : public BaseClosablePage {
  public:
    std::string GetPagePath() const override { return PagePaths::PVEDefeat; }

    void SetParams(const UiParams& uiParams) override {
        BaseClosablePage::SetParams(uiParams);
        m_stageId = uiParams.Get<PVEResultViewModel>("ViewModel").stageId;
        const std::vector<Advice> advice = player<DefeatAdvice>().Find();
        const int rows = std::min(int(advice.size()), ROWS);
        SetText("panel/advice", GetText(rows > 0 ? "stage.result.now" : "stage.result.advice"));
        for (int row = 0; row < ROWS; ++row) {
            ShowPart(GetRow(row), row < rows);
            if (row < rows) ShowAdvice(GetRow(row), advice[size_t(row)]);
        }
        if (engine::Node* panel = FindPart("panel"))
            panel->SetSize(engine::Axis::Vertical, HEIGHT - float(ROWS - rows) * ROW_HEIGHT);
    }
    void ClosePage() override { player<BattleEntry>().QuitBattleLevel_PVE(m_stageId, false); }

  private:
    static constexpr int ROWS = 2;
    static constexpr float HEIGHT = 430, ROW_HEIGHT = 146;

    static std::string GetRow(int row) { return fmt::format("panel/advice_{}", row); }

    void ShowAdvice(const std::string& row, const Advice& advice) {
        const Look look = GetLook(advice.kind);
        const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(advice.heroId);
        const std::string text = std::string("stage.result.") + look.name;
        SetText(row + "/Text", GetText(text, hero ? HeroTexts::GetHeroName(hero->configId) : ""));
        SetText(row + "/hint", GetText(text + "Hint"));
        if (auto* icon = FindPart<engine::Image>(row + "/icon"))
            icon->SetSprite(SpriteCache::GetSprite(look.icon));
        BindClick(row, [this, advice] { Follow(advice); });
    }

    // To the place where it is done, or it is done at once when it costs nothing.
    void Follow(const Advice& advice) {
        ClosePage();
        if (advice.kind == Kind::Pets)
            return MessageCenter::SendMessage(TypableMessage(MessageType::Model_Open_Pet_Page));
        if (advice.kind == Kind::Stones) return OpenStage(advice.stageId);
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_Open_Hero_Page));
        MessageCenter::SendMessage(TypableMessage(MessageType::View_SelectedHeroChanged)
                                       .Add(Identifies::DetailHeroUUID, advice.heroId)
                                       .Add("Tab", GetLook(advice.kind).heroTab));
        if (advice.kind == Kind::Join) LetJoin(advice.heroId);
        if (advice.kind == Kind::Dress) DressTeam();
        if (advice.kind == Kind::Gear) OpenGear(advice);
        if (advice.kind == Kind::Skill) OpenSkill(advice.heroId, 0);
        if (advice.kind == Kind::SecondSkill) OpenSkill(advice.heroId, 1);
    }
    static void LetJoin(const std::string& heroId) {
        const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
        if (!hero) return;
        player<TeamEditors>().LetJoin(*hero);
        ShowTips("battle.team.saveCharacterSuccess");
    }
    static void DressTeam() {
        for (const auto& hero :
             player<Teams>().GetHeroes(*AppState::CurrentUserContext()->model().heroFormation))
            if (hero) player<GearController>().AutoSetupGears(*hero);
    }
    static void OpenStage(int32_t stageId) {
        UiParams params;
        params.Set(Identifies::BATTLE_STAGE, stageId);
        PageManager::OpenPage(PagePaths::PVEBattlePrepare, params);
    }
    static void OpenGear(const Advice& advice) {
        ItemMap params;
        params.Set(Identifies::GEAR_BAR_LOCATION, advice.gearPlace);
        params.Set(Identifies::GEAR_OWNED_ID, advice.heroId);
        Door::Enter(Place::GearChoice, params);
    }
    static void OpenSkill(const std::string& heroId, size_t place) {
        const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
        const HeroSkillCells skills = hero ? SetupInitializeViewModels(*hero) : HeroSkillCells();
        if (skills.size() > place && skills[place].clickedEvent) skills[place].clickedEvent();
    }

    int32_t m_stageId = 0;
};

static const engine::RegisterComponent s_pVEDefeatPage =
    engine::ComponentFields<PVEDefeatPage>("PVEDefeatPage");

}  // namespace game
