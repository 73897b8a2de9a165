#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/trackable.h"
#include "engine/scene/routine.h"

namespace engine {

class Node;
struct DrawContext;   // engine/ui/draw_context.h
struct PointerEvent;  // engine/input/pointer.h

// One behaviour of a scene object: a picture, a button, a page's logic. Override the hooks it needs and keep
// them public; a hook that isn't overridden costs nothing.
class Component : public Trackable {
  public:
    Component() = default;
    Component(const Component&) = delete;
    virtual ~Component();

    Node& GetNode() const { return *m_node; }
    bool IsEnabled() const { return m_isEnabled; }
    void SetEnabled(bool enabled);
    // Enabled, on a node that is active with all its parents.
    bool IsActive() const { return m_isActive; }
    // Goes at the end of the frame, without its node.
    void Destroy();

    // Runs a routine that ends with this component.
    RoutineHandle Run(Routine routine);
    template <class Closure>
    requires std::is_invocable_r_v<Routine, Closure&> RoutineHandle Run(Closure closure) {
        return GetRoutines().Start(std::move(closure), this);
    }
    void StopRoutines();

    // --- life
    virtual void OnCreate() {}          // once, when it is first active
    virtual void OnActivate() {}        // each time it becomes active
    virtual void OnStart() {}           // once, before its first frame
    virtual void OnFrame() {}           // every frame while active
    virtual void OnFixedStep() {}       // every 0.02 seconds of game time
    virtual void OnLateFrame() {}       // after all frame hooks, routines and tweens
    virtual void BeforeDeactivate() {}  // for a base class that takes back by itself what it began
    virtual void OnDeactivate() {}      // each time it becomes inactive
    virtual void OnDestroyed() {}       // once, if it was ever created

    // --- the app
    virtual void OnAppPause(bool isPaused) { (void)isPaused; }
    virtual void OnAppFocus(bool hasFocus) { (void)hasFocus; }
    virtual void OnAppQuit() {}
    // A call from the phone's side to the object that carries this component.
    virtual void OnMessage(std::string_view method, const std::string& text) { (void)method, (void)text; }

    // --- pointer: an event goes to the touched node or the nearest parent with a component that takes it
    virtual void OnPointerEnter(PointerEvent&) {}
    virtual void OnPointerExit(PointerEvent&) {}
    virtual void OnPointerDown(PointerEvent&) {}
    virtual void OnPointerUp(PointerEvent&) {}
    virtual void OnPointerClick(PointerEvent&) {}
    virtual void OnDragMayStart(PointerEvent&) {}  // pressed on something that can be dragged
    virtual void OnBeginDrag(PointerEvent&) {}
    virtual void OnDrag(PointerEvent&) {}
    virtual void OnEndDrag(PointerEvent&) {}

    // --- layout
    // Places the children (or sizes its own node) when the layout below this node is stale.
    virtual void OnLayout() {}
    // The node's rectangle got another size.
    virtual void OnResize() {}

    // --- drawing
    // Draws the component; its node's children come after it.
    virtual void OnDraw(DrawContext&) {}
    // Takes back what it changed for the children.
    virtual void OnDrawEnd(DrawContext&) {}
    // Draws a thing of the world, at its place in the order of everything that a camera shows.
    virtual void OnDrawWorld(DrawContext&) {}

    // Which of the hooks above a class overrides.
    enum Hook : uint32_t {
        FRAME = 1 << 0,
        FIXED_STEP = 1 << 1,
        LATE_FRAME = 1 << 2,
        START = 1 << 3,
        POINTER_ENTER = 1 << 4,
        POINTER_EXIT = 1 << 5,
        POINTER_DOWN = 1 << 6,
        POINTER_UP = 1 << 7,
        POINTER_CLICK = 1 << 8,
        DRAG_MAY_START = 1 << 9,
        BEGIN_DRAG = 1 << 10,
        DRAG = 1 << 11,
        END_DRAG = 1 << 12,
        LAYOUT = 1 << 13,
        RESIZE = 1 << 14,
        DRAW = 1 << 15,
        DRAW_END = 1 << 16,
        DRAW_WORLD = 1 << 17,
    };
    bool Takes(uint32_t hooks) const { return (m_hooks & hooks) != 0; }

  private:
    friend class Node;
    friend class Scene;

    Routines& GetRoutines() const;

    Node* m_node = nullptr;
    uint32_t m_hooks = 0;
    bool m_isEnabled = true;
    bool m_isActive = false;
    bool m_isCreated = false;
    bool m_isStarted = false;
    bool m_isDestroyed = false;
};

}  // namespace engine
