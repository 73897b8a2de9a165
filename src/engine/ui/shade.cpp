#include "engine/ui/shade.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "engine/base/static_state.h"
#include "engine/scene/component_type.h"
#include "engine/scene/node.h"
#include "engine/ui/canvas.h"

namespace engine {
namespace {

std::vector<const Shade*> s_shades;
const StaticState s_shadeState(StaticState::OfProcess, s_shades);

// The canvas whose place in the order is the node's own.
Canvas* FindSortedCanvas(const Node& node) {
    for (const Node* above = &node; above; above = above->GetParent())
        if (auto* canvas = above->Get<Canvas>(); canvas && (canvas->IsRoot() || canvas->HasOwnSorting()))
            return canvas;
    return nullptr;
}

// The hindmost is the least: the world lies behind all pages, and what no camera shows before them.
auto GetPlace(const Node& node) {
    Canvas* canvas = FindSortedCanvas(node);
    const bool isPage = canvas && canvas->GetRootCanvas().GetMode() != CanvasMode::World;
    return std::tuple(isPage, isPage && !canvas->FindShowingCamera(),
                      isPage ? canvas->GetSortingLayer() : SortingLayer{},
                      isPage ? canvas->GetSortingOrder() : 0);
}

}  // namespace

bool Shade::Covers(const Node& node) {
    if (s_shades.empty()) return false;
    const auto place = GetPlace(node);
    return std::ranges::any_of(s_shades,
                               [&](const Shade* shade) { return place < GetPlace(shade->GetNode()); });
}

const std::vector<const Shade*>& Shade::GetAll() { return s_shades; }

void Shade::OnActivate() { s_shades.push_back(this); }
void Shade::OnDeactivate() { std::erase(s_shades, this); }

static const RegisterComponent s_shade = ComponentFields<Shade>("Shade");

}  // namespace engine
