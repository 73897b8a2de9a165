#include "engine/base/event.h"

namespace engine {
namespace {

struct Listener : Trackable {
    void Hear(int value) { heard.push_back(value); }
    void HearAndLeave(int value) {
        heard.push_back(value);
        event->Remove(Event<int>::Listener::To<&Listener::HearAndLeave>(this));
    }
    Event<int>* event = nullptr;
    std::vector<int> heard;
};

TEST(Delegate, EqualsByObjectAndFunction) {
    using Call = Delegate<void(int)>;
    Listener one, other;
    EXPECT_EQ(Call::To<&Listener::Hear>(&one), Call::To<&Listener::Hear>(&one));
    EXPECT_NE(Call::To<&Listener::Hear>(&one), Call::To<&Listener::Hear>(&other));
    EXPECT_NE(Call::To<&Listener::Hear>(&one), Call::To<&Listener::HearAndLeave>(&one));
    const Call closure([](int) {});
    const Call copy = closure;
    EXPECT_EQ(closure, copy);

    std::optional<Listener> place(std::in_place);
    const Call old = Call::To<&Listener::Hear>(&*place);
    place.emplace();
    EXPECT_NE(old, Call::To<&Listener::Hear>(&*place)) << "another object at the same place";
}

TEST(Event, ListenersMayLeaveOrDieDuringACall) {
    Event<int> event;
    Listener leaving;
    leaving.event = &event;
    auto dying = std::make_unique<Listener>();
    Listener last;
    event.Add(Event<int>::Listener::To<&Listener::HearAndLeave>(&leaving));
    event.Add([&dying](int) { dying.reset(); });
    event.Add(Event<int>::Listener::To<&Listener::Hear>(dying.get()));
    event.Add(Event<int>::Listener::To<&Listener::Hear>(&last));

    event.Invoke(1);
    event.Invoke(2);

    EXPECT_THAT(leaving.heard, testing::ElementsAre(1));
    EXPECT_THAT(last.heard, testing::ElementsAre(1, 2));
    EXPECT_EQ(event.Count(), 2u) << "the dead listener and the one that left are gone";
}

// Texts listen to the language, which hardly ever changes, and go with their pages.
TEST(Event, ListenersWhoseObjectIsGoneDontPileUp) {
    struct Page : Trackable {
        void OnChange() { ++changes; }
        int changes = 0;
    };
    Event<> event;
    Page lasting;
    event.Add(Delegate<void()>::To<&Page::OnChange>(&lasting));
    for (int i = 0; i < 10'000; ++i) {
        Page passing;
        event.Add(Delegate<void()>::To<&Page::OnChange>(&passing));
    }
    EXPECT_LT(event.Count(), 10u);
    event.Invoke();
    EXPECT_EQ(lasting.changes, 1);
}

}  // namespace
}  // namespace engine
