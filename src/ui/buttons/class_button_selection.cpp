#include "ui/buttons/class_button_selection.h"

#include "engine/scene/component_type.h"
#include "engine/ui/image.h"
#include "ui/buttons/button_com.h"
#include "ui/icons/icon_parts.h"

namespace game {
namespace {

constexpr float ICON_MARGIN = 4;
constexpr engine::Vec2 LEFT{0, 0.5f};

}  // namespace

void ClassButtonSelectionView::Init(float width, float height, float iconMargin) {
    m_bg = AddIconImage(GetNode(), "bg", {.size = {width, height}});
    m_bg->SetKeepAspect(false);
    m_bg->SetMode(engine::ImageMode::Sliced);
    m_bg->SetTouchTarget(true);
    m_icon = AddIconImage(GetNode(), "icon", {.size = {width - 2 * iconMargin, height - 2 * iconMargin}});
    m_button = GetNode().Add<ButtonCom>();
    m_button->SetTinted(false);
    m_button->SetTargetGraphics({m_bg.Get(), m_icon.Get()});
}

void ClassButtonSelectionView::UpdateContents(engine::SpriteRef bg, engine::SpriteRef icon, int32_t classID,
                                              std::function<void(int32_t)> selectionAction) {
    if (!IsInited()) return;
    m_bg->SetSprite(std::move(bg));
    m_icon->SetEnabled(icon != nullptr);
    m_icon->SetSprite(std::move(icon));
    m_classID = classID;
    m_selectionAction = std::move(selectionAction);
    m_button->GetOnClick().RemoveAll();
    m_button->GetOnClick().Add(engine::Delegate<void()>::To<&ClassButtonSelectionView::OnClickButton>(this));
}

void ClassButtonSelectionView::OnClickButton() {
    if (const auto select = m_selectionAction) select(m_classID);
}

void ClassButtonSelectionListView::Init(std::shared_ptr<ViewModels> viewModels, float height) {
    m_viewModels = std::move(viewModels);
    GetNode().GiveRect();
    for (size_t i = 1; m_viewModels && i <= m_viewModels->size(); ++i) {
        engine::Node* button =
            AddIconPart(GetNode(), std::to_string(i), AtCorner(LEFT, {0, 0}, {height, height}));
        m_views.emplace_back(button->Add<ClassButtonSelectionView>());
        m_views.back()->Init(height, height, ICON_MARGIN);
    }
}

void ClassButtonSelectionListView::UpdateContents() {
    if (!m_viewModels) return;
    for (size_t i = 0; i < m_views.size() && i < m_viewModels->size(); ++i) {
        const ClassButtonSelectionViewModel& model = (*m_viewModels)[i];
        if (m_views[i])
            m_views[i]->UpdateContents(model.bg, model.icon, model.classID, model.selectionAction);
    }
}

static const engine::RegisterComponent s_classButtonSelectionView =
    engine::ComponentFields<ClassButtonSelectionView>("ClassButtonSelectionView");
static const engine::RegisterComponent s_classButtonSelectionListView =
    engine::ComponentFields<ClassButtonSelectionListView>("ClassButtonSelectionListView");

}  // namespace game
