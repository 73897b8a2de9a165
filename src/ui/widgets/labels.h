#pragma once
#include <string>

#include "engine/ui/text.h"
#include "ui/base_component.h"

namespace engine {
class Image;
}

namespace game {

// One property and its value on a line, each in its own colour: "Attack   1.2K".
class PropertiesLine : public BaseComponent {
  public:
    // The colours as "#rrggbbaa".
    void SetText(const std::string& property, const std::string& value, const std::string& propertyColor,
                 const std::string& valueColor);
    void SetActivity(bool active) { GetNode().SetActive(active); }
    engine::Text* PropNameText() const { return GetNode().Find<engine::Text>("name"); }
    engine::Text* PropValueText() const { return GetNode().Find<engine::Text>("value"); }
};

// An icon in a frame with a word beside it, on an empty rectangle.
class IconLabel : public BaseComponent {
  public:
    void Init();
    void Init(float iconSize, float labelWidth);

    engine::Image* IconBg() const { return m_iconBg.Get(); }
    engine::Image* Icon() const { return m_icon.Get(); }
    engine::Text* Profession() const { return m_profession.Get(); }

  private:
    engine::Ref<engine::Image> m_iconBg, m_icon;
    engine::Ref<engine::Text> m_profession;
    engine::Ref<engine::Node> m_label;
};

// The class of a hero: its icon on the colour of its kind, and its name.
class ClassLabel : public BaseComponent {
  public:
    // A new label below the parent; nothing without its template.
    static ClassLabel* Produce(engine::Node& parent);
    // Finds the parts of a label that stands on a page already.
    void Prepare();

    void UpdateComponents(int32_t classId);
    void SetText(const std::string& text);

  private:
    engine::Ref<engine::Image> m_classIcon, m_bgIcon;
    engine::Ref<engine::Text> m_classNameText;
};

// A title with a text below it, as high as the text needs.
class DescriptionBlock : public BaseComponent {
  public:
    static DescriptionBlock* GenDescriptionBlock(const std::string& title, const std::string& desc,
                                                 engine::Node& parent);

    void Init(float height, const std::string& title, const std::string& desc);
    void UpdateContent(const std::string& desc);
    engine::Text* Title() const { return GetNode().Find<engine::Text>("title/Text"); }
    engine::Text* Desc() const { return GetNode().Find<engine::Text>("desc"); }
};

}  // namespace game
