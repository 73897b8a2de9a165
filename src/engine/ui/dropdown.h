#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/ui/selectable.h"

namespace engine {

class Template;
class Text;

// One of several options, chosen from a list that opens at a touch and lies above everything until an option
// or anything beside it is touched.
class Dropdown : public Selectable {
  public:
    struct Option {
        std::string text;
        SpriteRef image;
    };

    const std::vector<Option>& GetOptions() const { return m_options; }
    void SetOptions(std::vector<Option> options);
    int GetValue() const { return m_value; }  // -1 without options
    void SetValue(int value);
    Event<int>& GetOnValueChanged() { return m_onValueChanged; }

    bool IsOpen() const { return bool(m_list); }
    void Open();
    void Close();

    // What shows the chosen option.
    void SetLabel(Ref<Text> label);
    void SetIcon(Ref<Image> icon);
    // The opened list, with a child "content" for the options, and one option in it: a button with the
    // children "text", "icon" and "chosen", each of which may be missing.
    void SetListTemplate(std::shared_ptr<const Template> list) { m_listTemplate = std::move(list); }
    void SetItemTemplate(std::shared_ptr<const Template> item) { m_itemTemplate = std::move(item); }

    void OnDeactivate() override;
    void OnPointerClick(PointerEvent& event) override;

  private:
    void ShowChosen();
    void AddItem(Node& content, int index);

    std::vector<Option> m_options;
    int m_value = -1;
    Ref<Text> m_label;
    Ref<Image> m_icon;
    std::shared_ptr<const Template> m_listTemplate;
    std::shared_ptr<const Template> m_itemTemplate;
    Ref<Node> m_list;
    Ref<Node> m_blocker;  // takes the touches beside the list
    Event<int> m_onValueChanged;
};

}  // namespace engine
