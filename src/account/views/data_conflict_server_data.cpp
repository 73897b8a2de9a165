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
    std::optional<ServerDataItemCellViewModel> lost;
    std::function<void()> sureEvent;
    std::function<void()> cancelEvent;
};

// Shows the chosen save once more, and what the player gives up for it: that may be months of walking.
class DataConflictServerData : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        const auto shown = GetModel<DataConflictServerDataAlertModel>();
        if (!shown) return;
        ShowButton("content/cancelButton", false, "dataConflict.selectComplete.cancel", shown->cancelEvent);
        const bool isNew = shown->conflictViewModel.emptyData;
        ShowButton("content/sureButton", true,
                   isNew ? "dataConflict.alert.createNewButton" : "dataConfilct.selectComplete.ok",
                   shown->sureEvent);
        SetText("content/saves/desc",
                GetText(isNew ? "dataConflict.alert.confirmNew" : "dataConflict.alert.confirm"));
        ServerDataItemCellView::ShowIn(GetNode().Find("content/saves/dataContent"), "SelectServer",
                                       shown->conflictViewModel);
        ShowLost(shown->conflictViewModel, shown->lost);
    }

  private:
    void ShowLost(const ServerDataItemCellViewModel& chosen,
                  const std::optional<ServerDataItemCellViewModel>& lost) {
        for (const char* part : {"content/saves/lostTitle", "content/saves/lostContent"})
            ShowPart(part, lost.has_value());
        ShowPart("content/saves/allStay", !lost);
        ShowPart("content/saves/further", lost && lost->HasComeFurtherThan(chosen));
        if (lost)
            ServerDataItemCellView::ShowIn(GetNode().Find("content/saves/lostContent"), "LostServer", *lost);
    }

    void ShowButton(const char* path, bool isGreen, const char* text, const std::function<void()>& action) {
        auto* button = FindPart<CommonButton>(path);
        if (!button) return;
        button->Init({.isAvailable = true, .isGreenBackgound = isGreen});
        button->SetLabel(GetText(text));
        BindClick(path, action);
    }
};

void ConfirmServerData(const ServerDataItemCellViewModel& chosen,
                       const std::optional<ServerDataItemCellViewModel>& lost,
                       std::function<void()> sureEvent) {
    auto model = std::make_shared<DataConflictServerDataAlertModel>();
    model->conflictViewModel = chosen.MakeCopyToShow();
    if (lost) {
        model->lost = lost->MakeCopyToShow();
        model->lost->isGoing = true;
    }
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

static const engine::RegisterComponent s_dataConflictServerData =
    engine::ComponentFields<DataConflictServerData>("DataConflictServerData");

}  // namespace game
