#include "ui/tips/toast_place.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "app/app_device.h"
#include "engine/draw/draw_list.h"
#include "engine/input/pointer.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/scene.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/draw_context.h"
#include "engine/ui/image.h"
#include "engine/ui/scene_view.h"
#include "engine/ui/screen.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "engine/ui/text_lines.h"
#include "engine/ui/world_graphic.h"
#include "ui/base_page.h"
#include "ui/page_manager.h"

namespace game {
namespace {

using engine::Node;
using engine::Rect;
using engine::Vec2;

// How much it matters that a thing stays free, for each of its square units.
constexpr float VITAL = 100, WORDS = 1, BUTTON = 0.4f;
constexpr float DISTANCE = 6;  // for each unit from the usual place

struct Thing {
    Rect place;  // on the toast's page
    float weight;
};

float GetArea(const Rect& rect) { return std::max(rect.width, 0.0f) * std::max(rect.height, 0.0f); }

bool IsToast(const Node& node) {
    const auto* page = node.GetInParents<BasePage>();
    return page && PageManager::IsTinyTipsPage(page->GetPagePath());
}

// Title ribbons and green buttons are the same on all pages.
bool IsVital(const engine::Graphic& graphic) {
    const auto* image = dynamic_cast<const engine::Image*>(&graphic);
    const engine::SpriteRef sprite = image ? image->GetSprite() : nullptr;
    return sprite && (sprite->name.starts_with("title_ribbon") || sprite->name == "btn_common_green");
}

// What can be seen and lies on no page that a pop-up shades.
class SeenThings {
  public:
    explicit SeenThings(const Node& page) {
        auto* canvas = page.GetInParents<engine::Canvas>();
        m_toPage = (canvas->GetWorldToScreen() * page.GetWorldTransform()).Inverse();
        const Vec2 screen = page.GetSize();
        m_area = screen.x * screen.y;
        m_finger = m_toPage.Apply(engine::Engine::Current().GetPointer().GetPosition());
        AddSigns({0, 0, engine::Screen::GetSize().x, engine::Screen::GetSize().y});
        engine::Scene& scene = engine::Engine::Current().GetScene();
        for (const engine::Camera* camera : engine::Camera::GetAll())
            if (const auto* raycaster = camera->GetNode().Get<engine::WorldRaycaster>();
                raycaster && raycaster->IsActive())
                AddDiscs(scene, *camera);
        const engine::SceneView view(scene);
        for (const engine::SeenGraphic& seen : view.ListPages()) Add(seen);
        constexpr float FINGER = 48;
        if (GetArea(m_tapped) == 0)
            m_tapped = {m_finger.x - FINGER, m_finger.y - FINGER, 2 * FINGER, 2 * FINGER};
        m_things.push_back({m_tapped, VITAL});
    }
    const std::vector<Thing>& Get() const { return m_things; }

  private:
    // What hangs in the world, such as the names of buildings, lies behind all pages.
    void AddSigns(const Rect& screen) {
        for (engine::Canvas* canvas : engine::Canvas::GetAll()) {
            if (canvas->GetMode() != engine::CanvasMode::World) continue;
            std::vector<engine::Graphic*> parts;
            canvas->GetNode().CollectBelow(parts);
            for (engine::Graphic* part : parts)
                if (part->GetNode().IsActiveInTree())
                    Add({.graphic = part, .worldToScreen = canvas->GetWorldToScreen(), .window = screen});
        }
    }
    // What is as small as a button there is one, such as the disc of a stage.
    void AddDiscs(const engine::Scene& scene, const engine::Camera& camera) {
        std::vector<engine::TouchArea*> areas;
        for (const auto& root : scene.GetRoots()) root->CollectBelow(areas);
        for (const engine::TouchArea* area : areas) {
            const Node& node = area->GetNode();
            if (!(camera.GetLayers() & 1u << node.GetLayer())) continue;
            const engine::Transform2 toScreen = camera.GetWorldToScreen() * node.GetWorldTransform();
            const Rect place = engine::Place(m_toPage, engine::Place(toScreen, area->GetArea()));
            if (GetArea(place) < m_area / 50) AddButton(place);
        }
    }
    void AddButton(const Rect& place) {
        m_things.push_back({place, BUTTON});
        if (place.Contains(m_finger)) m_tapped = place;
    }
    void Add(const engine::SeenGraphic& seen) {
        const Node& node = seen.graphic->GetNode();
        if (IsToast(node)) return;
        const engine::Transform2 toScreen = seen.worldToScreen * node.GetWorldTransform();
        const auto place = [&](const Rect& rect) {
            return engine::Place(m_toPage, engine::Cut(rect, seen.window));
        };
        const Rect whole = place(engine::Place(toScreen, node.GetRect()));
        const bool isButton = seen.isTouchable && seen.graphic->IsTouchTarget();
        if (isButton && GetArea(whole) > 0.95f * m_area) {  // the shade below a pop-up
            m_things.clear();
            m_tapped = {};
        }
        if (seen.alpha * seen.graphic->GetAlpha() < 0.1f) return;
        if (const auto* text = dynamic_cast<const engine::Text*>(seen.graphic))
            for (const Rect& line : engine::GetTextLines(*text, toScreen))
                m_things.push_back({place(line), WORDS});
        if (IsVital(*seen.graphic)) m_things.push_back({whole, VITAL});
        if (isButton && node.Get<engine::Selectable>() && GetArea(whole) <= m_area / 5) AddButton(whole);
    }

    engine::Transform2 m_toPage;
    float m_area = 0;
    Vec2 m_finger;
    Rect m_tapped;
    std::vector<Thing> m_things;
};

}  // namespace

float ToastPlace::Find(const Node& page, Vec2 size, float usualHeight, float rise) {
    constexpr float STEP = 8, HEAD = 80, NOTCH = 60, FOOT = 120;  // currencies and tabs
    const Rect screen = page.GetRect();
    const SeenThings seen(page);
    const auto getPrice = [&](float height) {
        const Rect rest{screen.Center().x - size.x / 2, screen.MaxY() - height - size.y / 2, size.x, size.y};
        const Rect way{rest.x, rest.y - rise, rest.width, rest.height + rise};
        float price = std::abs(height - usualHeight) * DISTANCE;
        for (const Thing& thing : seen.Get())
            price += thing.weight * GetArea(engine::Cut(thing.place, thing.weight == VITAL ? way : rest));
        return price;
    };
    float best = usualHeight, lowest = getPrice(usualHeight);
    const float top = HEAD + (AppDevice::IsIPhoneX() ? NOTCH : 0) + size.y / 2;
    for (float height = top; height + rise + size.y / 2 < screen.height - FOOT; height += STEP)
        if (const float price = getPrice(height); price < lowest) {
            best = height;
            lowest = price;
        }
    return best;
}

}  // namespace game
