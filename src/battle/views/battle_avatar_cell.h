#pragma once
#include <functional>

#include "engine/draw/sprite.h"
#include "ui/base_view.h"

namespace game {

// A hero's face at the edge of the battle: whether he still stands, and what his skill waits for.
class BattleAvatarCell : public BaseView {
  public:
    struct Model {
        int32_t actorId = 0;
        engine::SpriteRef icon;
        engine::SpriteRef skill;  // that is ready, and waits for the player's choice
        int32_t wait = 0;         // turns until he has one again; 0 shows none
        bool hasFallen = false;
        std::function<void()> clickAction;
    };
    void UpdateContent(const Model& model);
};

}  // namespace game
