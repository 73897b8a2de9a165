#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <memory>

namespace engine {

// Many pixels that can be made anew when they're gone: a sheet decoded from its file, or a sprite that was
// made from it for the screen. Whoever made them knows them by a weak reference, and gives them to the
// PictureRoom.
class Remakable {
  public:
    virtual ~Remakable() = default;
    // Says that somebody has just needed them.
    void MarkNeeded() const;

  private:
    friend class PictureRoom;
    mutable std::atomic<int64_t> m_lastNeeded = 0;
};

// Pictures take most of the game's memory, and hardly any of them can be seen. So all that can be made anew
// shares one room: when it's full, what nobody has needed for the longest time goes first. What is on the
// screen stays.
class PictureRoom {
  public:
    static constexpr size_t SIZE = 176 << 20;

    // May be called on any thread; all else on the game's own.
    static void Keep(std::shared_ptr<const Remakable> pixels, size_t bytes);
    // Lets go what is too much. Whoever draws calls it after each picture.
    static void MakeRoom(size_t size = SIZE);
    static size_t GetBytes();
};

}  // namespace engine
