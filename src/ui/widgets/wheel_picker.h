#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/event.h"
#include "engine/scene/tween.h"
#include "ui/base_component.h"

namespace engine {
class Template;
}

namespace game {

// A wheel of rows of which the player chooses the one in the middle: he turns it, or touches another row.
// However many rows there are, only those in sight exist. In a template:
//
//   <Node size="150 192">
//       <Image color="#ffffff00"/><Mask/><WheelPicker row="ab_ui/Health/PickerNumber" length="64"/>
//   </Node>
class WheelPicker : public BaseComponent {
  public:
    using Fill = std::function<void(engine::Node& row, int index)>;

    std::shared_ptr<const engine::Template> row;
    float length = 64;   // of a row, along the wheel
    float smallest = 1;  // how large the rows beside the chosen one are
    bool isSideways = false;
    // The first and the last row stay at the edges: the chosen one leaves the middle near them. Few rows
    // stand at the end.
    bool isFilled = false;

    void Show(int count, Fill fill);
    // Rows of one text each, which is on the row itself.
    void Show(const std::vector<std::string>& texts);
    // Fills all rows anew.
    void Redraw();
    // -1 without any rows.
    int GetSelected() const { return m_selected; }
    // A row that isn't there gives the nearest one.
    void ScrollTo(int index, bool isAnimated);
    // The player has chosen another row. What the game chooses isn't told.
    engine::Event<int>& OnSelect() { return m_onSelect; }

    void OnLateFrame() override;
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent& event) override;

  private:
    static constexpr int NONE = -1;
    struct Row {
        engine::Ref<engine::Node> node;
        int index = NONE;
    };

    float GetRoom() const;
    float GetMiddle() const;  // the row that is there
    // Where a finger is, in rows from the middle.
    float GetFinger(engine::Vec2 screenPoint) const;
    void Turn(float place);
    void PlaceRows();
    Row& TakeRow(int index);
    void Choose(float place);

    std::vector<Row> m_rows;
    Fill m_fill;
    int m_count = 0;
    int m_selected = NONE;
    float m_place = 0;  // the row that is chosen, with a share of the next one
    float m_room = 0;   // for which the rows were placed
    engine::TweenHandle m_turning;
    engine::Event<int> m_onSelect;

    bool m_isDragging = false;
    float m_placeAtPress = 0;
    float m_fingerAtPress = 0;
    float m_placeBefore = 0;  // a frame ago
    float m_speed = 0;        // rows per second
};

}  // namespace game
