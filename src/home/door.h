#pragma once
#include <functional>

#include "app/item_map.h"

namespace game {

// The places of the game to which buttons of other screens lead.
enum class Place {
    StepHistory,
    StepsAndBody,  // where steps come from, and the body they are counted for
    HealthMap,     // the land of everything healthy
    Market,        // "MarketIndex": its tab
    Guild,
    Tournament,
    RuneMine,
    Events,
    DarkRush,  // Identifies::DARK_RUSH_DATA: its stages, as the server has just told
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
    Team,  // that fights on the map
    GearBag,
    GearDetail,  // "GEAR_MODEL_LIST": the piece, "HERO_UUID": who wears it
    GearChoice,  // for a hero's place: Identifies::GEAR_BAR_LOCATION and GEAR_OWNED_ID
    RuneBag,
    RuneChoice,  // for a hero's slot: Identifies::RUNE_SELECT_TARGET_HERO_UUID and so on
    DebugConsole,
};

// The way into a place. Whoever has built the place declares it in one of his .cpp files:
//
//   static const Door s_market(Place::Market, [] { PageManager::OpenPage(PagePaths::Market); });
//
// It stands open: whether the player may come in yet is asked before, by the screen that he comes from. That
// may also say where inside he wants to go: a place that knows such parameters takes them.
class Door {
  public:
    using Enterer = std::function<void(const ItemMap& params)>;
    Door(Place place, std::function<void()> enter);
    Door(Place place, Enterer enter);

    // False when there is nothing behind it yet; then the player hears that it comes soon.
    static bool Enter(Place place, const ItemMap& params = {});
};

}  // namespace game
