#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "engine/figure/skeleton_data.h"

namespace engine {

class Painter;

// Remembers one playing of an animation, for routines that wait for it.
class PlayedAnimation {
  public:
    PlayedAnimation() = default;
    explicit PlayedAnimation(std::shared_ptr<const bool> isDone) : m_isDone(std::move(isDone)) {}
    // Over, or replaced by another one, or the figure is gone.
    bool IsDone() const { return !m_isDone || *m_isDone; }

  private:
    std::shared_ptr<const bool> m_isDone;
};

// A living skeleton: what its slots hold now, and the animation that it plays. WorldFigure and CanvasFigure
// show one.
class Figure {
  public:
    // One unit of the world is 100 pixels of a figure's pictures, as for any other sprite.
    static constexpr float PLAIN_SCALE = 0.01f;

    Figure() = default;
    Figure(const Figure&) = delete;
    ~Figure() { Stop(); }

    // Starts anew with the skeleton as it was built; nothing leaves an empty figure.
    void SetSkeleton(SkeletonRef skeleton, float scale = PLAIN_SCALE);
    const SkeletonRef& GetSkeleton() const { return m_skeleton; }
    float GetScale() const { return m_scale; }

    // Slots are asked for by name; of one that the skeleton lacks, everything is nothing.
    bool HasSlot(std::string_view slot) const { return FindSlot(slot) >= 0; }
    SpriteRef GetPicture(std::string_view slot) const;
    // Hangs a picture on the slot, where the one that it was built with hangs; nothing empties the slot.
    void SetPicture(std::string_view slot, SpriteRef sprite);
    void RemoveAllPictures();

    // Plays in place of what played before. An animation that the skeleton lacks is over with the next frame,
    // so that whoever waits for its end goes on.
    PlayedAnimation Play(std::string_view animation, bool isLooping = false);
    // Stands still in the pose that it was built in.
    void Stop();
    const std::string& GetAnimation() const { return m_animationName; }
    bool HasAnimation(std::string_view animation) const;
    void SetMirrored(bool isMirrored);
    void SetTimeScale(float timeScale) { m_timeScale = timeScale; }

    // An animation has reached its end, each round of a looping one too: its name.
    Event<const std::string&>& GetCompleted() { return m_completed; }
    // A signal that the animation gives on its way, such as "hit".
    Event<const std::string&>& GetSignalled() { return m_signalled; }

    void Step(float seconds);
    // Whether it looks different since the last call.
    bool TakeChange() { return std::exchange(m_hasChanged, false); }
    // `toScreen` places the figure's feet. There, a pixel of its pictures is `unit` long, and a unit becomes
    // `pixelsPerUnit` on the screen.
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
