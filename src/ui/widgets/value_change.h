#pragma once
#include <string>

#include "app/custom_double.h"
#include "engine/scene/tween.h"
#include "ui/base_component.h"

namespace game {

// Stands beside a value and shows for a moment by how much it has changed, so that a player sees at once what
// he has paid for. Changes that follow each other quickly add up.
//   <CanvasGroup alpha="0"/><ValueChange/><Text look="value"/>
// The text may also be its child "Text", before a ground that keeps what lies there from shining through.
class ValueChange : public BaseComponent {
  public:
    // Told each time the value is shown. Another owner's value is no change. The type is that of
    // Util::GetAttributeShowString.
    void Follow(const std::string& owner, CustomDouble value, int showType = 1);

    void OnCreate() override;
    void OnDeactivate() override;

  private:
    void Rise(const std::string& text);

    std::string m_owner;
    CustomDouble m_value;  // as last shown
    CustomDouble m_since;  // before the changes that are still to be seen
    engine::Vec2 m_place;
    engine::TweenHandle m_way;
};

}  // namespace game
