/*
 * Shares numbered work between the calling thread and at most three helpers, which all draw their
 * next number from one atomic counter.
 */
#include "engine/base/beside.h"

#include <SDL_thread.h>

#include <algorithm>
#include <atomic>
#include <vector>

namespace engine {

ThreadEnd::~ThreadEnd() { SDL_TLSCleanup(); }

void ShareOut(size_t count, const std::function<void(size_t)>& work) {
    constexpr size_t MOST_HELPERS = 3;  // most phones have four quick cores
    std::atomic<size_t> next = 0;
    const auto doShare = [&] {
        for (size_t i = next++; i < count; i = next++) work(i);
    };
    std::vector<Beside<void>> helpers;
    // Five items start three helpers, one item none. Being declared after the counter, the helpers
    // are destroyed, and so waited for, before it goes.
    for (size_t i = 1; i < std::min(count, MOST_HELPERS + 1); ++i) helpers.emplace_back(doShare);
    doShare();
}

}  // namespace engine
