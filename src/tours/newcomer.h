#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/trackable.h"

namespace engine {
class Node;
class PointerInput;
struct Vec2;
}  // namespace engine

namespace game {

class Message;

// Plays as somebody does who has never seen the game: where the guide's finger points, then green buttons, red
// dots, what beckons, and the next stage. It shows whether that is enough to get on.
class Newcomer : public engine::Trackable {
  public:
    Newcomer(const engine::PointerInput& pointer, std::function<void(engine::Vec2)> tap,
             std::function<void()> goBack);
    Newcomer(const Newcomer&) = delete;
    ~Newcomer();

    // Does the next thing that the screen offers. While he only watches, he does nothing.
    void Act();
    int GetVictories() const { return m_victories; }
    int GetDefeats() const { return m_defeats; }

  private:
    using Taps = std::map<std::string, int>;  // by path, since the last battle

    void OnFought(Message& message);
    bool WatchFilm();
    bool KeepGems();
    bool LeaveArena();
    bool TurnCard();
    bool FollowGuide();
    bool TapFirst(const std::vector<const engine::Node*>& offers, Taps& taps, int times);
    bool IsOnTop(const engine::Node& node) const;
    // The thing to which a red dot or another mark belongs.
    const engine::Node* FindOwner(const engine::Node& mark) const;
    std::vector<const engine::Node*> FindButtons(std::string_view colour) const;
    std::vector<const engine::Node*> FindAnswers() const;
    std::vector<const engine::Node*> FindWaiting() const;
    std::vector<const engine::Node*> FindWays() const;

    const engine::PointerInput& m_pointer;
    const std::function<void(engine::Vec2)> m_tap;
    const std::function<void()> m_goBack;
    Taps m_tapped, m_pressed;  // dots and ways, and buttons: what leads nowhere is left alone
    int m_victories = 0, m_defeats = 0;
    bool m_hasFoughtElsewhere = false;
};

}  // namespace game
