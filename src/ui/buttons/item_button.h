#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/badge_type.h"
#include "assets/view_item_type.h"
#include "engine/base/event.h"
#include "engine/draw/sprite.h"
#include "ui/base_component.h"

namespace engine {
class Image;
}

namespace game {

class ButtonCom;
class IBadgeCom;

// A square picture with a ground and a badge, built on an empty rectangle: the buttons around the home screen
// and the level map. Those with a title or a shadow derive from it.
class ItemButton : public BaseComponent {
  public:
    // The base shows no title.
    virtual void Init(float width, float height, BadgeType type, const engine::Edges& iconOffset = {},
                      const std::string& title = "", bool badgeLeft = false);
    void UpdateContents(engine::SpriteRef icon, engine::SpriteRef bg);

    engine::Event<>& onClick();
    engine::Image* bg() const { return m_bg.Get(); }
    engine::Image* icon() const { return m_icon.Get(); }
    IBadgeCom* badge() const;

  private:
    void CreateBadge(BadgeType type, engine::Vec2 size, bool isLeft);

    engine::Ref<ButtonCom> m_actionButton;
    engine::Ref<engine::Image> m_bg, m_icon;
    engine::Ref<engine::Node> m_badge;
};

// A row of such buttons, one for each type, of which the last clicked one stands out.
class ItemButtonsBar : public BaseComponent {
  public:
    struct Look {
        float itemButtonWidth = 0;
        float itemButtonHeight = 0;
        float itemButtonSpace = 0;
        engine::SpriteRef bgSprite;  // without either ground the buttons have none
        engine::SpriteRef bgSelectedSprite;
        engine::Edges iconOffset = {};
    };

    std::function<void(ViewItemType)> onClick;

    // T is the kind of button to make.
    template <class T = ItemButton>
    void Init(std::vector<ViewItemType> itemTypes, Look look,
              const std::vector<std::string>& itemTitles = {}) {
        Begin(std::move(itemTypes), std::move(look));
        for (size_t i = 0; i < m_types.size(); ++i)
            SetupButton(*AddPlace(i)->template Add<T>(), i, i < itemTitles.size() ? itemTitles[i] : "");
    }

    void OnButtonClicked(ViewItemType buttonType);
    void AutoClickItemButton(ViewItemType type) { OnButtonClicked(type); }
    ViewItemType activeButtonType() const { return m_activeButtonType; }
    // Nothing for a type that the bar doesn't have, or for a button of another kind.
    template <class T = ItemButton>
    T* GetButton(ViewItemType buttonType) const {
        const auto button = m_buttons.find(buttonType);
        return button == m_buttons.end() ? nullptr : dynamic_cast<T*>(button->second.Get());
    }

  private:
    void Begin(std::vector<ViewItemType> itemTypes, Look look);
    engine::Node* AddPlace(size_t index);
    void SetupButton(ItemButton& button, size_t index, const std::string& title);

    std::vector<ViewItemType> m_types;
    Look m_look;
    std::map<ViewItemType, engine::Ref<ItemButton>> m_buttons;
    ViewItemType m_activeButtonType = ViewItemType::None;
};

}  // namespace game
