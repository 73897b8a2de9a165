#include "app/timer_manager.h"

#include "engine/base/trackable.h"
#include "engine/scene/engine.h"

namespace game {
namespace {

using testing::ElementsAre;
using Handler = TimerManager::OnTimerEventHandler;

struct TimedView : engine::Trackable {
    void OnTimer(int type) { fired.push_back(type); }
    std::vector<int> fired;
};

struct TimerManagerTest : testing::Test {
    TimerManagerTest() {
        TimerManager::RemoveAllListeners();
        TimerManager::StartTimer(1);
    }
    ~TimerManagerTest() override { TimerManager::RemoveAllListeners(); }

    static void Tick(int times = 1) {
        for (int i = 0; i < times; ++i) {
            TimerManager::Update();
            TimerManager::OnTimerEvent();
        }
    }
    size_t CountFired(int ticks) {
        view.fired.clear();
        Tick(ticks);
        return view.fired.size();
    }

    TimedView view;
    Handler handler = Handler::To<&TimedView::OnTimer>(&view);
};

TEST_F(TimerManagerTest, FiresWhenTheIntervalHasRunOut) {
    const std::pair<double, size_t> CASES[] = {{0, 60},    {200, 60},  {1000, 60},
                                               {2500, 20}, {3000, 20}, {60000, 1}};
    for (const auto& [interval, fired] : CASES) {
        TimerManager::AddListener(handler, -1, interval);
        EXPECT_EQ(CountFired(60), fired) << interval;
        TimerManager::RemoveListener(handler, -1);
        Tick();
    }
    TimerManager::StartTimer(10);
    TimerManager::AddListener(handler, -1, 100);
    EXPECT_EQ(CountFired(10), 5u) << "never more often than every 200 ms";
}

TEST_F(TimerManagerTest, OneListenerForEachHandlerAndType) {
    TimerManager::AddListener(handler, 3, 1000);
    TimerManager::AddListener(handler, 3, 5000);
    TimerManager::AddListener(handler, 4, 2000);
    TimerManager::RemoveListener(handler, 5);
    Tick(4);
    EXPECT_THAT(view.fired, ElementsAre(3, 3, 4, 3, 3, 4));
    TimerManager::AddListener(handler, 3, 5000);
    EXPECT_EQ(CountFired(4), 6u) << "whoever is there keeps his interval";
}

TEST_F(TimerManagerTest, RemovedAndAddedAgainStartsAnewWithTheNewInterval) {
    TimerManager::AddListener(handler, 7, 3000);
    Tick(2);
    TimerManager::RemoveListener(handler, 7);
    TimerManager::AddListener(handler, 7, 2000);
    EXPECT_EQ(CountFired(1), 0u);
    EXPECT_EQ(CountFired(1), 1u);
    TimerManager::AddListener(handler, 8, 1000);
    TimerManager::RemoveListener(handler, 8);
    EXPECT_EQ(CountFired(2), 1u) << "type 8 never joined";
}

TEST_F(TimerManagerTest, ChangesDuringATickCountFromTheNextFrame) {
    TimedView later;
    const Handler laterHandler = Handler::To<&TimedView::OnTimer>(&later);
    const Handler change([&](int) {
        TimerManager::RemoveListener(laterHandler, 1);
        TimerManager::AddListener(handler, 2, 0);
    });
    TimerManager::AddListener(change, 0, 0);
    TimerManager::AddListener(laterHandler, 1, 0);
    Tick();
    EXPECT_THAT(later.fired, ElementsAre(1)) << "still called in the tick that removes it";
    EXPECT_THAT(view.fired, ElementsAre());
    Tick();
    EXPECT_THAT(later.fired, ElementsAre(1));
    EXPECT_THAT(view.fired, ElementsAre(2));
}

TEST_F(TimerManagerTest, RemovingAllEndsTheRunningTick) {
    TimerManager::AddListener(Handler([](int) { TimerManager::RemoveAllListeners(); }), 0, 0);
    TimerManager::AddListener(handler, 1, 0);
    EXPECT_EQ(CountFired(2), 0u);
}

TEST_F(TimerManagerTest, FramesMakeItTick) {
    engine::Engine engine;
    TimerManager::StartTimer(1);
    auto dying = std::make_unique<TimedView>();
    TimerManager::AddListener(Handler::To<&TimedView::OnTimer>(dying.get()), 1, 0);
    TimerManager::AddListener(handler, 1, 0);
    dying.reset();
    for (int frame = 0; frame < 9; ++frame) engine.Frame(0.25);
    EXPECT_EQ(view.fired.size(), 2u);
    engine.Frame(30);
    engine.Frame(0.25);
    EXPECT_EQ(view.fired.size(), 3u) << "time away brings one tick, not thirty";

    TimerManager::RemoveAllListeners();
    TimerManager::AddListener(handler, 1, 0);
    engine.Frame(5);
    EXPECT_EQ(view.fired.size(), 3u) << "accepted, but nothing ticks before the next start";
    TimerManager::StartTimer(1);
    engine.Frame(1);
    EXPECT_EQ(view.fired.size(), 4u);
}

}  // namespace
}  // namespace game
