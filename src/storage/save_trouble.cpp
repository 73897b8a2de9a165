#include "storage/save_trouble.h"

#include <utility>

#include "engine/base/static_state.h"

namespace game {
namespace {

std::function<void()> s_tell;
bool s_isTold = false;
const engine::StaticState s_state(engine::StaticState::OfProcess, s_tell, s_isTold);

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
