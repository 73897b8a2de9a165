#include "ui/pager/horizontal_skip_slide_scroll.h"

#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/ui/canvas.h"
#include "ui/icons/icon_parts.h"

namespace game {
namespace {

using engine::Node;
using engine::Vec2;

constexpr float SLIDE_SECONDS = 0.3f;
constexpr float FIRST_PAUSE = 2, PAUSE = 10;
constexpr float LEAST_SWIPE = 0.1f;  // of the width

}  // namespace

void HorizontalSkipSlideScroll::OnRegisterCells(const std::string& id,
                                                std::shared_ptr<const engine::Template> cell) {
    m_cells.emplace(id, std::move(cell));
}

Node* HorizontalSkipSlideScroll::AddBuffer(const char* name) {
    Node* buffer = AddIconPart(*m_content, name, {.size = m_content->GetSize()});
    buffer->SetActive(false);
    return buffer;
}

void HorizontalSkipSlideScroll::Init(HorizontalSkipSlideLayoutData* data) {
    if (!m_content) return;
    m_data = data;
    m_width = m_content->GetWidth();
    if (!m_shown) {
        m_shown = AddBuffer("Buffer1");
        m_other = AddBuffer("Buffer2");
        m_store = AddIconPart(GetNode(), "Template", {.size = m_content->GetSize()});
        m_store->SetActive(false);
    }
    m_shown->SetAnchoredPosition({0, 0});
    m_shown->SetActive(true);
    m_section = m_index = 0;
}

void HorizontalSkipSlideScroll::ReloadData() {
    if (!m_data || !m_store) return;
    for (int section = 0; section < m_data->GetLayoutSectionCount(); ++section) {
        const std::string id = m_data->GetLayoutIDBySection(section);
        auto& elements = m_elements[id];
        const auto cell = m_cells.find(id);
        while (cell != m_cells.end() && cell->second &&
               int(elements.size()) < m_data->GetLayoutIndexBySectionCount(section)) {
            Node* element = cell->second->Instantiate(m_store.Get());
            element->SetSize(m_data->GetLayoutElementSize(section));
            elements.emplace_back(element);
        }
    }
    if (m_isRunning || !GetSkipTarget(m_section, m_index)) return;
    m_isRunning = true;
    ShowCurrent(*m_shown);
    Wait(FIRST_PAUSE);
}

Node* HorizontalSkipSlideScroll::GetSkipTarget(int section, int index) {
    if (!m_data || section < 0 || section >= m_data->GetLayoutSectionCount()) return nullptr;
    const auto& elements = m_elements[m_data->GetLayoutIDBySection(section)];
    return index >= 0 && index < int(elements.size()) ? elements[size_t(index)].Get() : nullptr;
}

void HorizontalSkipSlideScroll::ShowCurrent(Node& buffer) {
    Node* element = GetSkipTarget(m_section, m_index);
    if (!element) return;
    element->SetParent(&buffer);
    element->SetAnchoredPosition({0, 0});
    element->SetActive(true);
    m_data->OnElementMoveUpdate(m_section, m_index, *element);
}

// Over the ends to the other end. Sections without elements are passed over.
void HorizontalSkipSlideScroll::Step(int step) {
    const int sections = m_data->GetLayoutSectionCount();
    m_index += step;
    for (int tries = 0; tries < sections; ++tries) {
        if (m_index >= 0 && m_index < m_data->GetLayoutIndexBySectionCount(m_section)) return;
        m_section = (m_section + step + sections) % sections;
        m_index = step > 0 ? 0 : m_data->GetLayoutIndexBySectionCount(m_section) - 1;
    }
}

// ------------------------------------------------------------------------------------------------- movement

void HorizontalSkipSlideScroll::Slide(int step) {
    if (m_isSliding || !m_isRunning || !m_shown || !m_other) return;
    m_isSliding = true;
    Run(SlideTo(step));
}

// To the next the pages travel to the left, back they travel to the right.
engine::Routine HorizontalSkipSlideScroll::SlideTo(int step) {
    const Vec2 way{m_width * float(-step), 0};
    co_await engine::Tween::Move(*m_shown, way, SLIDE_SECONDS).Play();
    if (Node* element = GetSkipTarget(m_section, m_index)) element->SetParent(m_store.Get());
    m_shown->SetActive(false);
    Step(step);
    m_other->SetActive(true);
    m_other->SetAnchoredPosition(way * -1);
    ShowCurrent(*m_other);
    co_await engine::Tween::Move(*m_other, {0, 0}, SLIDE_SECONDS).Play();
    std::swap(m_shown, m_other);
    m_isSliding = false;
    Wait(PAUSE);
}

void HorizontalSkipSlideScroll::Wait(float seconds) {
    m_waiting.Stop();
    m_waiting = Run(WaitSkip(seconds));
}

engine::Routine HorizontalSkipSlideScroll::WaitSkip(float seconds) {
    co_await engine::Seconds(seconds);
    MoveLeft();
}

void HorizontalSkipSlideScroll::OnBeginDrag(engine::PointerEvent&) {
    if (m_isSliding || !m_shown) return;
    m_origin = m_shown->GetAnchoredPosition();
    m_waiting.Stop();
}

void HorizontalSkipSlideScroll::OnDrag(engine::PointerEvent& event) {
    if (m_isSliding || !m_shown) return;
    if (const auto finger = engine::ScreenToLocal(GetNode(), event.position))
        m_shown->SetAnchoredPosition({finger->x, m_shown->GetAnchoredPosition().y});
}

void HorizontalSkipSlideScroll::OnEndDrag(engine::PointerEvent& event) {
    if (m_isSliding || !m_shown) return;
    const auto finger = engine::ScreenToLocal(GetNode(), event.position);
    const Vec2 way = finger ? *finger - m_origin : Vec2{};
    if (!finger || std::hypot(way.x, way.y) < m_width * LEAST_SWIPE)
        Run(SnapBack());
    else
        Slide(way.x < 0 ? 1 : -1);
}

engine::Routine HorizontalSkipSlideScroll::SnapBack() {
    co_await engine::Tween::Move(*m_shown, m_origin, SLIDE_SECONDS).Play();
    if (!m_isSliding) Wait(FIRST_PAUSE);
}

void HorizontalSkipSlideScroll::OnDeactivate() {
    BaseView::OnDeactivate();
    m_waiting.Stop();
}

static const engine::RegisterComponent s_horizontalSkipSlideScroll =
    engine::ComponentFields<HorizontalSkipSlideScroll>("HorizontalSkipSlideScroll")
        .Field("content", &HorizontalSkipSlideScroll::SetContent);

}  // namespace game
