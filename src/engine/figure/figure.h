#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "engine/figure/skeleton_data.h"

namespace engine {

class Painter;

// Tells a routine whether an animation that it has started still plays: co_await figure.Play("hit").
class PlayedAnimation {
  public:
    PlayedAnimation() = default;
    explicit PlayedAnimation(std::shared_ptr<const bool> isDone) : m_isDone(std::move(isDone)) {}
    // True once it has ended, was replaced by another one, or its figure is gone.
    bool IsDone() const { return !m_isDone || *m_isDone; }

  private:
    std::shared_ptr<const bool> m_isDone;
};

// A hero, monster or pet in motion: a skeleton, the pictures that hang on its slots, and the animation that
// it plays. WorldFigure shows it in the world, CanvasFigure on a page.
class Figure {
  public:
    // One unit of the world is 100 pixels of a figure's pictures, as for any other sprite.
    static constexpr float PLAIN_SCALE = 0.01f;

    Figure() = default;
    Figure(const Figure&) = delete;
    ~Figure() { Stop(); }

    // Takes another skeleton, with the pictures that it was built with. nullptr empties the figure.
    void SetSkeleton(SkeletonRef skeleton, float scale = PLAIN_SCALE);
    const SkeletonRef& GetSkeleton() const { return m_skeleton; }
    float GetScale() const { return m_scale; }

    SpriteRef GetPicture(std::string_view slot) const;
    // Puts a picture in the place of the slot's own one. nullptr empties the slot; a slot that the skeleton
    // lacks is ignored.
    void SetPicture(std::string_view slot, SpriteRef sprite);
    void RemoveAllPictures();

    // Starts an animation and ends the one before it. One that the skeleton lacks ends with the next frame,
    // so that nobody waits for it for ever.
    PlayedAnimation Play(std::string_view animation, bool isLooping = false);
    // Ends the animation: the figure stands still, as it was built.
    void Stop();
    const std::string& GetAnimation() const { return m_animationName; }
    bool IsLooping() const { return m_isLooping; }
    bool HasAnimation(std::string_view animation) const;
    void SetMirrored(bool isMirrored);
    bool IsMirrored() const { return m_isMirrored; }
    void SetTimeScale(float timeScale) { m_timeScale = timeScale; }

    // Tells the name of each animation that has reached its end, and of a looping one after each round.
    Event<const std::string&>& GetCompleted() { return m_completed; }
    // Tells the signals that an animation gives at certain moments, such as "hit" when the sword lands.
    Event<const std::string&>& GetSignalled() { return m_signalled; }

    void Step(float seconds);
    // Tells whether the figure looks different than at the last call.
    bool TakeChange() { return std::exchange(m_hasChanged, false); }
    // Draws the figure with its feet at the origin of `toScreen`. `unit` is the length of one pixel of its
    // pictures before that transformation, `pixelsPerUnit` how many pixels of the screen a length of 1 takes.
    void Draw(Painter& painter, const Transform2& toScreen, float unit, float pixelsPerUnit,
              Color color) const;

  private:
    int FindSlot(std::string_view name) const;
    void GiveSignals(float time);
    void ShowOrHide(int bone, bool isShown);
    void UpdatePose();

    struct BonePose {
        Transform2 toFigure;
        float alpha = 1;
    };

    SkeletonRef m_skeleton;
    float m_scale = PLAIN_SCALE;
    std::vector<std::optional<Attachment>> m_attachments;  // by slot
    std::vector<std::optional<Attachment>> m_worn;         // what comes back when an animation has hidden it
    std::vector<BonePose> m_pose;                          // by bone
    const SkeletonData::Animation* m_animation = nullptr;
    std::string m_animationName;
    std::shared_ptr<bool> m_isDone;  // of the animation that plays
    float m_time = 0;
    float m_signalledUntil = 0;
    float m_timeScale = 1;
    bool m_isLooping = false;
    bool m_isMirrored = false;
    bool m_hasChanged = true;
    Event<const std::string&> m_completed, m_signalled;
};

}  // namespace engine
