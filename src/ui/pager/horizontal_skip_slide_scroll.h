#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/scene/routine.h"
#include "ui/base_view.h"

namespace engine {
class Canvas;
class Template;
}  // namespace engine

namespace game {

// What a HorizontalSkipSlideScroll shows: sections of elements, each section with a template of its own.
class HorizontalSkipSlideLayoutData {
  public:
    virtual ~HorizontalSkipSlideLayoutData() = default;
    virtual int GetLayoutSectionCount() = 0;
    virtual int GetLayoutIndexBySectionCount(int section) = 0;
    // Sections with the same id share their elements.
    virtual std::string GetLayoutIDBySection(int section) = 0;
    // Fills an element that is about to be seen.
    virtual void OnElementMoveUpdate(int section, int index, engine::Node& element) = 0;
    virtual engine::Vec2 GetLayoutElementSize(int section) = 0;
    virtual engine::Canvas* GetHandleCanvas() = 0;
};

// Announcements, one at a time: it goes on to the next by itself, and a swipe leads to the next or back.
// After the last one the first comes again. Call OnRegisterCells for every layout id, then Init, then
// ReloadData.
class HorizontalSkipSlideScroll : public BaseView {
  public:
    // The area that an element fills, set in the template.
    void SetContent(engine::Ref<engine::Node> content) { m_content = content; }

    void OnRegisterCells(const std::string& id, std::shared_ptr<const engine::Template> cell);
    void Init(HorizontalSkipSlideLayoutData* data);
    // Again whenever there are more elements.
    void ReloadData();
    engine::Node* GetSkipTarget(int section, int index);
    void MoveLeft() { Slide(1); }
    void MoveRight() { Slide(-1); }

    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnEndDrag(engine::PointerEvent& event) override;
    void OnDrop(engine::PointerEvent& event) { OnDrag(event); }
    void OnDeactivate() override;

  private:
    engine::Node* AddBuffer(const char* name);
    void Slide(int step);
    engine::Routine SlideTo(int step);
    engine::Routine WaitSkip(float seconds);
    engine::Routine SnapBack();
    void Wait(float seconds);
    void Step(int step);
    void ShowCurrent(engine::Node& buffer);

    engine::Ref<engine::Node> m_content;
    engine::Ref<engine::Node> m_shown, m_other;  // two pages that take turns
    engine::Ref<engine::Node> m_store;           // holds the elements that aren't shown
    std::map<std::string, std::shared_ptr<const engine::Template>> m_cells;
    std::map<std::string, std::vector<engine::Ref<engine::Node>>> m_elements;
    HorizontalSkipSlideLayoutData* m_data = nullptr;
    engine::RoutineHandle m_waiting;
    engine::Vec2 m_origin;  // of the page when a drag began
    float m_width = 0;
    int m_section = 0, m_index = 0;
    bool m_isRunning = false;
    bool m_isSliding = false;
};

}  // namespace game
