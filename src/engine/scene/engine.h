#pragma once
#include <cstdint>
#include <functional>
#include <memory>

#include "engine/base/event.h"

namespace engine {

class AssetFinder;
class KeyboardInput;
class PointerInput;
class Routines;
class Scene;
class Tweens;

// The running game as the engine sees it: one scene, its time, its routines and tweens, stepped frame by
// frame. A window drives it in the game; a test steps it by hand. There is one at a time.
class Engine {
  public:
    Engine();
    Engine(const Engine&) = delete;
    ~Engine();

    static Engine& Current();
    static bool Exists();

    Scene& GetScene() { return *m_scene; }
    Routines& GetRoutines() { return *m_routines; }  // shared: they outlive the page that starts them
    Tweens& GetTweens() { return *m_tweens; }
    PointerInput& GetPointer() { return *m_pointer; }
    KeyboardInput& GetKeyboard() { return *m_keyboard; }

    // Where templates find the sprites, fonts and other templates that they name.
    AssetFinder* GetAssets() const { return m_assets; }
    void SetAssets(AssetFinder* assets) { m_assets = assets; }

    // Runs one frame that took so long, in this order: scene loading, input, start hooks, fixed steps, frame
    // hooks, routines and tweens, late hooks, destruction, layout, drawing, end-of-frame waits.
    void Frame(double seconds);

    // What the frame loop feeds and what draws. Input runs first in a frame, drawing after the layout.
    Event<>& GetInputStage() { return m_input; }
    Event<>& GetDrawStage() { return m_draw; }

    double GetTime() const { return m_time; }  // game time, scaled
    double GetRealTime() const { return m_realTime; }
    float GetDeltaTime() const { return float(m_delta); }  // of this frame; in a fixed step, that step's
    float GetRealDeltaTime() const { return float(m_realDelta); }
    int64_t GetFrameCount() const { return m_frameCount; }
    float GetTimeScale() const { return m_timeScale; }
    void SetTimeScale(float scale) { m_timeScale = scale; }

  private:
    void RunFixedSteps();

    std::unique_ptr<Routines> m_routines;
    std::unique_ptr<Tweens> m_tweens;
    std::unique_ptr<PointerInput> m_pointer;
    std::unique_ptr<KeyboardInput> m_keyboard;
    std::unique_ptr<Scene> m_scene;
    AssetFinder* m_assets = nullptr;
    Event<> m_input, m_draw;
    double m_time = 0, m_realTime = 0, m_delta = 0, m_realDelta = 0;
    double m_fixedTime = 0;
    float m_timeScale = 1;
    int64_t m_frameCount = 0;
};

}  // namespace engine
