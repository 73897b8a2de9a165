#pragma once
#include <atomic>
#include <functional>
#include <utility>

namespace engine {

// What outlives scenes and pages lives in static variables, and has to be forgotten at some time. Whoever has
// such variables says so beside them, in his .cpp:
//
//   const StaticState s_state(StaticState::OfSession, s_runningRequests, s_isWaiting);
//   const StaticState s_cache(StaticState::OfProcess, [] { GetState() = {}; });
//
// Each variable becomes what it was when the process began.
class StaticState {
  public:
    enum Lifetime {
        OfSession,  // until the app starts anew; that also happens without a new process
        OfProcess
    };

    StaticState(Lifetime lifetime, std::function<void()> forget);
    template <class... Variables>
    StaticState(Lifetime lifetime, Variables&... variables)
        : StaticState(lifetime,
                      std::function<void()>([... reset = Resetting(variables)] { (reset(), ...); })) {}

    static void ForgetSession();
    // As if the process had just begun. For tests and benchmarks, which start the app many times.
    static void ForgetAll();

  private:
    template <class T>
    static auto Resetting(T& variable) {
        return [&variable, initial = variable] { variable = initial; };
    }
    template <class T>
    static auto Resetting(std::atomic<T>& variable) {
        return [&variable, initial = variable.load()] { variable = initial; };
    }
};

}  // namespace engine
