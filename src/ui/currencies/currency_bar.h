#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "engine/base/geometry.h"
#include "player/currency_bar_view_model.h"
#include "ui/base_component.h"

namespace engine {
struct PointerEvent;
}

namespace game {

class CurrencyButton;
class Message;

// What a feature adds to its currency wherever that is shown, declared once in one of its .cpp files:
//
//   static const CurrencyFeature s_stamina(CurrencyType::STAMINA, {.add = &OpenStaminaAlert});
class CurrencyFeature {
  public:
    struct Answers {
        std::function<void()> add;            // what its plus does; without it, that tells how to earn some
        std::function<std::string()> amount;  // for what isn't kept in the wallet
    };
    CurrencyFeature(int32_t currency, Answers answers);
    static const Answers& Find(int32_t currency);
};

// The balances above a page: the first currency stands at the right. They are always the present ones.
// Touching one gets more of it, or tells how to earn or to spend it.
class CurrencyBar : public BaseComponent {
  public:
    static constexpr float BUTTON_HEIGHT = 46;
    static constexpr float HORIZONTAL_SPACE = 18;
    static float GetButtonWidth(int32_t type);

    using Currencies = std::vector<int32_t>;
    // Shows those that the player knows already.
    void Show(const Currencies& currencies) { UpdateContents(ChooseKnown(currencies)); }
    // The strip above an alert, for AlertPageModel::boarderCallback.
    static void ShowAbove(engine::Node& boarder, const Currencies& currencies);
    // Gems, and what a feature adds to, bear a plus.
    static CurrencyBarViewModel ChooseKnown(const Currencies& currencies);

    // Icons carry a gain from where it's shown to the topmost bar with this currency, where the balance
    // rises with each that arrives. The player has it already.
    static void LetFly(int32_t type, CustomDouble gain, const engine::Node& from);

    // Exactly these, with these marks.
    void Init(const CurrencyBarViewModel& model) { UpdateContents(model); }
    void UpdateContents(const CurrencyBarViewModel& model);
    void UpdateContents();
    void UpdateContents(int32_t type, const std::string& value);
    bool IsInited() const { return !m_buttons.empty(); }
    engine::Node* Bg() const { return m_bg.Get(); }

    void OnDestroyed() override;

  private:
    void SetupContents();
    void SetupBackground();
    CurrencyButton& AddButton(int32_t type, CurrencyBarViewModel::ButtonType mark);
    void OnCurrencyChanged(Message&) { UpdateContents(); }
    bool IsShown(int32_t type) const;
    void Receive(int32_t type, CustomDouble gain, const engine::Node& from);
    void OnArrived(int32_t type, CustomDouble share);
    void ShowTips(engine::PointerEvent event, int32_t type, bool isSpent) const;

    struct Flight {
        CustomDouble amount;  // not in the shown balance yet
        int icons = 0;
        bool isHeard = false;
    };

    std::map<int32_t, engine::Ref<CurrencyButton>> m_buttons;
    std::map<int32_t, Flight> m_flights;  // by currency
    CurrencyBarViewModel m_model;
    engine::Ref<engine::Node> m_currencyObj, m_bg;
};

}  // namespace game
