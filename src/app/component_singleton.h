#pragma once
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/scene.h"

namespace game {

// The base of services that exist once, as a component of a scene object that outlives every scene. The
// phone's side calls some of them by that object's name.
template <class T>
class ComponentSingleton : public engine::Component {
  public:
    // Found in the scene or created on first use.
    static T* Instance() {
        if (m_instance) return m_instance.Get();
        m_instance = engine::Engine::Current().GetScene().FindComponent<T>();
        if (!m_instance) {
            engine::Node* host = engine::Node::Create("_Instance of " + std::string(T::FULL_NAME));
            host->KeepAcrossScenes();
            m_instance = host->Add<T>();
        }
        m_instance->Init();
        return m_instance.Get();
    }
    static bool HasInstance() { return bool(m_instance); }

    virtual void Init() {}

    void OnAppQuit() override {
        if (m_instance) m_instance->GetNode().Destroy();
        m_instance = {};
    }

  private:
    static inline engine::Ref<T> m_instance;
};

}  // namespace game
