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

    AlertOpener(const std::string& path, Open open);

    // False when no alert goes by this path.
    static bool TryOpen(const std::string& path, const ItemMap& parameters);
};

}  // namespace game
