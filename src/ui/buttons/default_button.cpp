#include "ui/buttons/default_button.h"

#include "app/color_util.h"
#include "app/texts.h"
#include "engine/base/log.h"
#include "engine/scene/component_type.h"
#include "player/currency_price_model.h"
#include "player/dialogs.h"
#include "ui/ui_player.h"

namespace game {
namespace {

using engine::Image;
using engine::Text;

constexpr float BLOCK_PRESSED = 0.1f, BLOCK_RELEASED = 0;
constexpr float MAX_BLOCK_PRESSED = 0.2f, MAX_BLOCK_RELEASED = 0.1f;
constexpr const char* BRIGHT = "#ffffffff";
constexpr const char* TOO_DEAR = "#ee6e24ff";

void SetAlpha(Image* image, float alpha) {
    if (image) image->SetAlpha(alpha);
}

void SetLabel(Text* label, const std::string& text) {
    if (label) label->SetText(text);
}

}  // namespace

ButtonCom* DefaultButton::HandleButton() {
    if (!m_button) m_button = GetNode().Find<ButtonCom>("normal");
    if (!m_button) {
        engine::LogWarning(fmt::format("{} has no normal", GetNode().GetPath()));
        m_button = GetNode().GetOrAdd<ButtonCom>();
    }
    return m_button.Get();
}

void DefaultButton::SetTip(const std::string& text) { SetLabel(tip(), text); }

void DefaultButton::SetPrice(const std::string& priceReachText, const std::string& hexcolor) {
    SetLabel(Price(), fmt::format("<color={}>{}</color>", hexcolor, priceReachText));
}

void DefaultButton::SetPrice(int32_t currencyType, const CustomDouble& currencyQuality,
                             const std::string& color_enable, const std::string& color_disable) {
    CurrencyPriceModel price;
    price.Set(currencyType, currencyQuality);
    const UiPlayer* player = UiPlayer::Current();
    const bool isEnough = player && player->CanAfford(price);
    SetLabel(Price(), fmt::format("icon{:02} <color={}>{}</color>", currencyType,
                                  isEnough ? color_enable : color_disable, currencyQuality.ToString()));
}

void DefaultButton::ShowPart(bool isNormal) {
    if (engine::Node* normal = Normal()) normal->SetActive(isNormal);
    if (engine::Node* max = Max()) max->SetActive(!isNormal);
    m_button = GetNode().Find<ButtonCom>(isNormal ? "normal" : "max");
}

void DefaultButton::SetMaxText(const std::string& key) { SetLabel(MaxText(), GetText(key)); }

void DefaultButton::UpdateButtonCom(bool notReachMax, const std::string& maxTextKey,
                                    DefaultButtonStyle customStyle) {
    m_isMaxMode = notReachMax;
    ShowPart(notReachMax);
    ResetButton(HandleButton(), notReachMax ? DefaultButtonStyle::NONE : customStyle);
    if (!notReachMax) SetMaxText(maxTextKey);
}

void DefaultButton::UpdateButtonCom(DefaultButtonStyle style) {
    const char* maxTextKey = nullptr;
    switch (style) {
        case DefaultButtonStyle::MAX:
            maxTextKey = "rpg.common.MAX";
            break;
        case DefaultButtonStyle::INSUFFICIENT:
            maxTextKey = "rpg.common.insufficient";
            break;
        case DefaultButtonStyle::ENABLE:
        case DefaultButtonStyle::DISABLE:
            break;
        default:
            return;
    }
    ShowPart(!maxTextKey);
    if (Text* price = Price())
        price->SetColor(ColorUtil::HexColor(style == DefaultButtonStyle::DISABLE ? TOO_DEAR : BRIGHT));
    if (maxTextKey) SetMaxText(maxTextKey);
    ResetButton(HandleButton(), style);
}

void DefaultButton::ResetButton(ButtonCom* button, DefaultButtonStyle type) {
    using Click = engine::Delegate<void()>;
    using Touch = ButtonCom::PointEvents::Listener;
    if (!button) return;
    m_tipsFlag = type;
    const Touch pressed = Touch::To<&DefaultButton::ShowPressed>(this),
                released = Touch::To<&DefaultButton::ShowReleased>(this);
    button->onPointDown().Remove(pressed);
    button->onPointDown().Add(pressed);
    button->onPointUp().Remove(released);
    button->onPointUp().Add(released);

    engine::Event<>& clicks = button->GetOnClick();
    clicks.Remove(Click::To<&DefaultButton::ShowMaxTip>(this));
    Click tip;
    if (type == DefaultButtonStyle::MAX) tip = Click::To<&DefaultButton::ShowMaxTip>(this);
    if (type == DefaultButtonStyle::INSUFFICIENT) tip = Click::To<&DefaultButton::ShowInsufficientTip>(this);
    if (type == DefaultButtonStyle::LEVEL_INSUFFICIENT)
        tip = Click::To<&DefaultButton::ShowLevelInsufficientTip>(this);
    if (!tip) return;
    clicks.RemoveAll();
    clicks.Add(tip);
}

void DefaultButton::ShowPressed(engine::PointerEvent&) {
    m_isMaxMode ? SetAlpha(Block(), BLOCK_PRESSED) : SetAlpha(MaxBlock(), MAX_BLOCK_PRESSED);
}

void DefaultButton::ShowReleased(engine::PointerEvent&) {
    m_isMaxMode ? SetAlpha(Block(), BLOCK_RELEASED) : SetAlpha(MaxBlock(), MAX_BLOCK_RELEASED);
}

void DefaultButton::ShowMaxTip() {
    ShowTips(m_tipsFlag == DefaultButtonStyle::INSUFFICIENT ? "starup.button.hero.insufficient"
                                                            : "starup.tips.levelMax");
}

void DefaultButton::ShowInsufficientTip() { ShowTips("starup.tips.insufficient"); }
void DefaultButton::ShowLevelInsufficientTip() { ShowTips("levelup.tips.hero.insufficient"); }

static const engine::RegisterComponent s_defaultButton =
    engine::ComponentFields<DefaultButton>("DefaultButton");

}  // namespace game
