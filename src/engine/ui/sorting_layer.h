#pragma once

namespace engine {

// What lies on a higher layer covers all of a lower one. Canvases before a camera lie on that of the UI.
enum class SortingLayer { Default, UI };

}  // namespace engine
