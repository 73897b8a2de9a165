#include "account/views/delete_data_alert.h"

#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "ui/alerts/base_alert.h"
#include "ui/buttons/common_button.h"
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
    const auto read = [](const char* key) { return GetText(key); };
    SetText("Content/desc", read("deletealert.desc"));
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
    auto* ok = FindPart<CommonButton>("Content/bar/OK");
    if (!ok) return;
    ok->Init({.isAvailable = true, .isGreenBackgound = true});
    ok->SetPrice(read("get"), "FFFFFFFF");
    ok->OnClick().RemoveAll();
    if (shown->okAction) ok->OnClick().Add(shown->okAction);
}

static const engine::RegisterComponent s_alert = engine::ComponentFields<DeleteDataAlert>("DeleteDataAlert");

}  // namespace game
