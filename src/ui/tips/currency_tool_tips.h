#pragma once
#include <cstdint>

#include "ui/tips/tool_tips_page.h"

namespace engine {
struct PointerEvent;
}

namespace game {

// The tip of the currency bar: it hangs at the height that it is given, below the bar.
class CurrencyToolTipsPage : public ToolTipsPage {
  public:
    // The tag of the nodes that open a currency's tip.
    static constexpr const char* TOOL_TIPS_TAG = "ToolTipsContent";

    static void ShowTips(ToolTipsModel model, bool isOveride);
    static void Close();

    std::string GetPagePath() const override;

  protected:
    void Place(engine::Node& content) const override;
};

// What a currency is, and how it is earned or what it buys, while a finger is on its icon. Whoever opens a
// tip closes its page again. A part of AppContext.
class CurrencyToolTips {
  public:
    static void ShowGetCurrencyToolTips(const engine::PointerEvent& event, int32_t id, bool isOveride,
                                        bool isCurrencyBar);
    static void ShowSpendCurrencyToolTips(const engine::PointerEvent& event, int32_t id, bool isOveride,
                                          bool isCurrencyBar);
};

}  // namespace game
