#pragma once

namespace game {

class BattleModel;

// Explains the rules before the fight, on the first stages where somebody needs it.
class RuleIntroduction {
  public:
    // True when the fight has to wait until the player has seen it.
    static bool Begin(BattleModel& battle);
    static void Complete(BattleModel& battle);
};

}  // namespace game
