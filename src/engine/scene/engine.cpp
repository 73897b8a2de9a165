#include "engine/scene/engine.h"

#include <cstdlib>

#include "engine/base/log.h"
#include "engine/input/keyboard.h"
#include "engine/input/pointer.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"

namespace engine {
namespace {

constexpr double FIXED_STEP = 0.02;
// After a long stall the world doesn't try to make up for all of it at once.
constexpr double MAX_FIXED_TIME_PER_FRAME = 0.2;

Engine* s_current = nullptr;

}  // namespace

Engine::Engine()
    : m_routines(std::make_unique<Routines>()),
      m_tweens(std::make_unique<Tweens>()),
      m_pointer(std::make_unique<PointerInput>()),
      m_keyboard(std::make_unique<KeyboardInput>()),
      m_scene(std::make_unique<Scene>()) {
    if (s_current) {
        LogError("a second engine was created while one is running");
        std::abort();
    }
    s_current = this;
}

Engine::~Engine() {
    m_routines->StopAll();
    m_scene.reset();
    m_tweens.reset();
    m_pointer.reset();
    m_routines.reset();
    s_current = nullptr;
}

Engine& Engine::Current() {
    if (!s_current) {
        LogError("no engine is running");
        std::abort();
    }
    return *s_current;
}

bool Engine::Exists() { return s_current != nullptr; }

void Engine::RunFixedSteps() {
    const double frameDelta = m_delta;
    m_fixedTime = std::min(m_fixedTime + frameDelta, MAX_FIXED_TIME_PER_FRAME);
    m_delta = FIXED_STEP;
    for (; m_fixedTime >= FIXED_STEP; m_fixedTime -= FIXED_STEP) m_scene->RunFixedStepHooks();
    m_delta = frameDelta;
}

void Engine::Frame(double seconds) {
    m_realDelta = seconds;
    m_delta = seconds * double(m_timeScale);
    m_realTime += m_realDelta;
    m_time += m_delta;
    ++m_frameCount;
    m_routines->BeginFrame(m_delta, m_realDelta);

    m_scene->LoadPending();
    m_input.Invoke();
    m_scene->RunStartHooks();
    RunFixedSteps();
    m_scene->RunFrameHooks();
    m_routines->Step();
    m_tweens->Step(m_delta, m_realDelta);
    m_scene->RunLateFrameHooks();
    m_scene->DestroyMarked();
    m_scene->UpdateLayout();
    m_draw.Invoke();
    m_routines->FinishFrame();
    m_pointer->EndFrame();
}

}  // namespace engine
