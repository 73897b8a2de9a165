#include "ui/alerts/alert_opener.h"

#include <map>

#include "ui/alerts/base_alert.h"

namespace game {
namespace {

struct Alert {
    AlertOpener::Open open;
    std::string tag;
};
std::map<std::string, Alert>& GetAlerts() {
    static std::map<std::string, Alert> s_alerts;
    return s_alerts;
}

}  // namespace

AlertOpener::AlertOpener(const std::string& path, Open open, const std::string& tag) {
    GetAlerts()[path] = {std::move(open), tag};
}

bool AlertOpener::TryOpen(const std::string& path, const ItemMap& parameters) {
    const auto found = GetAlerts().find(path);
    if (found == GetAlerts().end()) return false;
    found->second.open(parameters);
    return true;
}

bool AlertOpener::IsOpen(const std::string& path) {
    const auto found = GetAlerts().find(path);
    return found != GetAlerts().end() && !found->second.tag.empty() &&
           BaseAlert::IsAlertOpen(found->second.tag);
}

}  // namespace game
