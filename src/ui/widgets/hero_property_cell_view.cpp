#include "ui/widgets/hero_property_cell_view.h"

#include "app/percentage_custom_format.h"
#include "assets/sprite_cache.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/user_texts.h"
#include "proto/heroes_config.pb.h"
#include "storage/config_access.h"
#include "ui/buttons/button_com.h"
#include "ui/tips/tool_tips_page.h"
#include "ui/widgets/value_change.h"

namespace game {

void HeroPropertyCellView::UpdateContent(const HeroPropertyCellViewModel& viewModel) {
    m_viewModel = viewModel;
    if (auto* icon = GetNode().Find<engine::Image>("icon"))
        icon->SetSprite(SpriteCache::LoadCachedSprite(viewModel.iconName));
    SetText("feild/Text", Util::GetAttributeShowString(viewModel.propertyNum, viewModel.showType));
    if (auto* change = GetNode().Find<ValueChange>("change"))
        change->Follow(viewModel.owner, viewModel.propertyNum, viewModel.showType);
}

void HeroPropertyCellView::OnActivate() {
    BaseView::OnActivate();
    auto* button = GetNode().Get<ButtonCom>();
    if (!button) return;
    Bind(button->onPointDown(), [this](engine::PointerEvent& event) {
        if (const auto tell = m_viewModel.pointerDownEvent) tell(event);
    });
    Bind(button->onPointUp(), [this](engine::PointerEvent& event) {
        if (const auto tell = m_viewModel.pointerUpEvent) tell(event);
    });
}

HeroPropertyCellViewModel MakeAttributeCell(std::string iconName, CustomDouble value, int32_t attributeId) {
    const auto* attribute = GetConfig<Torvane::Game::PBAttributeMapConfig>(attributeId);
    return {.iconName = std::move(iconName),
            .propertyNum = value,
            .showType = attribute ? attribute->attributevalueshowtype() : 1,
            .pointerDownEvent =
                [attributeId](engine::PointerEvent& event) {
                    ToolTipsPage::ShowTips(UserTexts::GetAttributeNameKey(attributeId, 0),
                                           UserTexts::GetAttributeDescKey(attributeId), event.position, true);
                },
            .pointerUpEvent = [](engine::PointerEvent&) { ToolTipsPage::Close(); }};
}

static const engine::RegisterComponent s_heroPropertyCellView =
    engine::ComponentFields<HeroPropertyCellView>("HeroPropertyCellView");

}  // namespace game
