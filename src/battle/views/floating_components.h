#pragma once
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/scene/tween.h"
#include "ui/base_view.h"

namespace game {

enum class IntroduceArrowType : int32_t;

// A number or a word that rises over a fighter and is gone after a moment. How it looks stands in its
// template.
class FloatingComponent : public BaseView {
  public:
    // Below 0 there is only the word.
    virtual void UpdateContents(double amount, const std::string& desc);
    // Shows it from the beginning, whatever became of it the last time, and tells when it has gone. `height`
    // is added where others rise already.
    void Play(float height, std::function<void()> onGone);

  protected:
    virtual engine::Routine Move() = 0;
    engine::Node* Part(const char* name) const { return GetNode().Find(name); }
    void SetAlpha(float alpha);
    engine::TweenHandle FadeAway(float seconds);
    float Height() const { return m_height; }

  private:
    engine::Routine MoveAndTell(std::function<void()> onGone);

    float m_height = 0;
};

// Plain damage: small and quick.
class DamageComponent : public FloatingComponent {
    engine::Routine Move() override;
};
// A critical hit falls onto its victim.
class CriticalComponent : public FloatingComponent {
    engine::Routine Move() override;
};
// What was dodged or parried, and every other word.
class DodgeElseComponent : public FloatingComponent {
    engine::Routine Move() override;
};
// What a shield has held.
class ShieldComponent : public DodgeElseComponent {};
class HealComponent : public FloatingComponent {
  public:
    void UpdateContents(double amount, const std::string& desc) override;

  private:
    engine::Routine Move() override;
};

// A bubble that explains something. Its arrow leaves one of the corners.
class IntroduceComponent : public BaseView {
  public:
    void UpdateContent(IntroduceArrowType type, const std::string& desc);
};

// Keeps the components of a battle, so that a blow makes nothing new. Each kind has a template of its own
// name in the bundle of battles.
class ComponentPool : public BaseComponent {
  public:
    template <class T>
    T* Spawn(const char* kind, engine::Node& parent) {
        engine::Node* node = Take(kind, parent);
        return node ? node->Get<T>() : nullptr;
    }
    // Whoever has taken it gives it back.
    void Despawn(BaseView& component);

  private:
    engine::Node* Take(const char* kind, engine::Node& parent);

    std::unordered_map<std::string, std::vector<engine::Ref<engine::Node>>> m_resting;
};

}  // namespace game
