/*
 * Runs coroutines in steps: Resume lets a run go on to its next wait and notes when that began or
 * ends, and a later Pass asks IsReady whether to resume it. Each frame needs BeginFrame, then
 * Step, then FinishFrame. Runs are shared with handles and with routines waiting for them, so
 * isDone can be read after the coroutine's frames are gone. Ended runs stay listed until a pass is
 * over, which keeps indices valid meanwhile.
 */
#include "engine/scene/routine.h"

#include "engine/base/log.h"

namespace engine {

bool RoutineHandle::IsRunning() const { return m_run && !m_run->isDone; }

void RoutineHandle::Stop() const {
    if (IsRunning() && m_run->scheduler) m_run->scheduler->Stop(m_run);
}

void RoutineRun::Begin(Routine routine) {
    root = std::move(routine);
    // A routine starts suspended, so its promise learns of the run before the body can reach a
    // wait and write to it.
    root.GetFrame().promise().run = this;
    innermost = root.GetFrame();
}

bool RoutineRun::Step() {
    isRunning = true;
    isWaiting = false;
    // An awaited routine that ends hands over to its parent, which goes on in the same step.
    while (!isWaiting && !isStopped && !root.GetFrame().done()) innermost.resume();
    isRunning = false;
    return !isStopped && !root.GetFrame().done();
}

RoutineHandle Routines::Start(Routine routine, const void* owner) {
    auto run = std::make_shared<RoutineRun>();
    run->scheduler = this;
    run->owner = owner;
    run->Begin(std::move(routine));
    // Listed before its first step, so that StopOwnedBy and StopAll find it even from inside that
    // step.
    m_runs.push_back(run);
    Resume(run);
    return RoutineHandle(run);
}

void Routines::Resume(const std::shared_ptr<RoutineRun>& run) {
    if (run->Step()) {
        // Seconds count from the frame's time: 0.5 begun at 2.0 wakes at 2.5. Other waits note the
        // frame number, which only Frame uses: begun in frame 7, it is ready in frame 8.
        switch (run->wait.kind) {
            case Wait::For::Seconds:
                run->wakeTime = m_time + run->wait.seconds;
                break;
            case Wait::For::RealSeconds:
                run->wakeTime = m_realTime + run->wait.seconds;
                break;
            default:
                run->wakeTime = double(m_frame);
                break;
        }
        return;
    }
    // The error lives in the coroutine's frame, so it is taken out before the assignment to root
    // destroys that frame.
    const std::exception_ptr error = run->root.GetFrame().promise().error;
    run->isDone = true;
    run->root = Routine();
    m_someFinished = true;
    if (!error) return;
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        LogError(fmt::format("a routine ended with an error: {}", exception.what()));
    }
}

void Routines::Stop(const std::shared_ptr<RoutineRun>& run) {
    if (run->isDone) return;
    run->isStopped = true;
    if (run->isRunning) return;  // it ends at its next wait; its frames are in use until then
    run->isDone = true;
    m_someFinished = true;
    // What the frames own is destroyed last: it may start or stop other routines.
    const Routine frames = std::exchange(run->root, Routine());
}

void Routines::StopAll() {
    // Destroying frames may start routines. The count is taken once, so those are left running,
    // and the copied pointer stays valid if the list moves.
    for (size_t i = 0, count = m_runs.size(); i < count && i < m_runs.size(); ++i)
        Stop(std::shared_ptr(m_runs[i]));
}

void Routines::StopOwnedBy(const void* owner) {
    for (size_t i = 0, count = m_runs.size(); i < count && i < m_runs.size(); ++i)
        if (m_runs[i]->owner == owner) Stop(std::shared_ptr(m_runs[i]));
}

bool Routines::IsReady(const RoutineRun& run, bool isFrameEnd) const {
    switch (run.wait.kind) {
        case Wait::For::Frame:
            return !isFrameEnd && run.wakeTime < double(m_frame);
        case Wait::For::EndOfFrame:
            return isFrameEnd;
        case Wait::For::Seconds:
            return !isFrameEnd && run.wakeTime <= m_time;
        case Wait::For::RealSeconds:
            return !isFrameEnd && run.wakeTime <= m_realTime;
        case Wait::For::Routine:
            // An empty handle counts as ended. This wait can be met in both passes.
            return !run.wait.routine || run.wait.routine->isDone;
        case Wait::For::Condition:
            return !isFrameEnd && run.wait.isMet();
    }
    return false;
}

void Routines::Pass(bool isFrameEnd) {
    const auto resumeWhere = [&](auto&& matches) {
        // Routines started during the walk had their first step in Start and are not visited by
        // it.
        for (size_t i = 0, count = m_runs.size(); i < count; ++i) {
            const std::shared_ptr<RoutineRun> run = m_runs[i];
            if (run->isDone || run->isRunning || !matches(*run) || !IsReady(*run, isFrameEnd)) continue;
            if (!run->isDone) Resume(run);  // what it waits for may have stopped it
        }
    };
    resumeWhere([](const RoutineRun&) { return true; });
    // Whoever waited for a routine that has just ended goes on in the same frame.
    while (std::exchange(m_someFinished, false))
        resumeWhere([](const RoutineRun& run) { return run.wait.kind == Wait::For::Routine; });
    // Runs are erased only here, after the walks by index.
    std::erase_if(m_runs, [](const auto& run) { return run->isDone; });
}

void Routines::BeginFrame(double seconds, double realSeconds) {
    ++m_frame;
    m_time += seconds;
    m_realTime += realSeconds;
}

size_t Routines::CountRunning() const {
    // Ended runs may still be listed, so the size of the list would be too high.
    return size_t(std::count_if(m_runs.begin(), m_runs.end(), [](const auto& run) { return !run->isDone; }));
}

}  // namespace engine
