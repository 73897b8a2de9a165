#include "ui/widgets/list_view_ctrl.h"

#include "engine/scene/component_type.h"
#include "engine/scene/template.h"

namespace game {

void ListViewCtrl::Register(std::shared_ptr<const engine::Template> cellTemplate, UpdateCell action) {
    m_cellTemplate = std::move(cellTemplate);
    m_updateCell = std::move(action);
}

void ListViewCtrl::Show(ListViewCell& cell) {
    m_updateCell(int(m_cellViewList.size()), cell);
    m_cellViewList.push_back(&cell);
}

void ListViewCtrl::Reload(int count) {
    if (!m_cellTemplate || !m_updateCell || !m_content) return;
    m_cellViewList.clear();
    for (const auto& child : m_content->GetChildren()) {
        auto* cell = child->Get<ListViewCell>();
        if (!cell) continue;
        const bool isNeeded = int(m_cellViewList.size()) < count;
        child->SetActive(isNeeded);
        if (isNeeded) Show(*cell);
    }
    for (int i = int(m_cellViewList.size()); i < count; ++i) {
        engine::Node* made = m_cellTemplate->Instantiate(m_content.Get());
        made->SetName(m_cellTemplate->GetName() + std::to_string(i));
        Show(*made->GetOrAdd<ListViewCell>());
    }
}

static const engine::RegisterComponent s_listViewCell = engine::ComponentFields<ListViewCell>("ListViewCell");
static const engine::RegisterComponent s_listViewCtrl =
    engine::ComponentFields<ListViewCtrl>("ListViewCtrl").Field("content", &ListViewCtrl::SetContent);

}  // namespace game
