#include "engine/ui/world_graphic.h"

#include "engine/draw/painter.h"
#include "engine/scene/component_type.h"
#include "engine/ui/draw_context.h"
#include "engine/ui/screen.h"

namespace engine {

void WorldGraphic::SetSorting(SortingLayer layer, int order) {
    m_sortingLayer = layer;
    m_sortingOrder = order;
    MarkChanged();
}

void SpriteView::SetSprite(SpriteRef sprite) {
    m_sprite = std::move(sprite);
    MarkChanged();
}

// Whatever a finger may soon drag into sight is made before. What lies further away, such as a map that is
// put aside, costs nothing.
static bool IsNearScreen(const Rect& place) {
    const Vec2 screen = Screen::GetSize();
    return place.Overlaps({-screen.x, -screen.y, 3 * screen.x, 3 * screen.y});
}

Rect SpriteView::GetPictureRect() const {
    const float width = float(m_sprite->width) / PIXELS_PER_UNIT,
                height = float(m_sprite->height) / PIXELS_PER_UNIT;
    return {-width / 2, -height / 2, width, height};
}

void SpriteView::OnDrawWorld(DrawContext& context) {
    const Color color = GetColor(context);
    if (!m_sprite || color.a == 0) return;
    const Transform2 toScreen = GetScreenTransform(context);
    if (!IsNearScreen(Place(toScreen, GetPictureRect()))) return;
    const float scale = ChooseTextureScale(context, toScreen);
    const Rect rect = GetPictureRect();
    const SpriteLook look{.width = std::max(int(std::lround(rect.width * scale)), 1),
                          .height = std::max(int(std::lround(rect.height * scale)), 1)};
    const TextureRef texture = context.painter.GetSprite(m_sprite, look);
    context.painter.Draw(*texture, rect, toScreen, color);
}

Rect TouchArea::GetArea() const {
    const Vec2 corner = m_offset - m_size / 2;
    return {corner.x, corner.y, m_size.x, m_size.y};
}

static const RegisterComponent s_worldGraphic =
    ComponentFields<WorldGraphic, Graphic>()
        .Field("sortingLayer", &WorldGraphic::SetSortingLayer,
               {{"default", SortingLayer::Default}, {"ui", SortingLayer::UI}})
        .Field("order", &WorldGraphic::SetSortingOrder);
static const RegisterComponent s_spriteView =
    ComponentFields<SpriteView, WorldGraphic>("SpriteView").Field("sprite", &SpriteView::SetSprite);
static const RegisterComponent s_sortingGroup = ComponentFields<SortingGroup, WorldGraphic>("SortingGroup");
static const RegisterComponent s_touchArea = ComponentFields<TouchArea, WorldGraphic>("TouchArea")
                                                 .Field("size", &TouchArea::SetSize)
                                                 .Field("offset", &TouchArea::SetOffset);
static const RegisterComponent s_worldRaycaster = ComponentFields<WorldRaycaster>("WorldRaycaster");

}  // namespace engine
