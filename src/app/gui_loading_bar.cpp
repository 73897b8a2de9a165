/*
 * Draws an endless loading bar by sliding a window over a picture that repeats. Each frame
 * advances the progress by the time passed and asks for a redraw; drawing then turns the progress
 * into one or two pieces of the picture.
 */
#include "app/gui_loading_bar.h"

#include <algorithm>

#include "engine/draw/painter.h"
#include "engine/scene/component_type.h"
#include "engine/scene/engine.h"
#include "engine/ui/draw_context.h"

namespace game {
namespace {

// From the screen's left upper corner, in pixels.
constexpr engine::Rect BAR{10, 90, 186, 44};

const engine::RegisterComponent s_gUILoadingBar =
    engine::ComponentFields<GUILoadingBar, engine::Graphic>("GUILoadingBar")
        .Field("sprite", &GUILoadingBar::loadBarTexture);

}  // namespace

void GUILoadingBar::OnFrame() {
    m_loadBarProgress += engine::Engine::Current().GetDeltaTime() * loadBarSpeed;
    // Subtracting 1 keeps the overshoot, so the motion doesn't jerk: 1.03 goes on at 0.03.
    if (m_loadBarProgress >= 1) m_loadBarProgress -= 1;
    MarkChanged();
}

void GUILoadingBar::OnDraw(engine::DrawContext& context) {
    if (!loadBarTexture) return;
    // The bar is a window on a quarter of the picture, which begins anew where it ends.
    const float width = BAR.width * 2, height = BAR.height * 2;
    const auto texture =
        context.painter.GetSprite(loadBarTexture, {.width = int(width), .height = int(height)});
    if (!texture) return;
    // The bar is placed from the top but drawn from the bottom, so its lower edge is taken from
    // the screen's height.
    const float bottom = float(context.painter.GetHeight()) - BAR.MaxY();
    // The window starts further left as progress grows, so the picture seems to run to the right.
    // At progress 0.25 it starts at 0.75: 0.25 remains up to the picture's end, and the other 0.25
    // comes from its beginning, each 93 pixels wide.
    const float from = 1 - m_loadBarProgress;
    const float toEnd = std::min(0.5f, 1 - from);
    const auto draw = [&](float start, float share, float x) {
        if (share <= 0) return;
        // The whole picture is shifted left so that its part from start on lands at x.
        const engine::Rect whole{x - start * width, bottom, width, height};
        context.painter.Draw(*texture, whole, {}, GetColor(context), {start, 0, share, 0.5f});
    };
    draw(from, toEnd, BAR.x);
    draw(0, 0.5f - toEnd, BAR.x + toEnd * width);
}

}  // namespace game
