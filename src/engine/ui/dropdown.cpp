#include "engine/ui/dropdown.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene.h"
#include "engine/scene/template.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layouts.h"
#include "engine/ui/text.h"

namespace engine {
namespace {

constexpr int ABOVE_EVERYTHING = 30000;

void RaiseAboveEverything(Node& node, int order) {
    auto* canvas = node.Add<Canvas>();
    canvas->SetOwnSorting(true);
    canvas->SetSortingOrder(order);
    node.Add<Raycaster>();
}

// Brings a place of a long column, 0 at its top and 1 at its end, to the middle of its view.
void ScrollTo(float share, Node& column) {
    const float height = GetPreferredSize(column).y, view = column.GetParent()->GetHeight();
    const float scrolled = std::clamp(height * share - view / 2, 0.0f, std::max(height - view, 0.0f));
    column.SetAnchoredPosition({column.GetAnchoredPosition().x, scrolled});
}

}  // namespace

void Dropdown::SetOptions(std::vector<Option> options) {
    Close();
    m_options = std::move(options);
    m_value = std::clamp(m_value, m_options.empty() ? -1 : 0, int(m_options.size()) - 1);
    ShowChosen();
}

void Dropdown::SetValue(int value) {
    if (value < 0 || value >= int(m_options.size()) || value == m_value) return;
    m_value = value;
    ShowChosen();
    m_onValueChanged.Invoke(value);
}

void Dropdown::SetLabel(Ref<Text> label) {
    m_label = label;
    ShowChosen();
}

void Dropdown::SetIcon(Ref<Image> icon) {
    m_icon = icon;
    ShowChosen();
}

void Dropdown::ShowChosen() {
    const Option chosen = m_value < 0 ? Option{} : m_options[size_t(m_value)];
    if (m_label) m_label->SetText(chosen.text);
    if (!m_icon) return;
    m_icon->SetSprite(chosen.image);
    m_icon->GetNode().SetActive(bool(chosen.image));
}

void Dropdown::OnPointerClick(PointerEvent&) { Open(); }

void Dropdown::OnDeactivate() {
    Close();
    Selectable::OnDeactivate();
}

void Dropdown::Open() {
    Canvas* canvas = FindCanvas(GetNode());
    if (IsOpen() || !IsActive() || !IsInteractable() || m_options.empty() || !canvas) return;
    if (!m_listTemplate || !m_itemTemplate) {
        LogWarning(fmt::format("{}: no templates for the dropdown's list", GetNode().GetPath()));
        return;
    }
    Node* blocker = canvas->GetRootCanvas().GetNode().CreateChild("Blocker");
    m_blocker = Ref<Node>(blocker);
    blocker->SetAnchors({0, 0}, {1, 1});
    blocker->SetSizeDelta({0, 0});
    RaiseAboveEverything(*blocker, ABOVE_EVERYTHING);
    blocker->Add<Image>()->SetAlpha(0);
    blocker->Add<Button>()->GetOnClick().Add(Delegate<void()>::To<&Dropdown::Close>(this));

    Node* list = m_listTemplate->Instantiate(&GetNode());
    m_list = Ref<Node>(list);
    list->SetName("Dropdown List");
    RaiseAboveEverything(*list, ABOVE_EVERYTHING + 1);
    Node* content = list->Find("content");
    for (int i = 0; i < int(m_options.size()); ++i) AddItem(content ? *content : *list, i);
    // As high as its options need, and no higher than it was drawn.
    GetNode().GetScene().UpdateLayout();
    if (!content) return;
    const float frame = list->GetHeight() - (content->GetParent() ? content->GetParent()->GetHeight() : 0);
    const float wished = GetPreferredSize(*content).y + frame;
    if (wished < list->GetHeight())
        list->SetSizeDelta({list->GetSizeDelta().x, list->GetSizeDelta().y + wished - list->GetHeight()});
    if (m_value >= 0) ScrollTo((float(m_value) + 0.5f) / float(m_options.size()), *content);
}

void Dropdown::AddItem(Node& content, int index) {
    const Option& option = m_options[size_t(index)];
    Node* item = m_itemTemplate->Instantiate(&content);
    item->SetName(fmt::format("Item {}: {}", index, option.text));
    if (auto* text = item->Find<Text>("text")) text->SetText(option.text);
    if (auto* icon = item->Find<Image>("icon")) {
        icon->SetSprite(option.image);
        icon->GetNode().SetActive(bool(option.image));
    }
    if (Node* mark = item->Find("chosen")) mark->SetActive(index == m_value);
    item->GetOrAdd<Button>()->GetOnClick().Add([self = Ref<Dropdown>(this), index] {
        if (!self) return;
        self->Close();
        self->SetValue(index);
    });
}

void Dropdown::Close() {
    if (m_blocker) m_blocker->Destroy();
    if (m_list) m_list->Destroy();
    m_blocker = {};
    m_list = {};
}

static const RegisterComponent s_dropdown = ComponentFields<Dropdown, Selectable>("Dropdown")
                                                .Field("label", &Dropdown::SetLabel)
                                                .Field("icon", &Dropdown::SetIcon)
                                                .Field("list", &Dropdown::SetListTemplate)
                                                .Field("item", &Dropdown::SetItemTemplate);

}  // namespace engine
