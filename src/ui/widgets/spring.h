#pragma once

namespace engine {
class Node;
}

namespace game {

// Lets a thing that was tapped answer: it gives way and springs back. Whatever has another size than its own,
// or fills the screen, keeps still.
void SpringFromTap(engine::Node& node);
// Lets an amount that has changed catch the eye: it swells and goes back.
void SpringFromChange(engine::Node& node);

}  // namespace game
