#include "storage/save_trouble.h"

#include <set>

#include "engine/base/static_state.h"

namespace game {
namespace {

std::function<void()> s_tell;
std::set<std::string> s_troubled;  // files whose last save failed
const engine::StaticState s_state(engine::StaticState::OfProcess, s_tell, s_troubled);

}  // namespace

void SaveTrouble::SetTeller(std::function<void()> tell) {
    s_tell = std::move(tell);
    s_troubled.clear();
}

void SaveTrouble::Note(const std::string& file, const engine::Result<void>& saved) {
    if (saved) {
        s_troubled.erase(file);
        return;
    }
    const bool wasTold = !s_troubled.empty();
    s_troubled.insert(file);
    if (!wasTold && s_tell) s_tell();
}

}  // namespace game
