#pragma once
#include "engine/scene/component.h"

namespace engine {

// A hook is overridden when the class names it as its own: &T::OnFrame then isn't a member of Component.
#define ENGINE_OVERRIDES(T, Name, Arguments) \
    (                                        \
        !requires { &T::Name; } ||           \
        !requires { requires std::is_same_v<decltype(&T::Name), void(Component::*) Arguments>; })

template <class T>
constexpr uint32_t HooksOf() {
    using Event = PointerEvent&;
    uint32_t hooks = 0;
    if (ENGINE_OVERRIDES(T, OnFrame, ())) hooks |= Component::FRAME;
    if (ENGINE_OVERRIDES(T, OnFixedStep, ())) hooks |= Component::FIXED_STEP;
    if (ENGINE_OVERRIDES(T, OnLateFrame, ())) hooks |= Component::LATE_FRAME;
    if (ENGINE_OVERRIDES(T, OnStart, ())) hooks |= Component::START;
    if (ENGINE_OVERRIDES(T, OnPointerEnter, (Event))) hooks |= Component::POINTER_ENTER;
    if (ENGINE_OVERRIDES(T, OnPointerExit, (Event))) hooks |= Component::POINTER_EXIT;
    if (ENGINE_OVERRIDES(T, OnPointerDown, (Event))) hooks |= Component::POINTER_DOWN;
    if (ENGINE_OVERRIDES(T, OnPointerUp, (Event))) hooks |= Component::POINTER_UP;
    if (ENGINE_OVERRIDES(T, OnPointerClick, (Event))) hooks |= Component::POINTER_CLICK;
    if (ENGINE_OVERRIDES(T, OnDragMayStart, (Event))) hooks |= Component::DRAG_MAY_START;
    if (ENGINE_OVERRIDES(T, OnBeginDrag, (Event))) hooks |= Component::BEGIN_DRAG;
    if (ENGINE_OVERRIDES(T, OnDrag, (Event))) hooks |= Component::DRAG;
    if (ENGINE_OVERRIDES(T, OnEndDrag, (Event))) hooks |= Component::END_DRAG;
    if (ENGINE_OVERRIDES(T, OnLayout, ())) hooks |= Component::LAYOUT;
    if (ENGINE_OVERRIDES(T, OnResize, ())) hooks |= Component::RESIZE;
    if (ENGINE_OVERRIDES(T, OnDraw, (DrawContext&))) hooks |= Component::DRAW;
    if (ENGINE_OVERRIDES(T, OnDrawEnd, (DrawContext&))) hooks |= Component::DRAW_END;
    if (ENGINE_OVERRIDES(T, OnDrawWorld, (DrawContext&))) hooks |= Component::DRAW_WORLD;
    return hooks;
}

#undef ENGINE_OVERRIDES

}  // namespace engine
