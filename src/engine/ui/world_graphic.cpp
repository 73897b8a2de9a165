#include "engine/ui/world_graphic.h"

#include "engine/draw/painter.h"
#include "engine/scene/component_type.h"
#include "engine/ui/draw_context.h"

namespace engine {
namespace {

std::vector<WorldGraphic*> s_worldGraphics;

}  // namespace

const std::vector<WorldGraphic*>& WorldGraphic::GetAll() { return s_worldGraphics; }
void WorldGraphic::OnActivate() { s_worldGraphics.push_back(this); }
void WorldGraphic::OnDeactivate() { std::erase(s_worldGraphics, this); }

void WorldGraphic::SetSorting(int layer, int order) {
    m_sortingLayer = layer;
    m_sortingOrder = order;
    MarkChanged();
}

void SpriteView::SetSprite(SpriteRef sprite) {
    m_sprite = std::move(sprite);
    MarkChanged();
}

void SpriteView::OnDraw(DrawContext& context) {
    const Color color = GetColor(context);
    if (!m_sprite || color.a == 0) return;
    const float width = float(m_sprite->width) / PIXELS_PER_UNIT,
                height = float(m_sprite->height) / PIXELS_PER_UNIT;
    const Transform2 toScreen = GetScreenTransform(context);
    const float scale = ChooseTextureScale(context, toScreen);
    const SpriteLook look{.width = std::max(int(std::lround(width * scale)), 1),
                          .height = std::max(int(std::lround(height * scale)), 1),
                          .tint = color};
    const TextureRef texture = context.painter.GetSprite(m_sprite, look);
    context.painter.Draw(*texture, {-width / 2, -height / 2, width, height}, toScreen,
                         {255, 255, 255, color.a});
}

static const RegisterComponent s_worldGraphic = ComponentFields<WorldGraphic, Graphic>()
                                                    .Field("sortingLayer", &WorldGraphic::SetSortingLayer)
                                                    .Field("order", &WorldGraphic::SetSortingOrder);
static const RegisterComponent s_spriteView =
    ComponentFields<SpriteView, WorldGraphic>("SpriteView").Field("sprite", &SpriteView::SetSprite);

}  // namespace engine
