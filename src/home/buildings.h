#pragma once
#include <cstdint>
#include <functional>
#include <span>

#include "assets/view_item_type.h"
#include "home/door.h"
#include "player/feature_gates.h"

namespace game {

// One of the buildings around the tower: where it leads, and from when on.
struct Building {
    using Gate = bool (FeatureGates::*)() const;

    ViewItemType type;
    const char* node;  // its name on the map
    Place place;
    Gate isOpen = nullptr;                 // nothing: from the start
    const char* closedTip = "";            // tells the player why he can't come in yet
    int32_t closedTipNumber = 0;           // what it names, if it names a number
    int32_t (*findTipNumber)() = nullptr;  // the same where a table decides
    bool hasBottomBar = false;             // whether the bottom bar lies above the page behind it
    bool changesGround = false;            // whether the land below it turns green with the day's steps

    bool IsOpen() const { return !isOpen || (player<FeatureGates>().*isOpen)(); }

    static std::span<const Building> All();
    static const Building* Find(ViewItemType type);

    // A tap on it: leads in, or says why not. True when he has entered.
    bool Visit() const;
};

// Whether something waits for the player in a building. The feature inside declares it in one of its .cpp
// files, and calls BadgeRule::RefreshHome with one of the building's BadgeIDs when the answer changes:
//
//   static const BuildingBadge s_mine(ViewItemType::HomeButton_Rune, [] { return …; });
class BuildingBadge {
  public:
    // A building may have several; its badge shows while any of them says so.
    BuildingBadge(ViewItemType building, std::function<bool()> isShown);

    static bool IsShown(ViewItemType building);
    // Which building a BadgeID is about; None for those that belong to none.
    static ViewItemType FindBuilding(int32_t badgeId);
};

}  // namespace game
