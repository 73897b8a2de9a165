#pragma once
#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace engine {

class Routines;
struct RoutineRun;

// What a routine waits for before it goes on.
struct Wait {
    enum class For { Frame, EndOfFrame, Seconds, RealSeconds, Routine, Condition };

    For kind = For::Frame;
    double seconds = 0;
    std::shared_ptr<RoutineRun> routine;
    std::function<bool()> isMet;
};

inline Wait NextFrame() { return {}; }
inline Wait EndOfFrame() { return {Wait::For::EndOfFrame}; }
inline Wait Seconds(double seconds) { return {Wait::For::Seconds, seconds}; }
inline Wait RealSeconds(double seconds) { return {Wait::For::RealSeconds, seconds}; }  // also in slow motion
inline Wait Until(std::function<bool()> isMet) {
    return {Wait::For::Condition, 0, nullptr, std::move(isMet)};
}

// Something that plays by itself and can be waited for: a tween, a figure's animation, a clip.
template <class T>
concept Playing = std::copy_constructible<T> && requires(const T& playing) {
    { playing.IsDone() } -> std::convertible_to<bool>;
};

// A function that runs in steps, spread over frames. Write one as a coroutine:
//
//   Routine ShowReward(Ref<Node> chest) {
//       co_await Seconds(0.5);
//       co_await Tween::Scale(*chest, 1.2f, 0.2f).Play();
//       co_await OpenLid(chest);     // another routine, run as a part of this one
//   }
//
// and start it with Component::Run or on the shared scheduler, Engine::GetRoutines().
class [[nodiscard]] Routine {
  public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine() = default;
    explicit Routine(Frame frame) : m_frame(frame) {}
    Routine(Routine&& other) noexcept : m_frame(std::exchange(other.m_frame, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_frame, other.m_frame);
        return *this;
    }
    ~Routine() {
        if (m_frame) m_frame.destroy();
    }

    Frame GetFrame() const { return m_frame; }

  private:
    Frame m_frame;
};

// Remembers a started routine: whether it still runs, and the way to stop it.
class RoutineHandle {
  public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : m_run(std::move(run)) {}

    bool IsRunning() const;
    // Ends the routine. One that stops itself runs on to its next wait and ends there.
    void Stop() const;

    const std::shared_ptr<RoutineRun>& GetRun() const { return m_run; }

  private:
    std::shared_ptr<RoutineRun> m_run;
};

// One started routine with all that it awaits: the frame of an awaited routine lives inside its parent's, and
// only the innermost one is resumed.
struct RoutineRun {
    Routine root;
    std::coroutine_handle<> innermost;
    Wait wait;
    double wakeTime = 0;
    Routines* scheduler = nullptr;
    const void* owner = nullptr;
    bool isWaiting = false;
    bool isRunning = false;
    bool isStopped = false;
    bool isDone = false;

    void Begin(Routine routine);
    // Runs to the next wait. False when there is nothing left to run.
    bool Step();
};

struct Routine::promise_type {
    RoutineRun* run = nullptr;
    Frame parent;
    std::exception_ptr error;

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    struct BackToParent {
        bool await_ready() const noexcept { return false; }
        void await_suspend(Frame frame) const noexcept {
            if (const Frame parent = frame.promise().parent) frame.promise().run->innermost = parent;
        }
        void await_resume() const noexcept {}
    };
    BackToParent final_suspend() noexcept { return {}; }

    struct Nested {
        Routine child;
        bool await_ready() const noexcept { return false; }
        void await_suspend(Frame parent) noexcept {
            promise_type& inner = child.GetFrame().promise();
            inner.parent = parent;
            inner.run = parent.promise().run;
            inner.run->innermost = child.GetFrame();
        }
        void await_resume() {
            if (child.GetFrame().promise().error) std::rethrow_exception(child.GetFrame().promise().error);
        }
    };

    std::suspend_always await_transform(Wait wait) {
        run->wait = std::move(wait);
        run->isWaiting = true;
        return {};
    }
    std::suspend_always await_transform(const RoutineHandle& other) {
        return await_transform(Wait{Wait::For::Routine, 0, other.GetRun()});
    }
    template <Playing T>
    std::suspend_always await_transform(T playing) {
        return await_transform(Until([playing] { return playing.IsDone(); }));
    }
    Nested await_transform(Routine child) { return Nested{std::move(child)}; }
};

// Runs routines frame by frame. "Stop all" may be called from inside a running one.
class Routines {
  public:
    Routines() = default;
    Routines(const Routines&) = delete;
    ~Routines() { StopAll(); }

    // Runs the routine to its first wait at once. It ends with its owner, when one is given.
    RoutineHandle Start(Routine routine, const void* owner = nullptr);

    // For a closure that is a routine: pass it uncalled, so that its captures live as long as it runs.
    template <class Closure>
        requires std::is_invocable_r_v<Routine, Closure&>
    RoutineHandle Start(Closure closure, const void* owner = nullptr) {
        return Start(Keep(std::move(closure)), owner);
    }

    void Stop(const std::shared_ptr<RoutineRun>& run);
    void StopAll();
    void StopOwnedBy(const void* owner);

    // The three parts of a frame. Time moves on when it begins, so that a wait counts from the frame in which
    // it was begun, whoever in that frame began it.
    void BeginFrame(double seconds, double realSeconds);
    void Step() { Pass(false); }  // everything but what waits for the frame's end
    void FinishFrame() { Pass(true); }

    size_t CountRunning() const;

  private:
    template <class Closure>
    static Routine Keep(Closure closure) {
        co_await closure();
    }

    void Resume(const std::shared_ptr<RoutineRun>& run);
    bool IsReady(const RoutineRun& run, bool isFrameEnd) const;
    void Pass(bool isFrameEnd);

    std::vector<std::shared_ptr<RoutineRun>> m_runs;
    double m_time = 0;
    double m_realTime = 0;
    int64_t m_frame = 0;
    bool m_someFinished = false;
};

}  // namespace engine
