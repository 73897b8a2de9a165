#pragma once
#include <cstdint>

#include "ui/alerts/base_alert_component.h"

namespace game {

// The player's heroes, over the page of one: a tap on another shows him there. The row of classes above the
// list leaves only those of one.
class HeroSelection : public BaseAlertComponent {
  public:
    static constexpr int32_t ALL_CLASSES = 0;

    static AlertPageModel GenAlertPageModel();

    int32_t selectedClassTypeID = ALL_CLASSES;  // set in the template

    void UpdateContents() override;
};

}  // namespace game
