#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "ui/base_view.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

struct IconTextSizeFitterViewModel {
    engine::SpriteRef iconSprite;
    std::optional<std::string> textString;  // an empty one is shown as such
    int fontSize = 20;
    float iconTextSpace = 5;
};

// An icon and a text behind it, as wide as the two need.
class IconTextSizeFitterView : public BaseView {
  public:
    void Init(float height, float iconTextSpace);
    bool IsInited() const { return bool(m_icon); }

    const IconTextSizeFitterViewModel& model() const { return m_model; }
    void SetModel(IconTextSizeFitterViewModel model);
    void SetTextColor(engine::Color color);

    // Changes nothing without an icon or a text.
    void UpdateContents(const engine::SpriteRef& icon, const std::optional<std::string>& text, int fontSize);
    float GetPreferedWidth() const;

  private:
    float GetIconWidth(const engine::SpriteRef& icon) const;

    engine::Ref<engine::Image> m_icon;
    engine::Ref<engine::Text> m_text;
    IconTextSizeFitterViewModel m_model;
};

// Several of them in a row.
class IconTextListSizeFitterView : public BaseView {
  public:
    using Models = std::shared_ptr<const std::vector<IconTextSizeFitterViewModel>>;

    void Init(Models viewModels, float height, float space, float iconTextSpace);
    bool IsInited() const { return m_viewModels && !m_viewModels->empty() && !m_views.empty(); }
    // For the list that it was built with; any other changes nothing.
    void UpdateContents(const Models& viewModels);
    float GetPreferedWidth() const;

  private:
    void LayOut();

    Models m_viewModels;
    std::vector<engine::Ref<IconTextSizeFitterView>> m_views;
    float m_space = 5;
};

}  // namespace game
