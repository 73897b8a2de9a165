#include <benchmark/benchmark.h>

#include "app/message_center.h"
#include "engine/base/trackable.h"

namespace {

using namespace game;

struct Listener : engine::Trackable {
    void OnMessage(Message& message) { sum += message.Get<int>("int"); }
    int64_t sum = 0;
};

void MessageToTenListeners(benchmark::State& state) {
    MessageCenter::Init();
    std::array<Listener, 10> listeners;
    for (Listener& listener : listeners) {
        MessageCenter::AddListener(MessageType::Model_CurrencyChanged,
                                   MessageEvent::To<&Listener::OnMessage>(&listener));
    }
    for (auto _ : state)
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_CurrencyChanged).Add("int", 3));
    benchmark::DoNotOptimize(listeners);
}
BENCHMARK(MessageToTenListeners);

}  // namespace
