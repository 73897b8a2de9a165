#include "book/views/privilege_overview_com.h"

#include "app/texts.h"
#include "book/book_controller.h"
#include "engine/scene/component_type.h"
#include "engine/ui/text.h"
#include "proto/book_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "ui/alerts/base_alert_component.h"
#include "ui/collection/row_list.h"

namespace game {
namespace {

using Torvane::Game::PBCollectionConfig;

struct PrivilegeOverviewComModel : BaseAlertComModel {
    int32_t collectionType = 0;
};

}  // namespace

// Every other line has a shade, so that long ones don't run together.
class PrivilegeOverviewCell : public CollectionViewCell {
  public:
    void UpdateContent(const std::string& text, bool isShaded) {
        SetText("Text", text);
        ShowPart("shade", isShaded);
    }
};

class PrivilegeOverviewCom : public BaseAlertComponent {
  public:
    void UpdateContents() override {
        const auto shown = GetModel<PrivilegeOverviewComModel>();
        if (!shown) return;
        m_lines.clear();
        const auto* level = GetConfig<PBCollectionConfig>(
            player<BookController>().GetCurrentCollectionId(shown->collectionType));
        if (level)
            for (const auto& privilege : Column(level->privilegeids()))
                m_lines.push_back(BookController::GetPrivilegeDesc(privilege.value(), "#A9A9FF"));
        ShowPart("nothing", m_lines.empty());
        Run(m_rows.Show(GetNode(), int(m_lines.size())));
    }

  private:
    std::vector<std::string> m_lines;
    RowList m_rows{{.cell = "PrivilegeOverviewCell", .height = 92, .space = 0},
                   RowList::FillWith<PrivilegeOverviewCell>([this](auto& cell, int row) {
                       cell.UpdateContent(m_lines[size_t(row)], row % 2 == 0);
                   })};
};

AlertPageModel MakePrivilegeOverview(int32_t collectionType) {
    auto shown = std::make_shared<PrivilegeOverviewComModel>();
    shown->collectionType = collectionType;
    AlertPageModel alert{.title = GetText("book.detailView.title"), .range = {0, 0, 690, 988}};
    alert.frameAnchorMin = {0.04f, 0.07f};
    alert.frameAnchorMax = {0.96f, 0.93f};
    alert.bundleName = "ab_ui.ab";
    alert.templateName = "PrivilegeOverviewCom";
    alert.model = std::move(shown);
    return alert;
}

static const engine::RegisterComponent s_privilegeOverviewCell =
    engine::ComponentFields<PrivilegeOverviewCell, CollectionReusableView>("PrivilegeOverviewCell");
static const engine::RegisterComponent s_privilegeOverviewCom =
    engine::ComponentFields<PrivilegeOverviewCom>("PrivilegeOverviewCom");

}  // namespace game
