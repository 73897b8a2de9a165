#pragma once
#include <functional>
#include <string>

namespace engine {
struct PointerEvent;
}

namespace game {

class ButtonCom;

// Explains a part of a page for as long as a finger rests on it. Whatever the button told before when it was
// held, it tells no more.
void ShowTipWhileHeld(ButtonCom& button, std::function<void(const engine::PointerEvent&)> show);
// With two texts by their keys.
void ShowTipWhileHeld(ButtonCom& button, std::string titleKey, std::string descriptionKey);

}  // namespace game
