#include "account/views/delete_data_alert.h"

#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/alerts/base_alert.h"
#include "ui/icons/items_layout_view.h"

namespace game {

void DeleteDataAlert::OpenAlert(const std::string& title, std::shared_ptr<DeleteDataAlertModel> alertmodel) {
    AlertPageModel alert{.title = title, .range = {0, 0, 630, 800}};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "DeleteDataAlert";
    alert.hideCloseButton = true;
    alert.model = std::move(alertmodel);
    BaseAlert::ShowAlert(std::move(alert), TAG);
}

void DeleteDataAlert::UpdateContents() {
    const auto shown = GetModel<DeleteDataAlertModel>();
    if (!shown) return;
    SetText("Content/desc", GetText("deletealert.desc"));
    if (auto* rewards = FindPart<ItemsLayoutView>("Content/rewards")) {
        ItemsLayoutViewModel icons{.itemWidth = 122,
                                   .itemHeight = 122,
                                   .itemFontSize = 24,
                                   .itemStarSize = 20,
                                   .itemBgMergeSize = 4};
        for (const Reward& reward : shown->awards.rewards) {
            if (reward.type == Reward::RewardType::Currency) icons.currencys[reward.id] += reward.count;
            if (reward.type == Reward::RewardType::Equip) icons.gears.push_back(reward.id);
            if (reward.type == Reward::RewardType::Skin) icons.skins.push_back(reward.id);
        }
        rewards->UpdateLayoutContent(icons);
    }
    SetText("Content/bar/OK", GetText("get"));
    BindClick("Content/bar/OK", shown->okAction);
}

static const engine::RegisterComponent s_deleteDataAlert =
    engine::ComponentFields<DeleteDataAlert>("DeleteDataAlert");

}  // namespace game
