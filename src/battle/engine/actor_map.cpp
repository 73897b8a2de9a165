#include "battle/engine/actor_map.h"

#include "battle/engine/base_actor_model.h"

namespace game {

BaseActorModel* ActorMap::Find(int32_t id) const {
    for (BaseActorModel* actor : m_actors)
        if (actor->GetID() == id) return actor;
    return nullptr;
}

}  // namespace game
