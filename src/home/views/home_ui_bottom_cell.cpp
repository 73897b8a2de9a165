#include "home/views/home_ui_bottom_cell.h"

#include "app/color_util.h"
#include "app/texts.h"
#include "assets/sprite_cache.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "heroes/hero_badges.h"
#include "ui/badges/badge_component_view.h"
#include "ui/badges/badge_types.h"
#include "ui/widgets/beckon.h"

namespace game {
namespace {

constexpr const char* TAB_BADGE = "badge";
constexpr const char *SELECTED = "#314184", *OPEN = "#a0e1fa", *LOCKED = "#4c4c9e";
constexpr engine::Color OPEN_TAB{255, 255, 255, 255}, LOCKED_TAB{128, 128, 128, 255};
constexpr engine::Color LINE{0x11, 0x16, 0x3c}, LOCKED_LINE{0xa4, 0xae, 0xec};  // around the letters

ViewItemType PickGround(bool isSelected, bool isWide) {
    if (isWide) return isSelected ? ViewItemType::BottomBar_ItemBg0_Select : ViewItemType::BottomBar_ItemBg0;
    return isSelected ? ViewItemType::BottomBar_ItemBg_Select : ViewItemType::BottomBar_ItemBg;
}

}  // namespace

void HomeUIBottomCell::UpdateContent(const HomeUIBottomCellViewModel& viewModel) {
    m_viewModel = viewModel;
    const bool isSelected = viewModel.isOpen && viewModel.selected;
    if (auto* icon = GetNode().Find<engine::Image>("icon")) {
        icon->SetSprite(SpriteCache::GetButtonIconSprite(viewModel.viewItemType));
        icon->SetNativeSize();
        icon->SetColor(viewModel.isOpen ? OPEN_TAB : LOCKED_TAB);
    }
    ShowPart("lock", !viewModel.isOpen);
    if (auto* title = GetNode().Find<engine::Text>("Text")) {
        title->SetText(GetText(viewModel.titleKey));
        title->SetColor(ColorUtil::HexColor(!viewModel.isOpen ? LOCKED : isSelected ? SELECTED : OPEN));
        title->SetOutline(isSelected ? 0 : 2);  // dark letters need none
        title->SetOutlineColor(viewModel.isOpen ? LINE : LOCKED_LINE);
    }
    if (auto* ground = GetNode().Get<engine::Image>())
        ground->SetSprite(SpriteCache::GetButtonIconSprite(PickGround(isSelected, viewModel.isSpecialBg)));
    if (auto* badge = GetNode().Find<BadgeComponentView>(TAB_BADGE))
        badge->SetType(BadgeTypes::GetBadgeType(viewModel.viewItemType));
    ShowWhatWaits();
}

// Coins to collect, stamina to spend, a hero who could grow.
void HomeUIBottomCell::ShowWhatWaits() {
    if (auto* badge = GetNode().Find<BadgeComponentView>(TAB_BADGE)) badge->UpdateContent(nullptr);
    if (auto* icon = FindPart<Beckon>("icon"))
        icon->SetEnabled(m_viewModel.viewItemType == ViewItemType::Hero &&
                         (FindLaggard() || FindHeroForStar()));
}

void HomeUIBottomCell::OnActivate() {
    BaseView::OnActivate();
    Listen<&HomeUIBottomCell::ShowWhatWaits>(MessageType::Model_CurrencyChanged);
    BindClick(engine::Delegate<void()>::To<&HomeUIBottomCell::OnClickedButton>(this));
}

void HomeUIBottomCell::OnClickedButton() {
    if (m_viewModel.clickedEvent) m_viewModel.clickedEvent(m_viewModel.viewItemType);
}

static const engine::RegisterComponent s_homeUIBottomCell =
    engine::ComponentFields<HomeUIBottomCell>("HomeUIBottomCell");

}  // namespace game
