#pragma once

namespace game {

// The market's tabs, as they stand there.
enum class MarketTab { Gear, Heroes, Runes, Skins, Glory, Guild, Journeys };

// Leads the player to what he can buy for one thing or another.
void EnterMarket(MarketTab tab);

}  // namespace game
