#pragma once
#include <cstdint>

namespace game {

// What cameras tell apart. The numbers stand in page templates.
enum class RenderLayer : int { Default = 0, UI = 5, HomeShopUI = 8, LevelMapUI = 9, Battle = 10 };

constexpr uint32_t MaskOf(RenderLayer layer) { return 1u << int(layer); }

}  // namespace game
