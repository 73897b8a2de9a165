#pragma once

namespace engine {
class Node;
struct Vec2;
}  // namespace engine

namespace game {

// Where a finger touches a thing, on the screen: in its middle, or in that of its touch area.
engine::Vec2 GetTouchPlace(const engine::Node& node);

}  // namespace game
