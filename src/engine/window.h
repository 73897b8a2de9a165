#pragma once
#include <filesystem>
#include <memory>
#include <string>

#include "engine/base/geometry.h"
#include "engine/base/result.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

class Engine;
class Painter;
class SceneView;

// The largest size of this shape that fits into the room; never larger than it was.
Vec2 ShrinkInto(Vec2 size, Vec2 room);

// Where the game is seen: a window that feeds fingers and keys to the engine, or, without a display, a
// picture.
class Window {
  public:
    // Tells the player something when there is no game to show it; without a display on the console.
    static void ShowNotice(const std::string& title, const std::string& text);

    // Headless, or without a display, it draws on a picture of the same size.
    Window(Engine& engine, const std::string& title, bool isHeadless);
    Window(const Window&) = delete;
    ~Window();

    // Runs the game until it is closed.
    void Run();
    // Runs so many frames of a sixtieth of a second. None comes before its time, since what is loaded beside
    // the game and what a server answers take theirs.
    void RunFrames(int count);
    Result<void> SaveScreenshot(const std::filesystem::path& file) const;

  private:
    void ReadEvents();
    void Take(const SDL_Event& event);
    void TakeWindowEvent(int event);
    void DrawFrame();
    void RestUntil(double nextFrame) const;
    void SetMinimized(bool isMinimized);

    Engine& m_engine;
    SDL_Window* m_window = nullptr;
    std::unique_ptr<Painter> m_painter;
    std::unique_ptr<SceneView> m_view;
    bool m_isClosed = false;
    bool m_isMinimized = false;
};

}  // namespace engine
