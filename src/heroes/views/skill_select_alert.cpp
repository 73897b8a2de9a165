#include "heroes/views/skill_select_alert.h"

#include "app/message_center.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_texts.h"
#include "heroes/skill_description.h"
#include "heroes/views/skill_update_alert.h"
#include "player/dialogs.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

constexpr const char* ALERT_TAG = "Skill_Selection";
constexpr int32_t SECOND_SLOT = 1;

struct SkillSelectAlertModel : BaseAlertComModel {
    std::string heroId;                // of the player's hero ...
    std::shared_ptr<HeroModel> shown;  // ... or one who is only shown
    int32_t skill1Id = 0;
    int32_t skill2Id = 0;
    int32_t current = 0;  // below 1 for none

    HeroModel* GetHero() const {
        return shown ? shown.get() : player<HeroController>().GetHeroModelByUUID(heroId);
    }
};

void Open(const std::shared_ptr<SkillSelectAlertModel>& model) {
    const char* title = model->shown ? "alert.title.book.SkillDetail" : "alert.title.skillselection";
    BaseAlert::ShowAlert(MakeSkillAlert(title, "SkillSelection", model, !model->shown),
                         std::string(ALERT_TAG));
}

}  // namespace

// One of the two. The chosen one stands out.
class SkillSelectionCell : public BaseComponent {
  public:
    void UpdateContent(int32_t skillId, bool isSelected, bool isVariated) {
        constexpr engine::Vec2 CHOSEN{122, 122}, OTHER{100, 100};
        const auto* skill = GetConfig<Torvane::Game::PBActiveSkillConfig>(skillId);
        GetNode().SetActive(skill != nullptr);
        if (!skill) return;
        if (auto* name = GetNode().Find<engine::Text>("name")) {
            name->SetText(HeroTexts::GetActiveSkillName(skill->skillbaseid()));
            name->SetColor(name->GetColor().WithAlpha(isSelected ? 1 : 0.6f));
        }
        SetText("skill/level", HeroTexts::GetHeroMaxLevelString());
        SetIcon("skill/icon", skill->activeskilliconname());
        SetIcon("skill/border", isVariated ? "bg_frame_skills_y" : "bg_frame_skills");
        ShowPart("selector", isSelected);
        if (engine::Node* picture = GetNode().Find("skill")) picture->SetSize(isSelected ? CHOSEN : OTHER);
        if (auto* group = GetNode().Find<engine::CanvasGroup>("skill"))
            group->SetAlpha(isSelected ? 1 : 0.5f);
        BindClick([this, skillId] {
            MessageCenter::SendMessage(
                TypableMessage(MessageType::Model_Skill_InitalSkill_Select, this).Add("id", skillId));
        });
    }

  private:
    void SetIcon(const char* part, const std::string& sprite) {
        if (auto* image = GetNode().Find<engine::Image>(part))
            image->SetSprite(SpriteCache::GetSprite(sprite));
    }
};

void SkillSelectAlert::OpenForSecondPlace(const std::string& heroId) {
    const HeroModel* hero = player<HeroController>().GetHeroModelByUUID(heroId);
    if (!hero || !hero->classConfig()) return;
    const Column choice(hero->classConfig()->secondactiveskillid());
    if (choice.Get(0) == 0 && choice.Get(1) == 0) return ShowTips("skill.error.need.transferclass");
    auto model = std::make_shared<SkillSelectAlertModel>();
    model->heroId = heroId;
    model->skill1Id = choice.Get(0);
    model->skill2Id = choice.Get(1);
    model->current = hero->GetInitialSkill(SECOND_SLOT);
    Open(model);
}

void SkillSelectAlert::OpenAlert(int32_t skill1Id, int32_t skill2Id, int32_t current,
                                 std::shared_ptr<HeroModel> hero) {
    auto model = std::make_shared<SkillSelectAlertModel>();
    model->shown = std::move(hero);
    model->skill1Id = skill1Id;
    model->skill2Id = skill2Id;
    model->current = current;
    Open(model);
}

void SkillSelectAlert::OnActivate() {
    BaseAlertComponent::OnActivate();
    Listen<&SkillSelectAlert::OnSelectSkill>(MessageType::Model_Skill_InitalSkill_Select);
    SetText("button", GetText("hero.skill.equip"));
    BindClick("button", [this] { OnClickedEquipButton(); });
}

void SkillSelectAlert::UpdateContents() {
    const auto shown = GetModel<SkillSelectAlertModel>();
    if (!shown) return;
    m_selectedSkillId = shown->current > 0 ? shown->current : shown->skill1Id;
    ShowPart("button", !shown->shown);
    if (shown->shown) TakeRoomOfButtons(FindPart("desc"));
    UpdateSkills();
}

void SkillSelectAlert::UpdateSkills() {
    const auto shown = GetModel<SkillSelectAlertModel>();
    const HeroModel* hero = shown ? shown->GetHero() : nullptr;
    if (!hero) return;
    const auto show = [&](const char* part, int32_t id) {
        if (auto* cell = FindPart<SkillSelectionCell>(part))
            cell->UpdateContent(id, id == m_selectedSkillId, hero->IsInitialSkillBeImprovedById(id));
    };
    show("skills/skill1", shown->skill1Id);
    show("skills/skill2", shown->skill2Id);
    SetText("desc/Viewport/Content",
            SkillDescriptionContorller::GetInitialtiveSkillConditionDesc(m_selectedSkillId, *hero));
}

void SkillSelectAlert::OnSelectSkill(Message& message) {
    m_selectedSkillId = message.Get<int32_t>("id");
    UpdateSkills();
}

void SkillSelectAlert::OnClickedEquipButton() {
    const auto shown = GetModel<SkillSelectAlertModel>();
    HeroModel* hero = shown ? shown->GetHero() : nullptr;
    if (!hero) return;
    if (!hero->IsInitialSkillSlotUnlock(SECOND_SLOT)) return ShowTips("hero.skill.equip.error");
    hero->ReplaceInitialSkill(SECOND_SLOT, m_selectedSkillId);
    player<HeroController>().SaveHeroModel(*hero);
    MessageCenter::SendMessage(
        TypableMessage(MessageType::Model_Hero_Skillup_Success, this).Add("IsPassive", false));
    BaseAlert::CloseAlert(std::string(ALERT_TAG));
}

static const engine::RegisterComponent s_skillSelectionCell =
    engine::ComponentFields<SkillSelectionCell>("SkillSelectionCell");
static const engine::RegisterComponent s_skillSelectAlert =
    engine::ComponentFields<SkillSelectAlert>("SkillSelectAlert");

}  // namespace game
