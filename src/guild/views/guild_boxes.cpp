#include "guild/views/guild_boxes.h"

#include "app/texts.h"
#include "ui/alerts/base_alert.h"

namespace game {

void GuildBox::Open(std::shared_ptr<BaseAlertComModel> model) const {
    AlertPageModel alert{.title = GetText(title), .range = {0, 0, 690, height}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = content;
    alert.model = std::move(model);
    BaseAlert::ShowAlert(std::move(alert), tag);
}

void GuildBox::Close() const { BaseAlert::CloseAlert(tag); }

}  // namespace game
