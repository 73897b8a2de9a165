#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "app/component_singleton.h"
#include "engine/base/delegate.h"

namespace game {

// The root of all our own components: short names for the parts of the scene object that carries them.
class CacheableComponent : public engine::Component {
  public:
    engine::Node* sceneObject() const { return &GetNode(); }
    engine::Node* transform() const { return &GetNode(); }
    // Nothing for an object of the world, which has no rectangle.
    engine::Node* rectTransform() const { return GetNode().HasRect() ? &GetNode() : nullptr; }

    virtual void Release() {}
};

// The base of everything that shows something. It reaches the parts of its template by their paths. FindPart
// logs a missing one; SetText and ShowPart pass over it, since templates that share a view may leave parts
// out.
class BaseComponent : public CacheableComponent {
  protected:
    // Where the paths of the parts begin.
    virtual engine::Node& GetPartsRoot() const { return GetNode(); }

    engine::Node* FindPart(std::string_view path) const;
    template <class T>
    T* FindPart(std::string_view path) const {
        T* part = GetPartsRoot().template Find<T>(path);
        if (!part) LogMissingPart(path);
        return part;
    }
    void SetText(std::string_view path, const std::string& text);
    void ShowPart(std::string_view path, bool isShown);
    // Lets a touch on the button at this path do that, and nothing else.
    void BindClick(std::string_view path, const engine::Delegate<void()>& action);

  private:
    void LogMissingPart(std::string_view path) const;
};

// Receives the three frame hooks below for as long as it is active.
class ManagedUpdatesComponent : public BaseComponent {
  public:
    void OnActivate() override;
    void OnDeactivate() override { UnSubscribe(); }
    void OnDestroyed() override { UnSubscribe(); }

    virtual void UpdateMe() {}
    virtual void FixedStepMe() {}
    virtual void LateFrameMe() {}

  private:
    // Never creates the manager: when the app ends, it may be gone already.
    void UnSubscribe();
};

// Takes each frame hook once and hands it on to every subscribed component, in the order of their activation.
class ManagedUpdatesManager : public ComponentSingleton<ManagedUpdatesManager> {
  public:
    static constexpr std::string_view FULL_NAME = "ManagedUpdatesManager";

    ManagedUpdatesManager() { m_behaviours.reserve(50); }

    void Subscribe(ManagedUpdatesComponent* component);
    void UnSubscribe(ManagedUpdatesComponent* component);

    void OnFrame() override { CallAll(&ManagedUpdatesComponent::UpdateMe); }
    void OnFixedStep() override { CallAll(&ManagedUpdatesComponent::FixedStepMe); }
    void OnLateFrame() override { CallAll(&ManagedUpdatesComponent::LateFrameMe); }

  private:
    void CallAll(void (ManagedUpdatesComponent::*hook)());

    std::vector<ManagedUpdatesComponent*> m_behaviours;
};

}  // namespace game
