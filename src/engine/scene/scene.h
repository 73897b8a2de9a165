#pragma once
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/event.h"
#include "engine/scene/node.h"

namespace engine {

// All objects that exist now, and the hooks that run on them each frame.
class Scene {
  public:
    Scene();
    Scene(const Scene&) = delete;
    ~Scene();

    Node* CreateNode(std::string name);
    std::span<const std::unique_ptr<Node>> GetRoots() const { return m_top.m_children; }

    // The node at a path from the top, such as "PageManager/UIRoot"; a single name is looked for at any
    // depth.
    Node* Find(std::string_view path) const;
    template <class T>
    T* FindComponent(bool inactiveToo = true) const {
        for (const auto& root : m_top.m_children)
            if (T* found = root->GetBelow<T>(inactiveToo)) return found;
        return nullptr;
    }

    // Scenes are functions that create their objects. Loading one happens at the start of the next frame:
    // every object goes that isn't kept, then the new scene's are created.
    using Builder = std::function<void(Scene&)>;
    void Register(std::string name, Builder builder) {
        m_builders.emplace_back(std::move(name), std::move(builder));
    }
    void Load(std::string name) { m_toLoad = std::move(name); }
    const std::string& GetLoadedName() const { return m_loaded; }

    // Calls a method of the object with this name, as the phone's side does.
    void SendMessage(std::string_view object, std::string_view method, const std::string& text);
    void SetAppPaused(bool isPaused);
    void SetAppFocused(bool hasFocus);
    void QuitApp();

    // --- the stages of a frame, in the order in which Engine runs them
    void LoadPending();
    void RunStartHooks();
    void RunFrameHooks() { RunHooks(m_frame, &Component::OnFrame); }
    void RunFixedStepHooks() { RunHooks(m_fixedStep, &Component::OnFixedStep); }
    void RunLateFrameHooks() { RunHooks(m_lateFrame, &Component::OnLateFrame); }
    void DestroyMarked();
    // Places everything whose layout is stale. Also callable in between, to measure at once.
    void UpdateLayout();
    Event<>& GetAfterLayout() { return m_afterLayout; }

    // Grows with every visible change; the same number means the same picture.
    uint64_t GetChangeCount() const { return m_changes; }
    void MarkChanged() { ++m_changes; }

  private:
    friend class Node;
    friend class Component;

    // Components in the order in which they became active. One that leaves during a walk leaves a gap, so
    // that nobody is skipped.
    struct HookList {
        std::vector<Component*> components;
        bool isWalking = false;
        bool hasGaps = false;

        void Add(Component* component) { components.push_back(component); }
        void Remove(Component* component);
        void Tidy();
    };
    void RunHooks(HookList& list, void (Component::*hook)());
    void Subscribe(Component& component);
    void Unsubscribe(Component& component);
    void MarkLayout(Node& node);

    template <class Call>
    void ForEachComponent(Call call);

    Node m_top;  // the parent of all others; never seen outside
    HookList m_frame, m_fixedStep, m_lateFrame;
    std::vector<Ref<Component>> m_toStart;
    std::vector<Ref<Node>> m_nodesToDestroy;
    std::vector<Ref<Component>> m_componentsToDestroy;
    std::vector<Ref<Node>> m_staleLayouts;
    std::vector<std::pair<std::string, Builder>> m_builders;
    std::string m_toLoad;
    std::string m_loaded;
    Event<> m_afterLayout;
    uint64_t m_changes = 1;
};

}  // namespace engine
