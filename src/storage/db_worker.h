#pragma once
#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

#include "storage/save_scope.h"

namespace game {

// Changes players' files in the background, one task after another, over a connection of its own. The game's
// saves don't go this way: they are done when the call returns, and those of one action together.
//
//   worker.EnqueueTask(userId, [rows](Database& file) { return file.Save<DBStageModel>(rows); });
class DBWorker {
  public:
    DBWorker();
    ~DBWorker();  // waits until everything is written

    void EnqueueTask(const std::string& userId, SaveScope::Change change);

  private:
    struct DBTask {
        std::string userId;
        SaveScope::Change change;
    };
    void DoWork();

    std::mutex m_mutex;  // guards the next two
    std::deque<DBTask> m_tasks;
    bool m_isEnding = false;
    std::condition_variable m_wake;
    std::thread m_thread;
};

}  // namespace game
