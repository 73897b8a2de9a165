#include "engine/draw/picture_room.h"

#include <algorithm>
#include <mutex>
#include <vector>

namespace engine {
namespace {

struct Kept {
    std::shared_ptr<const Remakable> pixels;
    size_t bytes;
};

std::atomic<int64_t> s_moment = 0;  // grows with each picture that comes or is drawn
std::mutex s_lock;                  // of what follows
std::vector<Kept> s_kept;
size_t s_bytes = 0;

}  // namespace

void Remakable::MarkNeeded() const {
    m_lastNeeded.store(s_moment.load(std::memory_order_relaxed), std::memory_order_relaxed);
}

void PictureRoom::Keep(std::shared_ptr<const Remakable> pixels, size_t bytes) {
    ++s_moment;
    pixels->MarkNeeded();
    const std::lock_guard guard(s_lock);
    s_kept.push_back({std::move(pixels), bytes});
    s_bytes += bytes;
}

void PictureRoom::MakeRoom(size_t size) {
    ++s_moment;
    std::vector<Kept> gone;  // ends after the lock, since it takes a while
    const std::lock_guard guard(s_lock);
    if (s_bytes <= size) return;
    std::stable_sort(s_kept.begin(), s_kept.end(), [](const Kept& a, const Kept& b) {
        return a.pixels->m_lastNeeded > b.pixels->m_lastNeeded;
    });
    for (size_t i = s_kept.size(); i-- > 0 && s_bytes > size;) {
        if (s_kept[i].pixels.use_count() > 1) continue;  // on the screen, or just being used
        s_bytes -= s_kept[i].bytes;
        gone.push_back(std::move(s_kept[i]));
    }
    std::erase_if(s_kept, [](const Kept& kept) { return !kept.pixels; });
}

size_t PictureRoom::GetBytes() {
    const std::lock_guard guard(s_lock);
    return s_bytes;
}

}  // namespace engine
