#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/draw/text_layout.h"
#include "ui/base_view.h"

namespace engine {
class Text;
}

namespace game {

class ButtonCom;

// A name and its value side by side, and what pressing them does.
struct PropertyGroupViewModel {
    using PointerAction = std::function<void(engine::PointerEvent&)>;

    int fontSize = 0;
    int leftWidth = 0;
    int rightWidth = 0;
    engine::TextAlignment leftAnchor{};
    engine::TextAlignment rightAnchor{};
    std::string leftContent;
    std::string rightContent;
    engine::Color leftColor;
    engine::Color rightColor;
    PointerAction onPointDownEvent;
    PointerAction onPointUpEvent;
};

class PropertyGroupLabelView : public BaseView {
  public:
    bool IsInited() const { return bool(m_left); }
    // Sizes, fonts and alignments stay those of the first model.
    void Init(const PropertyGroupViewModel& model, int height);
    void UpdateContent(const PropertyGroupViewModel& model);

  private:
    engine::Ref<engine::Text> m_left, m_right;
    engine::Ref<ButtonCom> m_button;
};

// Such pairs in rows of a few columns; every other row lies on a faint stripe.
class PropertyGroupListView : public BaseView {
  public:
    bool IsInited() const { return m_colSize > 0; }
    // The size is that of a row.
    void Init(int width, int height, int colSize);
    void UpdateContent(const std::vector<PropertyGroupViewModel>& viewModels);

  private:
    engine::Node& ShowRow(size_t row);

    std::vector<engine::Ref<PropertyGroupLabelView>> m_views;
    std::vector<engine::Ref<engine::Node>> m_horizontalGroup, m_stripes;  // a stripe for each odd row
    int m_width = 0, m_height = 0, m_colSize = 0;
};

}  // namespace game
