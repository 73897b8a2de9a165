#pragma once

namespace game {

class BattleFieldAIController;

// The base of one group of battle rules. Its .cpp includes "battle_field_ai_controller.h" and reaches the
// other groups through rules().
template <class Group>
class FieldGroup {
  public:
    FieldGroup(const FieldGroup&) = delete;

  protected:
    FieldGroup() = default;
    ~FieldGroup() = default;
    // Defined beside BattleFieldAIController.
    BattleFieldAIController& rules();
};

}  // namespace game
