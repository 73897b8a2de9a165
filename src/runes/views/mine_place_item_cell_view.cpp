#include "runes/views/mine_place_item_cell_view.h"

#include "app/localization_service.h"
#include "assets/sprite_cache.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/buttons/button_com.h"
#include "ui/buttons/common_button.h"
#include "ui/buttons/price_button.h"
#include "ui/tips/held_tip.h"
#include "ui/tips/tool_tips_page.h"

namespace game {
namespace {

constexpr engine::Color WHITE{255, 255, 255, 255}, CLOSED{80, 80, 80, 255};

std::string Read(const char* key) { return LocalizationService::Instance().Get(key); }

}  // namespace

void MinePlaceItemCellView::UpdateContent(const MinePlaceItemCellViewModel& model) {
    if (auto* name = GetNode().Find<engine::Text>("name")) name->SetText(model.placeName);
    if (auto* desc = GetNode().Find<engine::Text>("desc")) desc->SetText(model.desc);
    if (auto* icon = GetNode().Find<engine::Image>("icon")) {
        icon->SetSprite(SpriteCache::GetSprite(model.iconName));
        icon->SetColor(model.active ? WHITE : CLOSED);
    }
    if (engine::Node* lock = GetNode().Find("lock")) lock->SetActive(!model.active);
    ShowPrivileges(model);
    auto* button = GetNode().Find<CommonButton>("mineButton");
    if (!button) return;
    button->GetNode().SetActive(!model.buttonText.empty());
    if (model.buttonText.empty()) return;
    button->Init({.isAvailable = true, .isGreenBackgound = true});
    ShowPriceButton(*button, {.title = model.buttonText, .price = model.price});
    button->OnClick().RemoveAll();
    button->OnClick().Add(model.clickedEvent);
}

void MinePlaceItemCellView::ShowPrivileges(const MinePlaceItemCellViewModel& model) {
    auto* buffs = GetNode().Find<ButtonCom>("buffs");
    if (!buffs) return;
    std::string text = model.showUnlockPrivilege ? Read("rune.privilege.unlock") : "";
    if (model.showMinePrivilege) text += (text.empty() ? "" : "\n") + Read("rune.privilege.mine");
    buffs->GetNode().SetActive(!text.empty());
    ShowTipWhileHeld(*buffs, [text](const engine::PointerEvent& event) {
        ToolTipsPage::ShowTips(Read("rune.privilege.title"), text, event.position, false);
    });
}

static const engine::RegisterComponent s_cell =
    engine::ComponentFields<MinePlaceItemCellView>("MinePlaceItemCellView");

}  // namespace game
