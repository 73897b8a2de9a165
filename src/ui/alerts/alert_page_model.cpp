#include "ui/alerts/alert_page_model.h"

namespace game {

AlertPageModel MakeStandardAlert(std::string title, std::string bundleName, std::string templateName,
                                 std::shared_ptr<BaseAlertComModel> model) {
    AlertPageModel alert;
    alert.title = std::move(title);
    alert.range = {0, 0, 630, 510};
    alert.frameAnchorMin = {0.08f, 0.3f};
    alert.frameAnchorMax = {0.92f, 0.7f};
    alert.model = std::move(model);
    alert.bundleName = std::move(bundleName);
    alert.templateName = std::move(templateName);
    return alert;
}

}  // namespace game
