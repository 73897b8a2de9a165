#pragma once
#include <string>
#include <vector>

#include "app/custom_double.h"
#include "app/ordered_map.h"
#include "engine/base/event.h"
#include "engine/draw/sprite.h"
#include "ui/base_view.h"

namespace engine {
class IconText;
class Image;
class Text;
struct PointerEvent;
}  // namespace engine

namespace game {

class ButtonCom;

// What the buttons below have in common: an icon and an amount that can be touched, built on an empty
// rectangle.
class CurrencyButtonBase : public BaseComponent {
  public:
    bool IsInited() const { return bool(m_bg); }
    void UpdateContents(const std::string& text);

    engine::Image* bg() const { return m_bg.Get(); }
    engine::Event<>& onClick();
    engine::Event<engine::PointerEvent&>& onPointDown();
    engine::Event<engine::PointerEvent&>& onPointUp();
    bool raycastTarget() const;
    void SetRaycastTarget(bool isTouched);

  protected:
    void Begin(float width, float height);
    // As wide as its picture is at the height that it has.
    void ShowIcon(engine::SpriteRef icon);

    engine::Ref<engine::Image> m_actionImage, m_bg, m_icon;
    engine::Ref<ButtonCom> m_actionButton;
    engine::Ref<engine::Text> m_text;
};

// One currency of the currency bar. A small mark tells what a touch does.
class CurrencyButton : public CurrencyButtonBase {
  public:
    enum class ButtonType : int32_t { None = 0, Add = 1, Get = 2, Spend = 3 };

    void Init(float width, float height) { SetupContents(width, height); }
    void SetupContents(float width, float height);
    using CurrencyButtonBase::UpdateContents;
    // Marks stay once they are shown.
    void UpdateContents(engine::SpriteRef icon, const std::string& text, ButtonType type);

  private:
    engine::Ref<engine::Image> m_iconAdd, m_iconAsk;
};

// One that opens a list.
class CurrencyButtonPulldown : public CurrencyButtonBase {
  public:
    void Init(float width, float height) { SetupContents(width, height); }
    void SetupContents(float width, float height);
    using CurrencyButtonBase::UpdateContents;
    void UpdateContents(engine::SpriteRef icon, const std::string& text, engine::SpriteRef pulldown);

  private:
    engine::Ref<engine::Image> m_pulldown;
};

// A framed square with the amount in its corner.
class ExtendCurrencyButton : public CurrencyButtonBase {
  public:
    void Init(float size) { SetupContents(size); }
    void SetupContents(float size);
    using CurrencyButtonBase::UpdateContents;
    void UpdateContents(engine::SpriteRef icon, const std::string& text);
};

// What something gives, as lines of "icon +amount".
class CurrencyIconWithTextListView : public BaseView {
  public:
    bool isInited() const { return bool(m_layoutGroup); }
    void Init(engine::Vec2 celSize, engine::Vec2 spaceSize, int colSize, int rowSize, int fontSize);
    // Amounts of 0 or less are left out. Lines that aren't needed keep what they say.
    void UpdateContents(const OrderedMap<int32_t, CustomDouble>& price);

  private:
    engine::IconText* AddLine();

    engine::Ref<engine::Node> m_layoutGroup;
    std::vector<engine::Ref<engine::IconText>> m_textList;
    int m_fontSize = 0;
};

}  // namespace game
