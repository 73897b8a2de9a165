#include "storage/save_trouble.h"

#include <sqlcipher/sqlite3.h>

#include <set>

#include "app/texts.h"
#include "engine/base/static_state.h"

namespace game {
namespace {

SaveTrouble::Teller s_tell;
std::set<std::string> s_troubled;  // files whose last save failed
const engine::StaticState s_saveTroubleState(engine::StaticState::OfProcess, s_tell, s_troubled);

// The index that processes share tells it as a failed write.
bool IsFullDisk(const engine::Error& error) {
    return error.code == SQLITE_FULL || error.code == SQLITE_IOERR;
}

}  // namespace

void SaveTrouble::SetTeller(Teller tell) {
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
    if (!wasTold && s_tell) s_tell(file, saved.GetError());
}

std::string SaveTrouble::GetOpeningText(const engine::Error& error) {
    return GetText(IsFullDisk(error) ? "alert.storage.open.desc" : "alert.storage.open.closed");
}
std::string SaveTrouble::GetSavingText(const engine::Error& error) {
    return GetText(IsFullDisk(error) ? "alert.storage.save.desc" : "alert.storage.save.closed");
}

}  // namespace game
