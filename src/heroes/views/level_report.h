#pragma once
#include <functional>
#include <string>

namespace game {

// The player raises a hero or a piece of gear press by press. Only when he turns to something else is it
// saved, and the server told its last level: once, however often he pressed.
class LevelReport {
  public:
    // Saves what waits for it, and tells the server about the one with this id.
    using Action = std::function<void(const std::string& id)>;
    explicit LevelReport(Action action) : m_action(std::move(action)) {}

    void Note(const std::string& id) {
        if (m_id != id) Send();
        m_id = id;
    }
    void Send() {
        if (!m_id.empty()) m_action(std::exchange(m_id, ""));
    }

  private:
    Action m_action;
    std::string m_id;  // empty while there is nothing to tell
};

}  // namespace game
