#include "engine/draw/draw_list.h"

namespace engine {
namespace {

// The screen in squares, of which some have changed.
class ChangedTiles {
  public:
    explicit ChangedTiles(Vec2 screen)
        : m_screen{0, 0, screen.x, screen.y},
          m_columns(int(std::ceil(screen.x / SIZE))),
          m_rows(int(std::ceil(screen.y / SIZE))),
          m_isChanged(size_t(m_columns * m_rows)) {}

    void Add(const DrawnThing& thing) {
        const int left = std::max(int(thing.bounds.x / SIZE), 0),
                  bottom = std::max(int(thing.bounds.y / SIZE), 0);
        const int right = std::min(int(std::ceil(thing.bounds.MaxX() / SIZE)), m_columns),
                  top = std::min(int(std::ceil(thing.bounds.MaxY() / SIZE)), m_rows);
        for (int row = bottom; row < top; ++row)
            for (int column = left; column < right; ++column) At(column, row) = true;
    }

    // Takes them out, in as few rectangles as are easily found.
    std::vector<Rect> TakeAll() {
        std::vector<Rect> areas;
        for (int row = 0; row < m_rows; ++row)
            for (int column = 0; column < m_columns; ++column)
                if (At(column, row)) areas.push_back(TakeFrom(column, row));
        return areas;
    }

  private:
    static constexpr float SIZE = 32;  // pixels

    std::vector<bool>::reference At(int column, int row) {
        return m_isChanged[size_t(row * m_columns + column)];
    }
    bool IsWhole(int left, int right, int row) {
        for (int column = left; column < right; ++column)
            if (!At(column, row)) return false;
        return true;
    }
    Rect TakeFrom(int left, int bottom) {
        int right = left, top = bottom;
        while (right < m_columns && At(right, bottom)) ++right;
        for (; top < m_rows && IsWhole(left, right, top); ++top)
            for (int column = left; column < right; ++column) At(column, top) = false;
        return Cut(m_screen, {float(left) * SIZE, float(bottom) * SIZE, float(right - left) * SIZE,
                              float(top - bottom) * SIZE});
    }

    Rect m_screen;
    int m_columns, m_rows;
    std::vector<bool> m_isChanged;
};

}  // namespace

// Both lists are walked side by side. Where they differ, a thing has come, gone or changed: the nearest that
// both have tells which.
std::vector<Rect> FindChanges(std::span<const DrawnThing> before, std::span<const DrawnThing> now,
                              Vec2 screen) {
    constexpr size_t FARTHEST = 24;
    ChangedTiles tiles(screen);
    const auto skip = [&tiles](std::span<const DrawnThing>& things, size_t count) {
        for (const DrawnThing& thing : things.first(count)) tiles.Add(thing);
        things = things.subspan(count);
    };
    while (!before.empty() && !now.empty()) {
        if (before[0] == now[0]) {
            before = before.subspan(1);
            now = now.subspan(1);
            continue;
        }
        size_t gone = 1, come = 1;  // as if it had changed
        for (size_t ahead = 1; ahead <= FARTHEST; ++ahead) {
            const bool hasGone = ahead < before.size() && before[ahead] == now[0],
                       hasCome = ahead < now.size() && before[0] == now[ahead];
            if (!hasGone && !hasCome) continue;
            gone = hasGone ? ahead : 0;
            come = hasGone ? 0 : ahead;
            break;
        }
        skip(before, gone);
        skip(now, come);
    }
    skip(before, before.size());
    skip(now, now.size());
    return tiles.TakeAll();
}

}  // namespace engine
