#pragma once
#include "engine/base/device.h"
#include "engine/scene/routine.h"

namespace game {

// Tells the player as soon as the phone has lost the internet. A part of AppContext.
class NetworkWatcher {
  public:
    // Looks about once a second, until the next relaunch.
    static void StartTestInternetReachability();
    static void OnNetworkReachabilityChanged(engine::Reachability before, engine::Reachability now);

  private:
    static engine::Routine TestInternetReachability();

    static inline engine::RoutineHandle s_testInternetReachability;
    static inline engine::Reachability s_reachability = engine::Reachability::None;
};

}  // namespace game
