/*
 * Draws one settings row from its view model. UpdateContents first hides the children of the cell,
 * then goes through the component types and reveals the parts they name, filling each from the
 * matching field. Cells are reused for other rows, so both the visible parts and the click
 * handlers have to be reset before the new ones are set. Parts are found by name in the template,
 * and one that is missing is skipped.
 */
#include "settings/views/setting_item_cell_view.h"

#include <algorithm>

#include "app/color_util.h"
#include "engine/scene/component_type.h"
#include "engine/ui/icon_text.h"
#include "engine/ui/image.h"
#include "player/user_icons.h"
#include "player/user_texts.h"
#include "ui/buttons/button_com.h"
#include "ui/transform_extension.h"

namespace game {
namespace {

using ComponentType = SettingItemCellViewModel::ComponentType;

constexpr float BUTTON_ROOM = 206;  // a state moves aside for the button

// Makes a part visible, and hands it over.
template <class T>
T* Reveal(engine::Node& cell, const char* name) {
    // Gives null if the node is missing or has no such component, so callers check before they use
    // it. In the second case the node has been made visible all the same.
    engine::Node* part = cell.Find(name);
    if (!part) return nullptr;
    part->SetActive(true);
    return part->Get<T>();
}

void ShowText(engine::Node& cell, const char* name, const std::string& text) {
    if (auto* label = Reveal<engine::Text>(cell, name)) label->SetText(text);
}

// Both state types write to this one label and differ only in colour. If a row listed both, the
// later one would win.
void ShowState(engine::Node& cell, const std::string& text, const char* color) {
    ShowText(cell, "stateText", text);
    if (auto* label = cell.Find<engine::Text>("stateText")) label->SetColor(ColorUtil::HexColor(color));
}

void ShowPrice(engine::Node& cell, const CurrencyPriceModel& price) {
    auto* label = Reveal<engine::IconText>(cell, "priceText");
    if (!label) return;
    UserIcons::SetCurrencyTextWithIconConfig(*label);
    label->SetText(UserTexts::GetCurrencyPricesStringWithIcon(price));
}

void SetClick(ButtonCom* button, const std::function<void()>& event) {
    if (!button) return;
    // A reused cell still has the handler of its former row; without this, one touch would run
    // both. An empty event leaves the button with no handler.
    button->GetOnClick().RemoveAll();
    if (event) button->GetOnClick().Add(event);
}

}  // namespace

bool SettingItemCellViewModel::Has(ComponentType type) const {
    return std::find(componentTypes.begin(), componentTypes.end(), type) != componentTypes.end();
}

void SettingItemCellView::UpdateContents(const SettingItemCellViewModel& row) {
    // Must come before the parts are shown, or parts of the former row would remain visible.
    TransformExtension::DeActiveAllChildren(GetNode());
    // The cell itself takes the touch unless the row has a button of its own. Content_Button sets
    // the event on the cell again in ShowPart, so a row that lists both reacts in both places.
    SetClick(GetNode().Get<ButtonCom>(), row.Has(ComponentType::Button) ? nullptr : row.buttonEvent);
    for (const ComponentType type : row.componentTypes) ShowPart(type, row);
    const float room = row.Has(ComponentType::Button) ? BUTTON_ROOM : 0;
    // Measured from the right: -24 without a button, and -24 - 206 = -230 with one. It is set in
    // both cases, as the cell may have been moved for its former row.
    if (engine::Node* aside = GetNode().Find("stateText")) aside->SetAnchoredPosition({-24 - room, 0});
}

void SettingItemCellView::ShowPart(ComponentType type, const SettingItemCellViewModel& row) {
    switch (type) {
        case ComponentType::Icon:
            if (auto* icon = Reveal<engine::Image>(GetNode(), "icon")) icon->SetSprite(row.sprite);
            break;
        case ComponentType::Title:
            ShowText(GetNode(), "titleText", row.title);
            // A distance of 50 sets the right edge to -50, which shortens the title from the
            // right; the vertical offset is kept.
            if (engine::Node* title = GetNode().Find("titleText"))
                title->SetOffsetMax({-float(row.toRightDis), title->GetOffsetMax().y});
            break;
        case ComponentType::State_GreenExtra:
            ShowState(GetNode(), row.state, "#7BC121FF");
            break;
        case ComponentType::State_PurpleNormal:
            ShowState(GetNode(), row.state, "#A9A9FFFF");
            break;
        case ComponentType::Desc:
            ShowText(GetNode(), "descText", row.desc);
            break;
        case ComponentType::Price:
            ShowPrice(GetNode(), row.price);
            break;
        case ComponentType::Button:
            SetClick(Reveal<ButtonCom>(GetNode(), "button"), row.buttonEvent);
            ShowText(GetNode(), "button/Text", row.buttonDesc);
            break;
        case ComponentType::Content_Button:
            SetClick(GetNode().Get<ButtonCom>(), row.buttonEvent);
            break;
    }
}

static const engine::RegisterComponent s_settingItemCellView =
    engine::ComponentFields<SettingItemCellView, CollectionReusableView>("SettingItemCellView");

}  // namespace game
