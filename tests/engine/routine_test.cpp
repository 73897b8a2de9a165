#include "engine/scene/routine.h"

#include "engine/scene/engine.h"
#include "engine/scene/scene.h"
#include "engine/scene/tween.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Notes {
    std::vector<std::string> lines;
    void Add(std::string line) { lines.push_back(std::move(line)); }
};

// Tells when the frame of a routine is destroyed.
struct Guard {
    Notes& log;
    std::string name;
    ~Guard() { log.Add(name + " gone"); }
};

Routine Inner(Notes& log) {
    const Guard guard{log, "inner"};
    log.Add("inner begins");
    co_await NextFrame();
    log.Add("inner ends");
}

Routine Outer(Notes& log) {
    const Guard guard{log, "outer"};
    co_await Inner(log);
    co_await Seconds(0.5);
    log.Add("half a second later");
    co_await EndOfFrame();
    log.Add("end of frame");
}

TEST(Routines, WaitForFramesTimeAndEachOther) {
    Notes log;
    Routines routines;
    const RoutineHandle outer = routines.Start(Outer(log));
    routines.Start([&]() -> Routine {
        co_await outer;
        log.Add("waited");
    });
    const auto frame = [&](double seconds) {
        log.Add("-");
        routines.BeginFrame(seconds, seconds);
        routines.Step();
        routines.FinishFrame();
    };
    frame(0.1);
    frame(0.4);
    frame(0.1);
    EXPECT_THAT(log.lines, ElementsAre("inner begins", "-", "inner ends", "inner gone", "-", "-",
                                       "half a second later", "end of frame", "outer gone", "waited"));
    EXPECT_EQ(routines.CountRunning(), 0u);
}

TEST(Routines, OneThatIsStoppedByWhatItWaitsForIsOver) {
    Notes log;
    Routines routines;
    RoutineHandle waiting;
    waiting = routines.Start([&]() -> Routine {
        const Guard guard{log, "waiting"};
        co_await Until([&] {
            waiting.Stop();
            return true;
        });
        log.Add("never");
    });
    routines.BeginFrame(0.1, 0.1);
    routines.Step();
    EXPECT_THAT(log.lines, ElementsAre("waiting gone"));
}

TEST(Routines, StopAllFromInsideLetsTheStepEnd) {
    Notes log;
    Routines routines;
    routines.Start(Outer(log));
    routines.Start([&]() -> Routine {
        const Guard guard{log, "stopper"};
        co_await NextFrame();
        const auto nested = [&]() -> Routine {
            routines.StopAll();
            log.Add("after the stop");
            co_await NextFrame();
            log.Add("never");
        };
        co_await nested();
    });
    routines.BeginFrame(0.1, 0.1);
    routines.Step();
    EXPECT_THAT(log.lines, ElementsAre("inner begins", "inner ends", "inner gone", "outer gone",
                                       "after the stop", "stopper gone"));
    EXPECT_EQ(routines.CountRunning(), 0u);
}

TEST(Routines, EndWithTheirComponent) {
    Engine engine;
    Notes log;
    Node* page = Node::Create("page");
    page->Add<Component>()->Run(Outer(log));
    const RoutineHandle shared = engine.GetRoutines().Start([]() -> Routine { co_await Seconds(10); });
    page->Destroy();
    engine.Frame(0.01);
    EXPECT_EQ(log.lines.back(), "outer gone");
    EXPECT_TRUE(shared.IsRunning());
}

TEST(Routines, AWaitCountsFromTheFrameThatBeganIt) {
    struct Fuse : Component {
        void OnFrame() override {
            if (!fuse.IsRunning() && !hasBurnt)
                fuse = Run([this]() -> Routine {
                    co_await Seconds(0.5);
                    co_await RealSeconds(0.5);
                    hasBurnt = true;
                });
        }
        RoutineHandle fuse;
        bool hasBurnt = false;
    };
    Engine engine;
    const auto* fuse = Node::Create("bomb")->Add<Fuse>();
    for (int i = 0; i < 4; ++i) engine.Frame(0.25);
    EXPECT_FALSE(fuse->hasBurnt);
    engine.Frame(0.25);
    EXPECT_TRUE(fuse->hasBurnt);
}

TEST(Routines, SlowMotionHoldsUpOnlyWhatFollowsTheGamesTime) {
    Engine engine;
    engine.SetTimeScale(0.1f);
    const auto game = engine.GetRoutines().Start([]() -> Routine { co_await Seconds(0.9); });
    const auto real = engine.GetRoutines().Start([]() -> Routine { co_await RealSeconds(0.9); });
    for (int i = 0; i < 5; ++i) engine.Frame(0.25);
    EXPECT_TRUE(game.IsRunning());
    EXPECT_FALSE(real.IsRunning());
}

TEST(Tweens, PlayInTurnAndTogether) {
    Engine engine;
    Node* node = Node::Create("box");
    bool isDone = false;
    Tween::Move(*node, {10, 0}, 1)
        .Together(Tween::Scale(*node, 3, 1))
        .Then(Tween::MoveY(*node, 20, 1))
        .With(Ease::Linear)
        .OnDone([&] { isDone = true; })
        .Play();
    engine.Frame(0.5);
    EXPECT_FLOAT_EQ(node->GetAnchoredPosition().x, 5);
    EXPECT_FLOAT_EQ(node->GetScale().x, 2);
    engine.Frame(1);
    EXPECT_FLOAT_EQ(node->GetAnchoredPosition().x, 10);
    EXPECT_FLOAT_EQ(node->GetAnchoredPosition().y, 10);
    EXPECT_FALSE(isDone);
    engine.Frame(1);
    EXPECT_FLOAT_EQ(node->GetAnchoredPosition().y, 20);
    EXPECT_TRUE(isDone);
}

TEST(Tweens, EndWithWhatTheyMove) {
    Engine engine;
    Node* node = Node::Create("box");
    const TweenHandle endless = Tween::Rotate(*node, 360, 1).Loop().Play();
    Tween::MoveX(*node, 10, 1).Play().Pause();
    bool isTold = false;
    Tween::Scale(*node, 2, 1).Then(Tween::Delay(1.4f)).OnDone([&] { isTold = true; }).Play();
    engine.Frame(2.25);
    EXPECT_FALSE(endless.IsDone());
    node->Destroy();
    engine.Frame(0.1);
    engine.Frame(0.1);
    EXPECT_TRUE(endless.IsDone());
    EXPECT_FALSE(isTold) << "a pause at the end doesn't outlive what was moved";
    EXPECT_EQ(engine.GetTweens().CountPlaying(), 0u);
}

TEST(Tweens, APauseAloneIsAClock) {
    Engine engine;
    int rings = 0;
    Tween::Delay(1).OnDone([&] { ++rings; }).Play();
    engine.Frame(0.9);
    EXPECT_EQ(rings, 0);
    engine.Frame(0.2);
    EXPECT_EQ(rings, 1);
}

TEST(Tweens, EveryEaseBeginsAndEndsExactly) {
    for (int ease = 0; ease <= int(Ease::OutBounce); ++ease) {
        EXPECT_NEAR(ApplyEase(Ease(ease), 0), 0, 1e-5) << ease;
        EXPECT_NEAR(ApplyEase(Ease(ease), 1), 1, 1e-5) << ease;
    }
}

}  // namespace
}  // namespace engine
