#pragma once
#include <functional>

namespace game {

// The places of the game to which buttons of other screens lead.
enum class Place {
    StepHistory,
    StepsAndBody,  // where steps come from, and the body they are counted for
    Market,
    Guild,
    Tournament,
    RuneMine,
    Events,
    FruitMachine,
    Book,
    Quests,
    Heroes,
    Pets,
    Settings,
    Forum,
    HowToPlay,
    NewcomerGifts,
    Mail,
    InviteCode,
    Pass,
    Team,   // that fights on the map
    Sweep,  // of a stage that was won
    DebugConsole,
};

// The way into a place. Whoever has built the place declares it in one of his .cpp files:
//
//   static const Door s_market(Place::Market, [] { PageManager::OpenPage(PagePaths::Market); });
//
// It stands open: whether the player may come in yet is asked before, by the screen that he comes from.
class Door {
  public:
    Door(Place place, std::function<void()> enter);

    // False when there is nothing behind it yet; then the player hears that it comes soon.
    static bool Enter(Place place);
};

}  // namespace game
