#include "heroes/views/hero_detail_skill_cell_view.h"

#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "assets/view_item_type.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_texts.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/level_star_icon_with_background_view.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tool_tips_page.h"

namespace game {
namespace {

constexpr int SKILL_STAR_SIZE = 26, SKILL_LEVEL_SIZE = 24, ICON_MARGIN = 5, SKILL_MARGIN = 5;
constexpr const char* BESIDE_FRAME = "    ";  // its line would cover the first letter

}  // namespace

void HeroDetailSkillCellView::UpdateContent(const HeroDetailSkillCellViewModel& model, float iconWidth,
                                            float iconHeight) {
    SetText("name", model.skillName);
    ShowPart("upgrade", model.showUpgrade && !model.showLock && !model.showEmpty);
    ShowIcon(model, iconWidth, iconHeight);

    auto* button = GetNode().Find<ButtonCom>("skillbutton");
    if (!button) return;
    button->GetOnClick().RemoveAll();
    if (model.clickedEvent) button->GetOnClick().Add(model.clickedEvent);
    ShowTipWhileHeld(*button, [tip = model.lockedTip](const engine::PointerEvent& event) {
        if (!tip.empty())
            ToolTipsPage::ShowTips(GetText("skill.passive.tooltip.title"), tip, event.position, false);
    });
}

void HeroDetailSkillCellView::ShowIcon(const HeroDetailSkillCellViewModel& model, float iconWidth,
                                       float iconHeight) {
    auto* view = GetNode().Find<LevelStarIconWithBackgroundView>("skillbutton");
    if (!view) return;
    if (!view->IsInited())
        view->Init(iconWidth, iconHeight, SKILL_STAR_SIZE, SKILL_LEVEL_SIZE, ICON_MARGIN, 0, SKILL_MARGIN);
    const bool isSkill = !model.showLock && !model.showEmpty;
    const engine::SpriteRef icon =
        isSkill ? SpriteCache::GetSprite(model.iconName)
                : SpriteCache::GetButtonIconSprite(model.showLock ? ViewItemType::Slot_Lock
                                                                  : ViewItemType::Slot_Add);
    const std::string level =
        model.showMaxLevel ? HeroTexts::GetHeroMaxLevelString() : HeroTexts::GetHeroLevelString(model.level);
    view->UpdateContents(SpriteCache::GetButtonIconSprite(ViewItemType::Slot_Lock_BG), icon,
                         SpriteCache::GetButtonIconSprite(model.variated ? ViewItemType::Frame_Skill_Variated
                                                                         : ViewItemType::Frame_Skill),
                         0, isSkill ? BESIDE_FRAME + level : "");
    engine::Image* image = view->GetIconImage();
    if (!image) return;
    if (isSkill)
        image->GetNode().SetSize({iconWidth - 6, iconHeight - 6});
    else
        image->SetNativeSize();
    if (auto* button = GetNode().Find<ButtonCom>("skillbutton")) button->SetTargetGraphics({image});
}

static const engine::RegisterComponent s_heroDetailSkillCellView =
    engine::ComponentFields<HeroDetailSkillCellView, CollectionReusableView>("HeroDetailSkillCellView");

}  // namespace game
