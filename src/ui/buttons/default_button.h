/*
 * Gives one button several looks, chosen by DefaultButtonStyle, and passes clicks and touches on
 * to a ButtonCom. Callers set the tip and the price, then choose the look with one of the
 * UpdateButtonCom overloads. The parts are looked up in the template by path on each call and are
 * not kept, so a getter costs a search and its result should be checked before use.
 */
#pragma once
#include <string>

#include "engine/base/event.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "player/currency_type.h"
#include "ui/base_component.h"
#include "ui/buttons/button_com.h"

namespace game {

class CustomDouble;

// Each value is a bit of its own. NONE is 2 and not 0, so a style that is merely zeroed is not
// NONE and equals no named value.
enum class DefaultButtonStyle : int {
    NONE = 2,
    NORMAL = 4,
    MAX = 8,
    ENABLE = 16,
    DISABLE = 32,
    INSUFFICIENT = 64,
    LEVEL_INSUFFICIENT = 128
};

// The older button under heroes: its template has a "normal" part with a price and a "max" part, of which one
// is shown. Pressed when it can't do anything, it tells why.
class DefaultButton : public BaseComponent {
  public:
    ButtonCom* HandleButton();
    // This and the next four methods use the result of HandleButton() without a check, so they
    // need it to return a button.
    engine::Event<>& OnClick() { return HandleButton()->GetOnClick(); }
    ButtonCom::PointEvents& OnPointDown() { return HandleButton()->onPointDown(); }
    ButtonCom::PointEvents& OnPointUp() { return HandleButton()->onPointUp(); }
    bool IsButtonActive() { return HandleButton()->IsInteractable(); }
    void SetButtonActive(bool isActive) { HandleButton()->SetInteractable(isActive); }

    // Its parts, as far as the template has them.
    engine::Node* Normal() const { return GetNode().Find("normal"); }
    engine::Text* Price() const { return GetNode().Find<engine::Text>("normal/price"); }
    engine::Text* tip() const { return GetNode().Find<engine::Text>("normal/text"); }
    engine::Node* Max() const { return GetNode().Find("max"); }
    engine::Image* MaxBlock() const { return GetNode().Find<engine::Image>("max/background"); }
    engine::Text* MaxText() const { return GetNode().Find<engine::Text>("max/background/Text"); }
    engine::Image* Block() const { return GetNode().Find<engine::Image>("block"); }

    void Init() {}
    void SetTip(const std::string& text);
    void SetPrice(const std::string& priceReachText, const std::string& hexcolor);
    // Takes the currency and the amount with one colour for each outcome, where the overload above
    // takes finished text and a single colour.
    void SetPrice(int32_t currencyType, const CustomDouble& currencyQuality, const std::string& color_enable,
                  const std::string& color_disable);

    void UpdateButtonCom(bool notReachMax, const std::string& maxTextKey, DefaultButtonStyle customStyle);
    void UpdateButtonCom(DefaultButtonStyle style);
    void ResetButton(ButtonCom* button, DefaultButtonStyle type);

  private:
    void ShowPart(bool isNormal);
    void ShowPressed(engine::PointerEvent&);
    void ShowReleased(engine::PointerEvent&);
    void ShowMaxTip();
    void ShowInsufficientTip();
    void ShowLevelInsufficientTip();
    void SetMaxText(const std::string& key);

    engine::Ref<ButtonCom> m_button;
    // Starts at NONE by name, because a zeroed member would hold a value outside the enum.
    DefaultButtonStyle m_tipsFlag = DefaultButtonStyle::NONE;
    bool m_isMaxMode = false;
};

}  // namespace game
