/*
 * Runs queued changes to players' files on one background thread, in the order they came, each in
 * a transaction of its own. EnqueueTask only fills the queue; DoWork takes the tasks out and
 * writes without holding the lock, over a connection that it keeps while more tasks are waiting. A
 * failure is logged, and the next task goes on.
 */
#include "storage/db_worker.h"

#include "app/app_state.h"
#include "engine/base/log.h"
#include "storage/db_controller.h"

namespace game {
namespace {

using engine::Result;

// Opens the player's file unless it is the one at hand.
Result<void> Run(std::unique_ptr<Database>& file, const std::string& userId,
                 const SaveScope::Change& change) {
    // Asked when the task runs, not when it is queued. Without a valid login flow the change is
    // dropped, and nothing is logged.
    if (!AppState::IsValidByLoginFlow) return {};
    if (!file || file->GetPath() != DBController::GetUserDBPath(userId)) {
        Result<std::unique_ptr<Database>> opened = DBController::ConnectUserDB(userId);
        if (!opened) return opened.GetError();
        file = std::move(*opened);
    }
    if (Result<void> begun = file->Begin(); !begun) return begun;
    if (const Result<int> changed = change(*file); !changed) {
        file->RollBack();
        return changed.GetError();
    }
    return file->Commit();
}

}  // namespace

// m_thread is declared last, so the mutex and the queue exist before DoWork uses them.
DBWorker::DBWorker() : m_thread([this] { DoWork(); }) {}

DBWorker::~DBWorker() {
    {
        const std::scoped_lock lock(m_mutex);
        m_isEnding = true;
    }
    m_wake.notify_one();
    m_thread.join();
}

void DBWorker::EnqueueTask(const std::string& userId, SaveScope::Change change) {
    {
        const std::scoped_lock lock(m_mutex);
        m_tasks.push_back({userId, std::move(change)});
    }
    m_wake.notify_one();
}

void DBWorker::DoWork() {
    std::unique_ptr<Database> file;
    std::unique_lock lock(m_mutex);
    while (true) {
        if (m_tasks.empty()) {
            lock.unlock();
            file.reset();  // it may be moved or deleted while there is nothing to do
            lock.lock();
        }
        m_wake.wait(lock, [this] { return m_isEnding || !m_tasks.empty(); });
        // An empty queue here means that the worker is ending, so tasks still queued at that
        // moment are done first.
        if (m_tasks.empty()) return;
        const DBTask task = std::move(m_tasks.front());
        m_tasks.pop_front();
        lock.unlock();
        if (const Result<void> done = Run(file, task.userId, task.change); !done)
            engine::LogError("a save in the background failed: " + done.GetError().message);
        lock.lock();
    }
}

}  // namespace game
