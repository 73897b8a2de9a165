#pragma once
#include <string>

namespace game {

struct StoreItemModel;

// Chests have texts of their own, which begin with this; nothing for all other offers. What is in a chest,
// the player learns when it is his.
const char* GetBoxTexts(const StoreItemModel& offer);

// What an offer is called, without the colour of its quality.
std::string GetOfferName(const StoreItemModel& offer);

}  // namespace game
