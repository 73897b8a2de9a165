#pragma once
#include <string>

namespace game {

// Tells that the player changes one of his heroes here, whom the rules save once the server has agreed.
void TellHeroNeedsToSave(const void* sender, const std::string& heroId);

}  // namespace game
