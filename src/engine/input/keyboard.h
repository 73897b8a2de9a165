#pragma once
#include <string>

#include "engine/base/event.h"

namespace engine {

// Keys that the game names; all others only count as "some key".
enum class Key { Other, Back, Enter, Backspace, Delete, Left, Right, Home, End, Walk };

// The keyboard, and the phone's back button.
class KeyboardInput {
  public:
    // --- fed by the window, or by a test
    void Press(Key key) { m_onKey.Invoke(key); }
    void Type(const std::string& text) { m_onText.Invoke(text); }

    Event<Key>& GetOnKey() { return m_onKey; }
    Event<const std::string&>& GetOnText() { return m_onText; }  // what was written, as whole characters

    // Whether a text field waits for text: the phone then shows its keys.
    void SetTextWanted(bool isWanted);
    bool IsTextWanted() const { return m_isTextWanted; }

  private:
    Event<Key> m_onKey;
    Event<const std::string&> m_onText;
    bool m_isTextWanted = false;
};

}  // namespace engine
