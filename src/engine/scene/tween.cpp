/*
 * Describes animations as timed parts and plays them. A Tween only gathers parts and settings;
 * Play moves them into a TweenRun, which the engine's Tweens and the TweenHandle share. Step
 * advances the runs, Advance turns time into rounds, and ApplyAt gives the parts their eased
 * share. A part reads its start value when it is first reached, not when it is described. A run
 * ends by its isDone flag, and Step removes it after the walk.
 */
#include "engine/scene/tween.h"

#include <numbers>

#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/swaying.h"

namespace engine {

struct TweenRun {
    std::vector<Tween::Part> parts;
    float length = 0;
    int rounds = 1;
    int roundsDone = 0;
    float time = 0;
    bool isInRealTime = false;
    bool isPaused = false;
    bool isDone = false;
    // True while Tweens holds the run, so that Restart doesn't add it twice and have it advance at
    // double speed.
    bool isListed = false;
    std::function<void()> onDone;

    void ApplyAt(float now);
    void BeginRound();
    void Advance(float seconds);
    void Finish();
};

// Parts run in the order of their beginnings, so that a later one starts from where an earlier one ended.
void TweenRun::ApplyAt(float now) {
    for (Tween::Part& part : parts) {
        if (now < part.begin || part.isEnded) continue;
        // A pause has no living target either, and so ends here before its empty `start` could be
        // called.
        if (!part.target.IsAlive()) {
            part.isEnded = true;
            continue;
        }
        // Kept for later rounds, which therefore begin at the same value: a move from 0 to 100
        // jumps back to 0 and doesn't go on from 100.
        if (!part.apply) part.apply = part.start();
        const float share = part.seconds > 0 ? std::min((now - part.begin) / part.seconds, 1.0f) : 1;
        // An ended part gets its last value once and then leaves it to later parts that move the
        // same thing.
        part.isEnded = share >= 1;
        part.apply(ApplyEase(part.ease, share));
    }
}

void TweenRun::BeginRound() {
    time = 0;
    for (Tween::Part& part : parts) part.isEnded = false;
}

void TweenRun::Advance(float seconds) {
    // Pauses have no target, and don't keep a tween alive whose other parts have lost theirs.
    const auto hasTarget = [](const Tween::Part& part) { return part.target.WasSet(); };
    const auto isAlive = [](const Tween::Part& part) { return part.target.IsAlive(); };
    // Such a run ends without onDone. The check comes before the one for pauses, so a paused run
    // is let go too.
    if (std::ranges::any_of(parts, hasTarget) && std::ranges::none_of(parts, isAlive)) {
        isDone = true;
        return;
    }
    if (isPaused) return;
    time += seconds;
    // With a length of 1 and three rounds, a time of 2.2 finishes two rounds here and leaves 0.2
    // for the third, so a long frame loses no time.
    while (!isDone && time >= length) {
        const float beyond = time - length;
        ApplyAt(length);
        if (isDone) return;  // a listener stopped it
        ++roundsDone;
        if (rounds != Tween::ENDLESS && roundsDone >= rounds) return Finish();
        if (length <= 0) return;  // an endless round of no length would never let go of the frame
        BeginRound();
        time = beyond;
    }
    ApplyAt(time);
}

void TweenRun::Finish() {
    // Set before the call, so that a listener may Restart the run and have it go on.
    isDone = true;
    if (onDone) onDone();
}

// Falls, and jumps up three times, each time lower.
static float Bounce(float t) {
    // This is 2.75 squared, so the fall reaches 1 at t = 1/2.75. The later arcs dip to 0.75,
    // 0.9375 and 0.984375 in their middles and come back to 1.
    constexpr float STEEP = 7.5625f;
    if (t < 1 / 2.75f) return STEEP * t * t;
    const float middle = t < 2 / 2.75f ? 1.5f : t < 2.5f / 2.75f ? 2.25f : 2.625f;
    const float floor = t < 2 / 2.75f ? 0.75f : t < 2.5f / 2.75f ? 0.9375f : 0.984375f;
    t -= middle / 2.75f;
    return STEEP * t * t + floor;
}

float ApplyEase(Ease ease, float t) {
    constexpr float PI = std::numbers::pi_v<float>;
    switch (ease) {
        case Ease::Linear:
            return t;
        case Ease::InQuad:
            return t * t;
        case Ease::OutQuad:
            return t * (2 - t);
        case Ease::InOutQuad:
            return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
        case Ease::InCubic:
            return t * t * t;
        case Ease::OutCubic:
            return 1 - (1 - t) * (1 - t) * (1 - t);
        case Ease::InSine:
            return 1 - std::cos(t * PI / 2);
        case Ease::OutSine:
            return std::sin(t * PI / 2);
        case Ease::InOutSine:
            return (1 - std::cos(t * PI)) / 2;
        // Passes the goal and returns: about 1.1 near t = 0.58, and 1 at the end.
        case Ease::OutBack: {
            const float overshoot = 1.70158f, back = t - 1;
            return 1 + back * back * ((overshoot + 1) * back + overshoot);
        }
        case Ease::OutElastic:
            // The formula only comes near the goal, about 1.0005 at t = 1, so the ends are given
            // by hand.
            if (t <= 0 || t >= 1) return t <= 0 ? 0.0f : 1.0f;
            return std::pow(2.0f, -10 * t) * std::sin((t - 0.075f) * 2 * PI / 0.3f) + 1;
        case Ease::InOutElastic: {
            if (t <= 0 || t >= 1) return t <= 0 ? 0.0f : 1.0f;
            const float wave = std::sin((20 * t - 11.125f) * 2 * PI / 4.5f);
            return t < 0.5f ? -std::pow(2.0f, 20 * t - 10) * wave / 2
                            : std::pow(2.0f, 10 - 20 * t) * wave / 2 + 1;
        }
        case Ease::OutBounce:
            return Bounce(t);
    }
    return t;
}

// --------------------------------------------------------------------------------------------- description

Tween Tween::Make(const Trackable& target, float seconds, std::function<Apply()> start) {
    Tween tween;
    tween.m_parts.push_back({.target = LifeWatch(target), .seconds = seconds, .start = std::move(start)});
    return tween;
}

Color Tween::Mix(Color from, Color to, float share) {
    // Eases can overshoot: from 0 to 255, a share of 1.1 gives 280.5, which without the clamp
    // would wrap round to a small number in 8 bits.
    const auto mix = [&](uint8_t a, uint8_t b) {
        return uint8_t(std::lround(std::clamp(Mix(float(a), float(b), share), 0.0f, 255.0f)));
    };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

Tween Tween::Move(Node& node, Vec2 to, float seconds) {
    return Change<Vec2>(
        node, [&node] { return node.GetAnchoredPosition(); },
        [&node](Vec2 value) { node.SetAnchoredPosition(value); }, to, seconds);
}
Tween Tween::MoveX(Node& node, float to, float seconds) {
    return Change<float>(
        node, [&node] { return node.GetAnchoredPosition().x; },
        [&node](float x) {
            // y is read afresh rather than remembered, so a MoveY can run on the node at the same
            // time.
            node.SetAnchoredPosition({x, node.GetAnchoredPosition().y});
        },
        to, seconds);
}
Tween Tween::MoveY(Node& node, float to, float seconds) {
    return Change<float>(
        node, [&node] { return node.GetAnchoredPosition().y; },
        [&node](float y) {
            node.SetAnchoredPosition({node.GetAnchoredPosition().x, y});
        },
        to, seconds);
}
Tween Tween::MoveLocal(Node& node, Vec2 to, float seconds) {
    return Change<Vec2>(
        node, [&node] { return node.GetLocalPosition(); },
        [&node](Vec2 value) { node.SetLocalPosition(value); }, to, seconds);
}
Tween Tween::Scale(Node& node, Vec2 to, float seconds) {
    return Change<Vec2>(
        node, [&node] { return node.GetScale(); }, [&node](Vec2 value) { node.SetScale(value); }, to,
        seconds);
}
Tween Tween::Rotate(Node& node, float to, float seconds) {
    return Change<float>(
        node, [&node] { return node.GetRotation(); }, [&node](float value) { node.SetRotation(value); }, to,
        seconds);
}

// How far out a punched value is: a wave that dies down to nothing.
static float PunchAt(float share, int vibrato, float elasticity) {
    // vibrato counts half waves: at 10, a share of 0.05 is the first peak and gives 0.95. Swings
    // to the other side are scaled by elasticity, and at a share of 1 nothing is left.
    const float wave = std::sin(share * float(vibrato) * std::numbers::pi_v<float>);
    return (1 - share) * (wave < 0 ? wave * elasticity : wave);
}

Tween Tween::PunchScale(Node& node, Vec2 punch, float seconds, int vibrato, float elasticity) {
    return Make(node, seconds,
                [=, &node]() -> Apply {
                    return [=, &node, from = node.GetScale()](float share) {
                        node.SetScale(from + punch * PunchAt(share, vibrato, elasticity));
                    };
                })
        .With(Ease::Linear);
}
Tween Tween::PunchRotation(Node& node, float degrees, float seconds, int vibrato, float elasticity) {
    return Make(node, seconds,
                [=, &node]() -> Apply {
                    return [=, &node, from = node.GetRotation()](float share) {
                        node.SetRotation(from + degrees * PunchAt(share, vibrato, elasticity));
                    };
                })
        .With(Ease::Linear);
}

Tween Tween::Delay(float seconds) {
    Tween tween;
    tween.m_parts.push_back({.seconds = seconds});
    return tween;
}

float Tween::GetLength() const {
    float length = 0;
    // Parts can overlap, so the latest end counts, not the sum.
    for (const Part& part : m_parts) length = std::max(length, part.begin + part.seconds);
    return length;
}

Tween&& Tween::With(Ease ease) && {
    for (Part& part : m_parts) part.ease = ease;
    return std::move(*this);
}
Tween&& Tween::After(float seconds) && {
    for (Part& part : m_parts) part.begin += seconds;
    return std::move(*this);
}
// A part of 0.5 seconds put after a tween of 1 second begins at 1 and makes the whole 1.5 long.
Tween&& Tween::Then(Tween next) && { return std::move(*this).Together(std::move(next).After(GetLength())); }
Tween&& Tween::Together(Tween other) && {
    // Only the parts are taken over; the rounds, listener and choice of clock of the other tween
    // are dropped.
    std::move(other.m_parts.begin(), other.m_parts.end(), std::back_inserter(m_parts));
    return std::move(*this);
}
Tween&& Tween::Loop(int times) && {
    m_rounds = times;
    return std::move(*this);
}
Tween&& Tween::OnDone(std::function<void()> call) && {
    m_onDone = std::move(call);
    return std::move(*this);
}
Tween&& Tween::InRealTime() && {
    m_isInRealTime = true;
    return std::move(*this);
}

TweenHandle Tween::Play() && {
    auto run = std::make_shared<TweenRun>();
    run->length = GetLength();
    run->parts = std::move(m_parts);
    // ApplyAt relies on this order; parts with the same beginning stay in the order in which they
    // were added.
    std::stable_sort(run->parts.begin(), run->parts.end(),
                     [](const Part& a, const Part& b) { return a.begin < b.begin; });
    run->rounds = m_rounds;
    run->isInRealTime = m_isInRealTime;
    run->onDone = std::move(m_onDone);
    Engine::Current().GetTweens().Add(run);
    return TweenHandle(std::move(run));
}

// -------------------------------------------------------------------------------------------------- playing

bool TweenHandle::IsDone() const { return !m_run || m_run->isDone; }
// Leaves the values where they are and doesn't call onDone.
void TweenHandle::Stop() const {
    if (m_run) m_run->isDone = true;
}
void TweenHandle::Complete() const {
    if (IsDone()) return;
    // An endless tween has no end to jump to. Others skip their remaining rounds and call onDone
    // once.
    if (m_run->rounds == Tween::ENDLESS) return Stop();
    m_run->ApplyAt(m_run->length);
    m_run->Finish();
}
void TweenHandle::Pause() const {
    if (m_run) m_run->isPaused = true;
}
void TweenHandle::Resume() const {
    if (m_run) m_run->isPaused = false;
}
void TweenHandle::Restart() const {
    if (!m_run) return;
    m_run->isDone = m_run->isPaused = false;
    m_run->roundsDone = 0;
    m_run->BeginRound();
    // From the last part to the first: what several parts move ends where the first one started.
    for (auto part = m_run->parts.rbegin(); part != m_run->parts.rend(); ++part)
        if (part->apply && part->target.IsAlive()) part->apply(0);
    if (!m_run->isListed) Engine::Current().GetTweens().Add(m_run);
}

Tweens::~Tweens() = default;

void Tweens::Add(std::shared_ptr<TweenRun> run) {
    run->isListed = true;
    m_runs.push_back(std::move(run));
}

void Tweens::Step(double seconds, double realSeconds) {
    // The count is fixed beforehand: tweens that a listener plays during the walk wait for the
    // next step.
    for (size_t i = 0, count = m_runs.size(); i < count; ++i) {
        // A copy of the pointer, since such an addition may move the vector's storage.
        const std::shared_ptr<TweenRun> run = m_runs[i];
        if (run->isDone) continue;
        // What an endless run changes doesn't count as a move; for other runs this object does
        // nothing.
        const Swaying swaying(run->rounds == Tween::ENDLESS);
        run->Advance(float(run->isInRealTime ? realSeconds : seconds));
    }
    std::erase_if(m_runs, [](const auto& run) {
        if (run->isDone) run->isListed = false;
        return run->isDone;
    });
}

}  // namespace engine
