#pragma once
#include "ui/base_page.h"

namespace game {

// What the full pages of journeys have in common: the balances that journeys are paid with and bring, and tabs
// of which the first is open.
class JourneyPage : public BaseClosablePage {
  public:
    void OnStart() override;
};

}  // namespace game
