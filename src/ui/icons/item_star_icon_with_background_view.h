#pragma once
#include "assets/item_star_icon_with_background_view_model.h"
#include "engine/base/geometry.h"
#include "ui/base_view.h"
#include "ui/icons/icon_with_background_view.h"

namespace engine {
class Text;
}  // namespace engine

namespace game {

class StarRow;

// The square icon of one item of any kind: gear, an amount of a currency, a hero, a chest and so on. It looks
// the same on every page. Give it an empty rectangle, call Init() once, and for each model InteractiveEvent()
// and UpdateContents().
class ItemStarIconWithBackgroundView : public BaseActionView {
  public:
    using Model = ItemStarIconWithBackgroundViewModel;

    // Width, height, star size, size of the amount, inset of the background, inset of the picture, and 1 for
    // an icon that can be darkened by a mask.
    void Init(const ViewParameters& parameters) override;
    bool IsInited() const override { return bool(m_iconView); }
    void UpdateContents(const Model& model) override;

    // From now on the view answers touches as the model's kind of item does: see ItemTouch.
    static void InteractiveEvent(const Model& model, BaseActionView& view);
    static IconSuperscriptType GetSuperscriptType(Model::ItemType type);

    engine::Text* CurrencyText() const { return m_currencyText.Get(); }
    engine::Text* CountText() const { return m_countText.Get(); }
    engine::Image* Icon() const { return m_iconView ? m_iconView->icon() : nullptr; }
    void SetIconMargin(float margin) { m_iconMargin = margin; }
    engine::Color OriginIconColor() const { return m_originIconColor; }
    void SetOriginIconColor(engine::Color color) { m_originIconColor = color; }

  private:
    void ShowDetails(bool hasStars, bool hasAmount);
    void SizeAmountPicture(const Model& model);
    engine::Vec2 GetInsetSize() const;
    void SizeInsetPicture();
    void Dim(bool isDim);

    engine::Ref<engine::Text> m_currencyText;
    engine::Ref<StarRow> m_starsText;
    engine::Ref<IconWithBackgroundView> m_iconView;
    engine::Ref<engine::Text> m_countText;
    engine::Ref<engine::Node> m_mask;
    float m_width = 0;
    float m_height = 0;
    float m_iconMargin = 0;
    engine::Color m_originIconColor;  // of the picture while nobody touches it
};

}  // namespace game
