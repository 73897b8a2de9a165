#include "storage/save_scope.h"

#include <map>
#include <optional>
#include <vector>

#include "app/app_state.h"
#include "engine/base/log.h"
#include "storage/database.h"
#include "storage/db_controller.h"
#include "storage/save_trouble.h"

namespace game {
namespace {

using engine::Error;
using engine::Result;
using Changes = std::vector<SaveScope::Change>;

// The action that is being written.
struct Action {
    std::string userId;
    int depth = 0;
    bool hasBegun = false;  // from the first change on
    bool isFullSave = false;
    std::optional<Error> failure;
    Changes deletes;
};
Action s_action;

// The players whose files are behind, each with the deletions that his file has missed. Never destroyed: a
// player's state may end with the process.
auto& s_missedDeletes = *new std::map<std::string, Changes>;
std::function<void(const std::string&)> s_saveAll;

Result<Database*> GetFile(const std::string& userId) {
    if (userId != s_action.userId) return Error{"another player's action is being saved"};
    const Result<Database*> file = DBController::GetUserDB(userId);
    if (!file) return file;
    if (s_action.hasBegun) {
        if (!(*file)->IsWriting()) return Error{"the player's file was closed during an action"};
        return file;
    }
    if (const Result<void> begun = (*file)->Begin(); !begun) return begun.GetError();
    s_action.hasBegun = true;
    if (s_saveAll && !s_action.isFullSave && FullSaveScope::IsDue(userId)) s_saveAll(userId);
    if (s_action.failure) return *s_action.failure;
    return file;
}

// One failure ends the whole action: nothing after it is written either.
Result<int> Write(const std::string& userId, const SaveScope::Change& change) {
    if (s_action.failure) return *s_action.failure;
    const Result<Database*> file = GetFile(userId);
    const Result<int> changed = file ? change(**file) : file.GetError();
    if (!changed) s_action.failure = changed.GetError();
    return changed;
}

}  // namespace

SaveScope::SaveScope(const std::string& userId) {
    if (s_action.depth++ == 0) s_action.userId = userId;
}

SaveScope::~SaveScope() { (void)Finish(); }

Result<void> SaveScope::Finish() {
    if (std::exchange(m_isFinished, true)) return {};
    if (--s_action.depth > 0) return s_action.failure ? Result<void>(*s_action.failure) : Result<void>();

    Action action = std::exchange(s_action, {});
    Result<void> written = action.failure ? Result<void>(*action.failure) : Result<void>();
    if (action.hasBegun) {
        const Result<Database*> file = DBController::GetUserDB(action.userId);
        if (!file)
            written = file.GetError();
        else if (written)
            written = (*file)->Commit();
        else
            (*file)->RollBack();
    }
    if (action.hasBegun || !written) SaveTrouble::Note(action.userId, written);
    if (written) {
        if (action.isFullSave) s_missedDeletes.erase(action.userId);
        return {};
    }
    engine::LogError("an action isn't saved: " + written.GetError().message);
    std::ranges::move(action.deletes, std::back_inserter(s_missedDeletes[action.userId]));
    return written;
}

Result<int> SaveScope::Save(const std::string& userId, const Change& change) {
    if (!AppState::IsValidByLoginFlow) return 0;
    SaveScope scope(userId);
    const Result<int> changed = Write(userId, change);
    const Result<void> finished = scope.Finish();
    return finished ? changed : finished.GetError();
}

Result<int> SaveScope::Delete(const std::string& userId, const Change& change) {
    if (!AppState::IsValidByLoginFlow) {
        s_missedDeletes[userId].push_back(change);
        return 0;
    }
    SaveScope scope(userId);
    s_action.deletes.push_back(change);
    const Result<int> deleted = Write(userId, change);
    const Result<void> finished = scope.Finish();
    return finished ? deleted : finished.GetError();
}

FullSaveScope::FullSaveScope(const std::string& userId) : SaveScope(userId) {
    if (!AppState::IsValidByLoginFlow) return;
    s_action.isFullSave = true;
    if (const auto missed = s_missedDeletes.find(userId); missed != s_missedDeletes.end())
        for (const Change& change : missed->second) (void)Write(userId, change);
}

bool FullSaveScope::IsDue(const std::string& userId) { return s_missedDeletes.contains(userId); }

void FullSaveScope::SetSaveAll(std::function<void(const std::string& userId)> saveAll) {
    s_saveAll = std::move(saveAll);
}

void FullSaveScope::Forget(const std::string& userId) { s_missedDeletes.erase(userId); }

}  // namespace game
