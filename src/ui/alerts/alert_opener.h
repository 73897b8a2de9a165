#pragma once
#include <functional>
#include <string>

#include "app/item_map.h"

namespace game {

// Lets rules open an alert as they open a page, by a path and its parameters:
//
//   const AlertOpener s_opener(PagePaths::StepAlert, [](const ItemMap& parameters) { StepAlert::OpenAlert(…);
//   });
class AlertOpener {
  public:
    using Open = std::function<void(const ItemMap& parameters)>;

    // With its tag, rules can also ask whether it is open.
    AlertOpener(const std::string& path, Open open, const std::string& tag = "");

    // False when no alert goes by this path.
    static bool TryOpen(const std::string& path, const ItemMap& parameters);
    static bool IsOpen(const std::string& path);
};

}  // namespace game
