#include "app/timer_manager.h"

#include <algorithm>
#include <vector>

#include "app/log_util.h"
#include "engine/base/static_state.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"

namespace game {
namespace {

struct TimerListener {
    int type;
    TimerManager::OnTimerEventHandler handler;
    double interval;
    double counted = 0;
    bool isLeaving = false;

    bool Is(const TimerManager::OnTimerEventHandler& other, int otherType) const {
        return type == otherType && handler == other;
    }
};

std::vector<TimerListener> s_listeners;
std::vector<TimerListener> s_needAddedListeners;
double s_period = 0;  // seconds; 0 until the first start
bool s_isRunning = false;
double s_sinceTick = 0;
const engine::StaticState s_timerSession(engine::StaticState::OfSession, &TimerManager::RemoveAllListeners);
const engine::StaticState s_timerManagerState(engine::StaticState::OfProcess, s_period, s_sinceTick);

bool Holds(const std::vector<TimerListener>& listeners, const TimerManager::OnTimerEventHandler& handler,
           int type) {
    return std::any_of(listeners.begin(), listeners.end(),
                       [&](const TimerListener& listener) { return listener.Is(handler, type); });
}

// Feeds the timer with the frames' real time. It completes once in a frame at most and then starts anew.
class GlobalTimer : public engine::Component {
  public:
    void OnFrame() override {
        TimerManager::Update();
        if (!s_isRunning) return;
        s_sinceTick += engine::Engine::Current().GetRealDeltaTime();
        if (s_sinceTick < s_period) return;
        s_sinceTick = 0;
        TimerManager::OnTimerEvent();
    }
};

void CreateGlobalTimer() {
    static engine::Ref<GlobalTimer> s_globalTimer;
    if (s_globalTimer || !engine::Engine::Exists()) return;
    engine::Node* node = engine::Node::Create("GlobalTimer");
    node->KeepAcrossScenes();
    s_globalTimer = node->Add<GlobalTimer>();
}

}  // namespace

void TimerManager::StartTimer(double boostFactor) {
    s_period = 1.0f / float(boostFactor);
    s_sinceTick = 0;
    s_isRunning = true;
    CreateGlobalTimer();
    LogUtil::LogVerbose(LogUtil::GloableTimer, "gloable timer start....boost factor = ", boostFactor);
}

double TimerManager::Interval() { return s_period * 1000; }

void TimerManager::AddListener(const OnTimerEventHandler& handler, int type, double triggerMilliSeconds) {
    LogUtil::LogVerbose(LogUtil::GloableTimer, "gloable timer AddListener....");
    if (s_period == 0) return;
    for (TimerListener& listener : s_listeners) {
        if (listener.isLeaving && listener.Is(handler, type)) listener = {type, handler, triggerMilliSeconds};
    }
    if (Holds(s_needAddedListeners, handler, type) || Holds(s_listeners, handler, type)) return;
    s_needAddedListeners.push_back({type, handler, triggerMilliSeconds});
}

void TimerManager::RemoveListener(const OnTimerEventHandler& handler, int type) {
    LogUtil::LogVerbose(LogUtil::GloableTimer, "gloable timer RemoveListener....");
    std::erase_if(s_needAddedListeners,
                  [&](const TimerListener& listener) { return listener.Is(handler, type); });
    for (TimerListener& listener : s_listeners) {
        if (listener.Is(handler, type)) listener.isLeaving = true;
    }
}

void TimerManager::RemoveAllListeners() {
    s_isRunning = false;
    s_needAddedListeners.clear();
    s_listeners.clear();
}

void TimerManager::Update() {
    std::erase_if(s_listeners,
                  [](const TimerListener& listener) { return listener.isLeaving || !listener.handler; });
    s_listeners.insert(s_listeners.end(), s_needAddedListeners.begin(), s_needAddedListeners.end());
    s_needAddedListeners.clear();
}

void TimerManager::OnTimerEvent() {
    for (size_t i = 0; i < s_listeners.size(); ++i) {
        TimerListener& listener = s_listeners[i];
        listener.counted += Interval();
        if (listener.counted < std::max(listener.interval, MinTriggerMilliSeconds)) continue;
        // A copy: the handler may remove every listener, itself included.
        const OnTimerEventHandler handler = listener.handler;
        const int type = listener.type;
        handler(type);
        LogUtil::LogVerbose(LogUtil::GloableTimer, "timer invove ", type);
        if (i < s_listeners.size()) s_listeners[i].counted = 0;
    }
}

}  // namespace game
