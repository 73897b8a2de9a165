#pragma once

namespace engine {
class Node;
}

namespace game {

struct PublicTeam;

// Lets the first hero of a team stand on the place's stage "champion", and on "friend" the pet that keeps him
// company. Who is mirrored looks to the left.
void ShowChampion(const engine::Node& place, const PublicTeam& team, bool isMirrored);

}  // namespace game
