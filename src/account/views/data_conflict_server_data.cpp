#include "account/views/server_data_item_cell_view.h"
#include "app/texts.h"
#include "engine/scene/component_type.h"
#include "ui/alerts/alert_tag_identifies.h"
#include "ui/alerts/base_alert.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/buttons/common_button.h"

namespace game {

struct DataConflictServerDataAlertModel : BaseAlertComModel {
    ServerDataItemCellViewModel conflictViewModel;
    std::function<void()> sureEvent;
    std::function<void()> cancelEvent;
};

// Shows the chosen save once more: with the other one, the player may lose what he had.
class DataConflictServerData : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        const auto shown = GetModel<DataConflictServerDataAlertModel>();
        if (!shown) return;
        ShowButton("content/cancelButton", false, "dataConflict.selectComplete.cancel", shown->cancelEvent);
        ShowButton("content/sureButton", true, "dataConfilct.selectComplete.ok", shown->sureEvent);
        ServerDataItemCellView::ShowIn(GetNode().Find("content/dataContent"), "SelectServer",
                                       shown->conflictViewModel);
    }

  private:
    void ShowButton(const char* path, bool isGreen, const char* text, const std::function<void()>& action) {
        auto* button = FindPart<CommonButton>(path);
        if (!button) return;
        button->Init({.isAvailable = true, .isGreenBackgound = isGreen});
        button->SetLabel(GetText(text));
        BindClick(path, action);
    }
};

void ConfirmServerData(const ServerDataItemCellViewModel& chosen, std::function<void()> sureEvent) {
    auto model = std::make_shared<DataConflictServerDataAlertModel>();
    model->conflictViewModel = chosen.MakeCopyToShow();
    model->sureEvent = std::move(sureEvent);
    model->cancelEvent = &CloseServerDataConfirmation;
    AlertPageModel alert{.title = GetText("dataConflict.alert.titleSelectServer"), .range = {0, 0, 690, 560}};
    alert.bundleName = "ab_startup.ab";
    alert.templateName = "DataConflictServerData";
    alert.filterTutorial = true;
    alert.model = model;
    BaseAlert::ShowAlert(alert, AlertTagIdentifies::DATA_CONFLICT_DATA, true);
}

void CloseServerDataConfirmation() { BaseAlert::CloseAlert(AlertTagIdentifies::DATA_CONFLICT_DATA); }

static const engine::RegisterComponent s_detail =
    engine::ComponentFields<DataConflictServerData>("DataConflictServerData");

}  // namespace game
