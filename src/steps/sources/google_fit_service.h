#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "app/component_singleton.h"

namespace game {

// Google Fit, as far as the game reads it. The phone answers this object by its name.
class GoogleFitService : public ComponentSingleton<GoogleFitService> {
  public:
    static constexpr std::string_view FULL_NAME = "Torvane.Game.GoogleFitService";

    using PermissionsCallback = std::function<void(bool success)>;
    // With the steps of each day that has any; nothing when the query failed.
    using StepsCallback = std::function<void(const std::map<std::string, int32_t>& steps)>;

    static bool IsInstalledFitApp();
    static bool HasPermissions();
    // An answer goes to whoever asked last.
    void RequestPermissions(PermissionsCallback callback);
    void QuerySteps(int64_t startUnixSeconds, int64_t endUnixSeconds, StepsCallback callback);

    void OnMessage(std::string_view method, const std::string& text) override;

  private:
    PermissionsCallback m_permissionCallback;
    StepsCallback m_stepsCallback;
};

}  // namespace game
