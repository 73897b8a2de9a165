#include "ui/alerts/alert_opener.h"

#include <map>

namespace game {
namespace {

std::map<std::string, AlertOpener::Open>& GetAlerts() {
    static std::map<std::string, AlertOpener::Open> s_alerts;
    return s_alerts;
}

}  // namespace

AlertOpener::AlertOpener(const std::string& path, Open open) { GetAlerts()[path] = std::move(open); }

bool AlertOpener::TryOpen(const std::string& path, const ItemMap& parameters) {
    const auto found = GetAlerts().find(path);
    if (found == GetAlerts().end()) return false;
    found->second(parameters);
    return true;
}

}  // namespace game
