#include "home/views/home_bottom_content_view.h"

#include <algorithm>

#include "assets/asset_bundle_config_map.h"
#include "assets/packed_assets.h"
#include "assets/view_item_type.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"

namespace game {
namespace {

// The tutorial finds the buttons by these names.
std::string NameOf(size_t index) { return fmt::format("button_{}", index); }

bool IsMap(ViewItemType type) { return type == ViewItemType::Home || type == ViewItemType::Adventure; }

}  // namespace

void HomeBottomContentView::InitContent(const ClickHandler& clickHandler) {
    m_bottomCellViewModels.clear();
    const auto add = [&](ViewItemType type, const char* titleKey) {
        m_bottomCellViewModels.push_back({.viewItemType = type,
                                          .titleKey = titleKey,
                                          .clickedEvent = clickHandler,
                                          .isSpecialBg = IsMap(type)});
    };
    add(ViewItemType::Task, "homeui.task");
    add(ViewItemType::Hero, "homemap.hero");
    add(ViewItemType::Home, "homeui.village");
    add(ViewItemType::Adventure, "homemap.adventure");
    add(ViewItemType::Pet, "homemap.pet");
    InstanceButtons();
    UpdateBottomButtonsSelectState(ViewItemType::Home);
}

void HomeBottomContentView::InstanceButtons() {
    if (GetNode().GetChildCount() > 0) return;
    const TemplateRef source =
        PackedAssets::LoadTemplate(AssetBundleConfigMap::AB_STARTUP, "HomeUIBottomCell");
    for (size_t i = 0; source && i < m_bottomCellViewModels.size(); ++i) {
        engine::Node* button = source->Instantiate(&GetNode());
        button->SetTag("HomeButton");
        button->SetName(NameOf(i));
        if (m_bottomCellViewModels[i].isSpecialBg) button->SetSize(engine::Axis::Horizontal, 168);
    }
}

void HomeBottomContentView::UpdateBottomButtonsSelectState(ViewItemType selectType) {
    for (HomeUIBottomCellViewModel& model : m_bottomCellViewModels)
        model.selected = IsMap(model.viewItemType) && model.viewItemType == selectType;
    UpdateBottomButtons();
}

void HomeBottomContentView::UpdateBottomButtonOpenState(ViewItemType openType, bool isOpen) {
    const auto model =
        std::ranges::find(m_bottomCellViewModels, openType, &HomeUIBottomCellViewModel::viewItemType);
    if (model != m_bottomCellViewModels.end()) model->isOpen = isOpen;
    UpdateBottomButtons();
}

void HomeBottomContentView::UpdateBottomButtons() {
    for (size_t i = 0; i < m_bottomCellViewModels.size(); ++i)
        if (auto* cell = GetNode().Find<HomeUIBottomCell>(NameOf(i)))
            cell->UpdateContent(m_bottomCellViewModels[i]);
}

void HomeBottomContentView::OnActivate() {
    BaseView::OnActivate();
    Listen<&HomeBottomContentView::UpdateBottomButtons>(MessageType::View_Select_Language);
}

static const engine::RegisterComponent s_homeBottomContentView =
    engine::ComponentFields<HomeBottomContentView>("HomeBottomContentView");

}  // namespace game
