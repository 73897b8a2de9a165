#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/base/dice.h"
#include "engine/base/result.h"

namespace engine {
class Node;
class PointerInput;
struct Vec2;
}  // namespace engine

namespace game {

// Taps here and there without understanding anything, twice, too early or two things at once, drags, goes
// back, loses the connection, and puts the phone away at any moment. Whatever he does, the game must go on,
// and lead home again. The log tells each of his deeds, and what he won or paid by it.
class Monkey {
  public:
    struct Hands {
        std::function<void()> runFrame;
        std::function<engine::Result<void>(const std::string& line)> playLine;  // of a tour
    };
    Monkey(engine::PointerInput& pointer, Hands hands);

    void Act();
    // Whether he finds back to the tower, with the phone's key and whatever buttons there are.
    engine::Result<void> GoHome();

  private:
    bool IsHome() const;
    void Do(const std::string& line);
    void TapSomething();
    void Tap(engine::Vec2 point);
    void DragSomewhere();
    engine::Vec2 ChoosePoint();
    void TellWhatHasChanged();
    void TellPages();

    engine::PointerInput& m_pointer;
    const Hands m_hands;
    engine::RandomDice m_dice;
    std::map<std::string, int> m_tapped;  // by path: what is new to him tempts him more
    std::map<int, std::string> m_purse;
    std::string m_deed, m_pages;
};

}  // namespace game
