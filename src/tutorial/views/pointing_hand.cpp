#include "tutorial/views/pointing_hand.h"

#include <cmath>
#include <numbers>

#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/scene/swaying.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen.h"

namespace game {

void PointingHand::PointAt(const engine::Rect& target) {
    constexpr float ROOM = 0.13f;  // of the screen's width
    // Words stand in the middle of a wide button: the finger leaves them readable.
    const bool isWide = target.width > 2 * target.height;
    const engine::Vec2 place = target.Center() + engine::Vec2{isWide ? target.width * 0.36f : 0, 0};
    const engine::Vec2 screen = engine::Screen::GetSize();
    if (const engine::Node* parent = GetNode().GetParent())
        if (const auto local = engine::ScreenToLocal(*parent, place)) GetNode().SetLocalPosition(*local);
    GetNode().SetScale(engine::Vec2{place.x > screen.x * (1 - ROOM) ? -1.f : 1.f,
                                    place.y < screen.x * 2 * ROOM ? -1.f : 1.f});
}

void PointingHand::LateFrameMe() {
    constexpr float SECONDS = 0.9f, WAY = 26;
    engine::Node* hand = GetNode().Find("image");
    if (!hand) return;
    const float phase = float(std::fmod(engine::Engine::Current().GetTime() / SECONDS, 1.0)),
                wave = (1 - std::cos(phase * 2 * std::numbers::pi_v<float>)) / 2;
    const engine::Swaying beckoning;
    hand->SetAnchoredPosition({28 + WAY * wave / 2, -58 - WAY * wave});
}

static const engine::RegisterComponent s_pointingHand = engine::ComponentFields<PointingHand>("PointingHand");

}  // namespace game
