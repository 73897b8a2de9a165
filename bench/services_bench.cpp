/*
 * Times small services that the game calls very often: sending a message, ticking the timers,
 * writing an amount as text and finding a text by its key. Each benchmark prepares its service
 * before the loop and times the bare call inside it. The first two go through static services to
 * listeners that live on the benchmark's own stack.
 */
#include <benchmark/benchmark.h>

#include "app/custom_double.h"
#include "app/localization_service.h"
#include "app/message_center.h"
#include "app/timer_manager.h"
#include "engine/base/device.h"
#include "engine/base/trackable.h"

namespace {

using namespace game;

struct Listener : engine::Trackable {
    void OnMessage(Message& message) { sum += message.Get<int>("int"); }
    void OnTimer(int type) { sum += type; }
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
    // Each message adds 3 to each of the ten sums; using them here keeps the compiler from
    // dropping that work.
    benchmark::DoNotOptimize(listeners);
}
BENCHMARK(MessageToTenListeners);

void TickWithTwoHundredListeners(benchmark::State& state) {
    TimerManager::StartTimer(1);
    std::array<Listener, 200> listeners;
    for (Listener& listener : listeners) {
        TimerManager::AddListener(TimerManager::OnTimerEventHandler::To<&Listener::OnTimer>(&listener), -1,
                                  1000);
    }
    for (auto _ : state) {
        TimerManager::Update();
        TimerManager::OnTimerEvent();
    }
    // The handlers point into the local array, so they must be removed before it goes out of
    // scope.
    TimerManager::RemoveAllListeners();
}
BENCHMARK(TickWithTwoHundredListeners);

void AmountAsText(benchmark::State& state) {
    double amount = 1234567;
    for (auto _ : state) benchmark::DoNotOptimize(CustomDouble(amount += 1000).ToString());
}
BENCHMARK(AmountAsText);

// What the standard library takes for the same digits, without the rounding and the unit.
void AmountByPrintf(benchmark::State& state) {
    // Starts and grows as in AmountAsText, so both format the same amounts: the first is 1235567,
    // which gives "1.24" here.
    double amount = 1234567;
    std::array<char, 64> text;
    for (auto _ : state)
        benchmark::DoNotOptimize(std::snprintf(text.data(), text.size(), "%.2f", (amount += 1000) / 1e6));
}
BENCHMARK(AmountByPrintf);

void TextByKey(benchmark::State& state) {
    engine::Device::Current().facts.builtInFolder = CONTENT_FOLDER;
    const LocalizationService service;
    for (auto _ : state) benchmark::DoNotOptimize(service.Get("rpg.common.countdown.day"));
}
BENCHMARK(TextByKey);

}  // namespace
