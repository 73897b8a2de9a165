#pragma once

namespace engine {
class Node;
}

namespace game {

// Closes the page that this node is a part of, also when another one has been opened meanwhile. For a node
// that belongs to no page, the topmost one closes.
void CloseOwnPage(const engine::Node& node);

}  // namespace game
