#pragma once
#include <memory>

#include "battle/engine/base_actor_model.h"

namespace game {

class BattleField;
struct HeroModel;
struct PetAttriteModelManager;

// A hero on the field: the player's own, or another's.
class UserActorModel : public BaseActorModel {
  public:
    enum class Skills { Own, None };

    // Puts him there, with the next id. Nothing for a hero whom the tables don't know any more; he is logged.
    static UserActorModel* Add(BattleField& battle, std::shared_ptr<const HeroModel> hero,
                               int32_t slotPosition, ActorGroup group, const PetAttriteModelManager& pets,
                               Skills skills = Skills::Own);

    const HeroModel& Hero() const { return *m_heroModel; }

  private:
    UserActorModel(int32_t id, ActorData data, BattleField& battle, std::shared_ptr<const HeroModel> hero);

    std::shared_ptr<const HeroModel> m_heroModel;
};

}  // namespace game
