#include "levelmap/views/land_mist.h"

#include <algorithm>

#include "engine/scene/component_type.h"
#include "engine/ui/world_graphic.h"

namespace game {
namespace {

using engine::SpriteView;

constexpr engine::Color CLEAR{255, 255, 255, 255}, DUSK{230, 228, 246, 255};
constexpr float SECONDS = 2.4f, WAY = 5;  // of the clouds, to the side where they hang

}  // namespace

// The land itself, what moves there, and what has come back to it.
std::vector<engine::WorldGraphic*> LandMist::GetScenery() const {
    std::vector<engine::WorldGraphic*> scenery;
    for (const char* part : {"land", "sights", "elements"})
        if (const engine::Node* node = GetNode().GetParent()->Find(part)) node->CollectBelow(scenery, true);
    return scenery;
}

void LandMist::Show(bool isMisty) {
    m_isMisty = isMisty;
    for (engine::WorldGraphic* picture : GetScenery()) picture->SetColor(isMisty ? DUSK : CLEAR);
    for (const auto& side : GetNode().GetChildren()) {
        side->SetActive(isMisty);
        side->SetLocalPosition({0, 0});
        std::vector<SpriteView*> clouds;
        side->CollectBelow(clouds, true);
        for (SpriteView* cloud : clouds) cloud->SetAlpha(1);
    }
}

engine::Routine LandMist::Lift() {
    Show(true);
    m_lifting.clear();
    for (engine::WorldGraphic* picture : GetScenery())
        m_lifting.push_back(engine::TweenColor(*picture, CLEAR, SECONDS).Play());
    float way = -WAY;  // the left side comes first
    for (const auto& side : GetNode().GetChildren()) {
        m_lifting.push_back(engine::Tween::MoveLocal(*side, {std::exchange(way, WAY), 0}, SECONDS)
                                .With(engine::Ease::InQuad)
                                .Play());
        std::vector<SpriteView*> clouds;
        side->CollectBelow(clouds, true);
        for (SpriteView* cloud : clouds)
            m_lifting.push_back(engine::TweenAlpha(*cloud, 0, SECONDS).With(engine::Ease::InQuad).Play());
    }
    co_await engine::Until([this] { return std::ranges::all_of(m_lifting, &engine::TweenHandle::IsDone); });
    Show(false);
}

void LandMist::Hurry() {
    for (const engine::TweenHandle& lifting : m_lifting) lifting.Complete();
}

static const engine::RegisterComponent s_landMist = engine::ComponentFields<LandMist>("LandMist");

}  // namespace game
