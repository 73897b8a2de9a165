#include "storage/save_trouble.h"

#include <utility>

namespace game {
namespace {

std::function<void()> s_tell;
bool s_isTold = false;

}  // namespace

void SaveTrouble::SetTeller(std::function<void()> tell) {
    s_tell = std::move(tell);
    s_isTold = false;
}

void SaveTrouble::Note(const engine::Result<void>& saved) {
    const bool wasTold = std::exchange(s_isTold, !saved);
    if (!saved && !wasTold && s_tell) s_tell();
}

}  // namespace game
