#pragma once
#include <vector>

#include "engine/base/event.h"
#include "engine/base/geometry.h"
#include "engine/scene/node.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class ButtonComTab;

// How a tab looks while it is pressed: its picture darkens, or something of it fades.
enum class TabBarColorState : int { None = 0, Image = 1, Opacity = 2 };

// One tab: a picture and a ButtonComTab on its own node, and a child "Text".
class TabBarItem : public engine::Component {
  public:
    // For tabs that differ in more than their colours.
    virtual void ShowChosen(bool isChosen) { (void)isChosen; }

    engine::Image* bgImage() const;
    engine::Text* titleText() const;
    ButtonComTab* actionButton() const;
    ButtonComTab* buttonComTab() const { return actionButton(); }
};

// A row of tabs of which one is chosen. Its colours are those of the template: the first tab is drawn as the
// chosen one, the others as they look otherwise. No tab is chosen until a page chooses one: bar->Choose(0).
class TabBar : public engine::Component {
  public:
    using SelectEvent = engine::Event<TabBar&, TabBarItem&>;

    // A page adds its own listener and removes only that: the view controller's must stay.
    SelectEvent& onSelect() { return m_onSelect; }
    const std::vector<engine::Ref<TabBarItem>>& tabBarItems();
    // Does what a touch on this tab does, without its sound. Nothing where the bar has no such tab.
    void Choose(size_t index);
    // Which one this is, from 0 on.
    size_t IndexOf(const TabBarItem& item);
    const std::vector<engine::Color>& tabColors() const { return m_tabColors; }
    const std::vector<engine::Color>& tabTextColors() const { return m_tabTextColors; }
    TabBarColorState tabColorState = TabBarColorState::Image;

    void Init();
    void AddButtonListeners();
    void RemoveButtonListeners();
    void OnTabBarItemSelected(TabBarItem& item) { m_onSelect.Invoke(*this, item); }

    void OnCreate() override { tabBarItems(); }  // while they have the template's colours
    // Its tabs keep their listeners while it is away: a page that is shown again is active before its bar,
    // and may choose a tab at once.
    void OnActivate() override { Init(); }
    void OnDestroyed() override { RemoveButtonListeners(); }

  protected:
    // The node whose children are the tabs.
    virtual engine::Node* GetItemsParent() const { return &GetNode(); }
    virtual void ShowPressed(TabBarItem& item, bool isPressed) const;

  private:
    SelectEvent m_onSelect;
    std::vector<engine::Ref<TabBarItem>> m_tabBarItems;
    std::vector<engine::Color> m_tabColors, m_tabTextColors;
};

// A row of tabs that is wider than the screen: its tabs hang below "Viewport/content" of a scroll area.
class ScrollTabBar : public TabBar {
  public:
    // Scrolls so that the tab comes into place.
    void SnapTo(const engine::Node& target);

  protected:
    engine::Node* GetItemsParent() const override;
    void ShowPressed(TabBarItem& item, bool isPressed) const override;
};

// Stands above a bar ("TabBar") and its panels (the children of "Contents" with "content_" in their names)
// and shows the chosen tab's panel.
class TabBarViewController : public engine::Component {
  public:
    TabBar* tabBar();
    engine::Node* contentsRoot() const;
    const std::vector<engine::Ref<engine::Node>>& contents();

    void TabBarDidSelectItem(TabBar& bar, TabBarItem& selected);
    // The tutorial's finger on the second tab.
    void ClickTabForTutorial();

    void OnCreate() override;

  protected:
    virtual const char* GetBarName() const { return "TabBar"; }

  private:
    engine::Ref<TabBar> m_tabBar;
    std::vector<engine::Ref<engine::Node>> m_contents;
};

class ScrollTabBarViewController : public TabBarViewController {
  protected:
    const char* GetBarName() const override { return "ScrollTabBar"; }
};

}  // namespace game
