#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/trackable.h"

namespace engine {

class Node;

enum class Ease {
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InSine,
    OutSine,
    InOutSine,
    OutBack,
    OutElastic,
    InOutElastic,
    OutBounce
};

// How far a movement is, from 0 to 1, after this share of its time.
float ApplyEase(Ease ease, float share);

struct TweenRun;

// Remembers a tween that plays. Routines can wait for it.
class TweenHandle {
  public:
    TweenHandle() = default;
    explicit TweenHandle(std::shared_ptr<TweenRun> run) : m_run(std::move(run)) {}

    bool IsDone() const;
    void Stop() const;      // where it is
    void Complete() const;  // at its end; an endless one stops where it is
    void Pause() const;
    void Resume() const;
    void Restart() const;  // from the values it first started with, also when it was done

  private:
    std::shared_ptr<TweenRun> m_run;
};

// A change of something over time, described first and then played:
//
//   Tween::Scale(node, 1.2f, 0.1f).Then(Tween::Scale(node, 1, 0.2f)).Play();
//
// Without a named ease it slows down towards its end. It ends with the object that it moves, not with whoever
// started it.
class Tween {
  public:
    static constexpr int ENDLESS = -1;

    static Tween Move(Node& node, Vec2 anchoredPosition, float seconds);
    static Tween MoveX(Node& node, float anchoredX, float seconds);
    static Tween MoveY(Node& node, float anchoredY, float seconds);
    static Tween MoveLocal(Node& node, Vec2 localPosition, float seconds);
    static Tween Scale(Node& node, Vec2 scale, float seconds);
    static Tween Scale(Node& node, float scale, float seconds) {
        return Scale(node, Vec2{scale, scale}, seconds);
    }
    static Tween Rotate(Node& node, float degrees, float seconds);
    // Swings around the present value and comes back to it; elasticity 0 to 1 says how far it swings back.
    static Tween PunchScale(Node& node, Vec2 punch, float seconds, int vibrato = 10, float elasticity = 1);
    static Tween PunchRotation(Node& node, float degrees, float seconds, int vibrato = 10,
                               float elasticity = 1);
    // Nothing but time, to put a pause between others.
    static Tween Delay(float seconds);

    // Anything else: `read` is asked when the part begins, `write` gets every value on the way.
    template <class Value>
    static Tween Change(const Trackable& target, std::function<Value()> read,
                        std::function<void(Value)> write, Value to, float seconds) {
        return Make(target, seconds, [read, write, to]() -> Apply {
            return [write, to, from = read()](float share) { write(Mix(from, to, share)); };
        });
    }

    Tween&& With(Ease ease) &&;            // for every part described so far
    Tween&& After(float seconds) &&;       // begins later
    Tween&& Then(Tween next) &&;           // after all of this
    Tween&& Together(Tween other) &&;      // beginning with this
    Tween&& Loop(int times = ENDLESS) &&;  // each round from the start again
    Tween&& OnDone(std::function<void()> call) &&;
    Tween&& InRealTime() &&;  // also in slow motion

    TweenHandle Play() &&;

    using Apply = std::function<void(float share)>;
    struct Part {
        LifeWatch target;
        float begin = 0;
        float seconds = 0;
        Ease ease = Ease::OutQuad;
        std::function<Apply()> start;
        Apply apply;  // set when the part has begun
        bool isEnded = false;
    };

  private:
    static Tween Make(const Trackable& target, float seconds, std::function<Apply()> start);
    static float Mix(float from, float to, float share) { return from + (to - from) * share; }
    static Vec2 Mix(Vec2 from, Vec2 to, float share) { return Lerp(from, to, share); }
    static Color Mix(Color from, Color to, float share);

    float GetLength() const;

    std::vector<Part> m_parts;
    int m_rounds = 1;
    bool m_isInRealTime = false;
    std::function<void()> m_onDone;
};

// Plays all tweens, frame by frame.
class Tweens {
  public:
    ~Tweens();
    void Step(double seconds, double realSeconds);
    void Add(std::shared_ptr<TweenRun> run);
    size_t CountPlaying() const { return m_runs.size(); }

  private:
    std::vector<std::shared_ptr<TweenRun>> m_runs;
};

}  // namespace engine
