/*
 * Measures one Invoke of an event with ten listeners, each reached through a delegate bound to
 * Listener::Hear, whose sums are kept from being optimized away.
 */
#include <benchmark/benchmark.h>

#include "engine/base/event.h"

namespace {

struct Listener : engine::Trackable {
    void Hear(int value) { sum += value; }
    int64_t sum = 0;
};

void EventToTenListeners(benchmark::State& state) {
    engine::Event<int> event;
    std::array<Listener, 10> listeners;
    for (Listener& listener : listeners)
        event.Add(engine::Delegate<void(int)>::To<&Listener::Hear>(&listener));
    for (auto _ : state) event.Invoke(1);
    benchmark::DoNotOptimize(listeners);
}
BENCHMARK(EventToTenListeners);

}  // namespace
