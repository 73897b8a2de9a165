#include "ui/tabs/tab_bar.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/scene.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

using engine::Color;
using engine::Node;
using engine::Ref;

constexpr Color WHITE{255, 255, 255, 255};
constexpr Color GREY{128, 128, 128, 255};
constexpr float FADED = 0.5f;

void SetColor(engine::Graphic* graphic, Color color) {
    if (graphic) graphic->SetColor(color);
}

Color GetColor(const engine::Graphic* graphic) { return graphic ? graphic->GetColor() : WHITE; }

}  // namespace

engine::Image* TabBarItem::bgImage() const { return GetNode().Get<engine::Image>(); }
engine::Text* TabBarItem::titleText() const { return GetNode().Find<engine::Text>("Text"); }
ButtonComTab* TabBarItem::actionButton() const { return GetNode().Get<ButtonComTab>(); }

// ------------------------------------------------------------------------------------------------------ bar

const std::vector<Ref<TabBarItem>>& TabBar::tabBarItems() {
    const Node* parent = m_tabBarItems.empty() ? GetItemsParent() : nullptr;
    if (!parent) return m_tabBarItems;
    for (const auto& child : parent->GetChildren()) {
        auto* item = child->Get<TabBarItem>();
        if (!item || !item->actionButton()) {
            engine::LogWarning(fmt::format("{} is no tab", child->GetPath()));
            continue;
        }
        m_tabBarItems.emplace_back(item);
        m_tabColors.push_back(GetColor(item->bgImage()));
        m_tabTextColors.push_back(GetColor(item->titleText()));
    }
    return m_tabBarItems;
}

void TabBar::Choose(size_t index) {
    if (index < tabBarItems().size() && m_tabBarItems[index])
        m_tabBarItems[index]->actionButton()->OnPointerClickWithoutSounds();
}

size_t TabBar::IndexOf(const TabBarItem& item) {
    return size_t(std::ranges::find(tabBarItems(), &item, &Ref<TabBarItem>::Get) - m_tabBarItems.begin());
}

void TabBar::Init() {
    RemoveButtonListeners();
    AddButtonListeners();
}

void TabBar::AddButtonListeners() {
    for (const Ref<TabBarItem>& item : tabBarItems()) {
        if (!item) continue;
        ButtonComTab& button = *item->actionButton();
        button.GetOnClick().Add([this, item] { OnTabBarItemSelected(*item); });
        const auto show = [this, item](bool isPressed) {
            if (item->buttonComTab()->IsInteractable()) ShowPressed(*item, isPressed);
        };
        button.onPointDown().Add([show](engine::PointerEvent&) { show(true); });
        button.onPointUp().Add([show](engine::PointerEvent&) { show(false); });
    }
}

void TabBar::RemoveButtonListeners() {
    for (const Ref<TabBarItem>& item : m_tabBarItems) {
        ButtonComTab* button = item ? item->actionButton() : nullptr;
        if (!button) continue;
        button->GetOnClick().RemoveAll();
        button->onPointDown().RemoveAll();
        button->onPointUp().RemoveAll();
    }
}

void TabBar::ShowPressed(TabBarItem& item, bool isPressed) const {
    if (tabColorState == TabBarColorState::Image) SetColor(item.bgImage(), isPressed ? GREY : WHITE);
    if (tabColorState == TabBarColorState::Opacity)
        SetColor(item.bgImage(), WHITE.WithAlpha(isPressed ? FADED : 1));
}

Node* ScrollTabBar::GetItemsParent() const { return GetNode().Find("Viewport/content"); }

void ScrollTabBar::ShowPressed(TabBarItem& item, bool isPressed) const {
    if (tabColorState == TabBarColorState::Image) SetColor(item.bgImage(), isPressed ? GREY : WHITE);
    if (tabColorState == TabBarColorState::Opacity) SetColor(item.titleText(), isPressed ? GREY : WHITE);
}

void ScrollTabBar::SnapTo(const Node& target) {
    GetNode().GetScene().UpdateLayout();
    Node* content = GetItemsParent();
    if (!content) return;
    const float way = content->PointTo(GetNode(), {0, 0}).x - target.PointTo(GetNode(), {0, 0}).x;
    content->SetAnchoredPosition({way + target.GetSizeDelta().x / 2, content->GetAnchoredPosition().y});
}

// ------------------------------------------------------------------------------------------ view controller

// Whoever asks for the bar may listen to it, but only after the controller: pages change what it coloured.
TabBar* TabBarViewController::tabBar() {
    if (m_tabBar) return m_tabBar.Get();
    m_tabBar = GetNode().Find<TabBar>(GetBarName());
    if (!m_tabBar) return nullptr;
    m_tabBar->Init();
    m_tabBar->onSelect().Add(
        TabBar::SelectEvent::Listener::To<&TabBarViewController::TabBarDidSelectItem>(this));
    return m_tabBar.Get();
}

Node* TabBarViewController::contentsRoot() const { return GetNode().Find("Contents"); }

const std::vector<Ref<Node>>& TabBarViewController::contents() {
    const Node* parent = m_contents.empty() ? contentsRoot() : nullptr;
    if (parent)
        for (const auto& child : parent->GetChildren())
            if (child->GetName().find("content_") != std::string::npos) m_contents.emplace_back(child.get());
    return m_contents;
}

void TabBarViewController::OnCreate() {
    if (!tabBar()) engine::LogWarning(fmt::format("{} has no {}", GetNode().GetPath(), GetBarName()));
}

// The chosen tab wears the colours of the template's first one; the others take the rest in their order.
void TabBarViewController::TabBarDidSelectItem(TabBar& bar, TabBarItem& selected) {
    const std::vector<Color>&colors = bar.tabColors(), &textColors = bar.tabTextColors();
    size_t next = 1;
    for (size_t i = 0; i < bar.tabBarItems().size() && i < colors.size(); ++i) {
        TabBarItem* item = bar.tabBarItems()[i].Get();
        if (!item) continue;
        const bool isSelected = item == &selected;
        const size_t color = isSelected ? 0 : std::min(next++, colors.size() - 1);
        SetColor(item->bgImage(), colors[color]);
        SetColor(item->titleText(), textColors[color]);
        item->actionButton()->SetInteractable(!isSelected);
        item->ShowChosen(isSelected);
        if (i < contents().size() && contents()[i]) contents()[i]->SetActive(isSelected);
    }
}

void TabBarViewController::ClickTabForTutorial() {
    if (TabBar* bar = tabBar(); bar && bar->tabBarItems().size() > 1 && bar->tabBarItems()[1])
        engine::PointerInput::Click(bar->tabBarItems()[1]->GetNode());
}

static const engine::RegisterComponent s_tabBarItem = engine::ComponentFields<TabBarItem>("TabBarItem");
static const engine::RegisterComponent s_tabBar = engine::ComponentFields<TabBar>("TabBar");
static const engine::RegisterComponent s_scrollTabBar = engine::ComponentFields<ScrollTabBar>("ScrollTabBar");
static const engine::RegisterComponent s_tabBarViewController =
    engine::ComponentFields<TabBarViewController>("TabBarViewController");
static const engine::RegisterComponent s_scrollTabBarViewController =
    engine::ComponentFields<ScrollTabBarViewController>("ScrollTabBarViewController");

}  // namespace game
