#include "home/views/home_button.h"

#include "app/color_util.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/world_graphic.h"
#include "ui/widgets/spring.h"

namespace game {
namespace {

constexpr const char *ICON = "icon", *GROUND = "bg", *BADGE = "base/badge";
constexpr const char *TITLE_BACK = "titleback", *TITLE = "titleback/title", *LOCK = "titleback/lock";
constexpr const char *OPEN_TITLE = "#FAFFDC", *CLOSED_TITLE = "#B2B2B2";
// What is still closed lies in the shade. It is as solid as all else: who saw through it would see its parts.
constexpr engine::Color BRIGHT{255, 255, 255, 255}, SHADY{172, 180, 212, 255};

}  // namespace

void HomeButton::OnCreate() {
    for (const char* part : {ICON, GROUND})
        if (auto* picture = GetNode().Find<engine::SpriteView>(part)) targetRenderers.emplace_back(picture);
}

HomeButton& HomeButton::Init(ViewItemType type) {
    m_type = type;
    return *this;
}

void HomeButton::SetDisable(bool disable) {
    isDisable = disable;
    std::vector<engine::WorldGraphic*> pictures;  // the building, and what moves on it
    if (const engine::Node* icon = GetNode().Find(ICON)) icon->CollectBelow(pictures, true);
    for (engine::WorldGraphic* picture : pictures) picture->SetColor(disable ? SHADY : BRIGHT);
    if (auto* title = GetNode().Find<engine::Text>(TITLE))
        title->SetColor(ColorUtil::HexColor(disable ? CLOSED_TITLE : OPEN_TITLE));
    ShowPart(LOCK, disable);
    if (auto* back = GetNode().Find<engine::Image>(TITLE_BACK))
        back->SetSprite(SpriteCache::GetButtonIconSprite(disable ? ViewItemType::HomeButton_Title_Disable
                                                                 : ViewItemType::HomeButton_Title_Enable));
}

void HomeButton::SetGround(const engine::SpriteRef& ground) {
    if (auto* picture = GetNode().Find<engine::SpriteView>(GROUND)) picture->SetSprite(ground);
}

void HomeButton::ShowBadge(bool isShown) { ShowPart(BADGE, isShown); }

// -------------------------------------------------------------------------------------------------- touches

void HomeButton::OnPointerDown(engine::PointerEvent& event) {
    BaseSceneButton::OnPointerDown(event);
    if (onPointerDown) onPointerDown(m_type);
}

void HomeButton::OnPointerUp(engine::PointerEvent& event) {
    BaseSceneButton::OnPointerUp(event);
    if (onPointerUp) onPointerUp(m_type);
}

void HomeButton::OnPointerClick(engine::PointerEvent& event) {
    BaseSceneButton::OnPointerClick(event);
    if (engine::Node* icon = GetNode().Find(ICON)) SpringFromTap(*icon);
    if (onClick) onClick(m_type);
}

static const engine::RegisterComponent s_homeButton = engine::ComponentFields<HomeButton>("HomeButton");

}  // namespace game
