#pragma once
#include <functional>
#include <string>

#include "ui/alerts/alert_page_model.h"

namespace game {

// What the next star of a hero takes, as the content "StarupCom" of an alert. Whoever opens it says what its
// button does.
struct StarupComModel : BaseAlertComModel {
    enum class StarupType { Hero = 0, Equip = 1 };

    StarupType type = StarupType::Hero;
    std::string uuid;  // the hero's id
    std::function<void()> handler;
};

}  // namespace game
