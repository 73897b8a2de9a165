/*
 * Runs the stages of a frame over a tree of nodes that hang below one hidden top node. Components
 * enter the hook lists when they become active; destruction and layout are only marked at first
 * and carried out later by DestroyMarked and UpdateLayout. Hooks may create, remove or mark things
 * while a list is walked, so the walks go by index or over a list taken out beforehand, and a Ref
 * is checked again before its use.
 */
#include "engine/scene/scene.h"

#include "engine/base/log.h"

namespace engine {
namespace {

// Layout components answer each other's changes; a circle among them must not hold up the frame.
constexpr int MAX_LAYOUT_PASSES = 16;

// Looks at a whole row of siblings before it goes below them, then goes branch by branch: with
// roots A and B, a match deep under A is found before a child of B.
Node* FindNamed(std::span<const std::unique_ptr<Node>> nodes, std::string_view name) {
    for (const auto& node : nodes)
        if (node->GetName() == name && !node->IsDestroyed()) return node.get();
    for (const auto& node : nodes)
        if (Node* found = FindNamed(node->GetChildren(), name)) return found;
    return nullptr;
}

int DepthOf(const Node* node) {
    int depth = 0;
    for (; node; node = node->GetParent()) ++depth;
    return depth;
}

}  // namespace

Scene::Scene() : m_top(*this, "") { m_top.m_isActiveInTree = true; }

Scene::~Scene() {
    m_top.AnnounceDestruction();
    // The children go by hand while the hook lists still exist. m_top is declared before those
    // lists and would be destroyed after them, too late for anything a dying node asks of the
    // scene.
    m_top.m_children.clear();
}

Node* Scene::CreateNode(std::string name) { return m_top.CreateChild(std::move(name)); }

Node* Scene::Find(std::string_view path) const {
    if (path.starts_with('/')) path.remove_prefix(1);
    if (Node* found = m_top.Find(path)) return found;
    return path.find('/') == std::string_view::npos ? FindNamed(m_top.GetChildren(), path) : nullptr;
}

// --------------------------------------------------------------------------------------------------- hooks

void Scene::HookList::Remove(Component* component) {
    const auto found = std::find(components.begin(), components.end(), component);
    if (found == components.end()) return;
    *found = nullptr;
    hasGaps = true;
    // During a walk the gap stays, since closing it would shift the later components under the
    // index of RunHooks and skip one.
    if (!isWalking) Tidy();
}

void Scene::HookList::Tidy() {
    if (!hasGaps) return;
    std::erase(components, nullptr);
    hasGaps = false;
}

void Scene::RunHooks(HookList& list, void (Component::*hook)()) {
    RunStartHooks();  // of those that came earlier in this frame
    list.isWalking = true;
    // Whoever comes during the walk hasn't started yet, and waits for the next one.
    for (size_t i = 0, count = list.components.size(); i < count; ++i)
        if (Component* component = list.components[i]) (component->*hook)();
    list.isWalking = false;
    list.Tidy();
}

void Scene::Subscribe(Component& component) {
    // One that was switched off and on again after its start isn't queued a second time.
    if (!component.m_isStarted && component.Takes(Component::START)) m_toStart.emplace_back(&component);
    if (component.Takes(Component::FRAME)) m_frame.Add(&component);
    if (component.Takes(Component::FIXED_STEP)) m_fixedStep.Add(&component);
    if (component.Takes(Component::LATE_FRAME)) m_lateFrame.Add(&component);
}

// m_toStart is left alone: RunStartHooks drops what is inactive by then, and Subscribe queues it
// again when it comes back.
void Scene::Unsubscribe(Component& component) {
    if (component.Takes(Component::FRAME)) m_frame.Remove(&component);
    if (component.Takes(Component::FIXED_STEP)) m_fixedStep.Remove(&component);
    if (component.Takes(Component::LATE_FRAME)) m_lateFrame.Remove(&component);
}

// What is about to go never starts.
static bool IsGoing(const Node* node) {
    while (node && !node->IsDestroyed()) node = node->GetParent();
    return node != nullptr;
}

void Scene::RunStartHooks() {
    // The size is read anew on each turn, so what an OnStart brings along starts in this same
    // call.
    for (size_t i = 0; i < m_toStart.size(); ++i) {
        Component* component = m_toStart[i].Get();
        if (!component || component->m_isStarted || !component->m_isActive) continue;
        if (IsGoing(&component->GetNode())) continue;
        component->m_isStarted = true;
        component->OnStart();
    }
    m_toStart.clear();
}

void Scene::DestroyMarked() {
    // Hooks that run here may mark more, so the lists are walked until nothing is left.
    while (!m_nodesToDestroy.empty() || !m_componentsToDestroy.empty()) {
        // Taking the list out leaves an empty one for hooks to mark into, without disturbing this
        // walk.
        for (const Ref<Component>& reference : std::exchange(m_componentsToDestroy, {})) {
            Component* component = reference.Get();
            if (!component || component->m_isDestroyed) continue;
            Node& node = component->GetNode();
            node.Deactivate(*component);
            if (component->m_isCreated) component->OnDestroyed();
            component->m_isDestroyed = true;
            std::erase_if(node.m_components, [&](const auto& each) { return each.get() == component; });
            node.MarkLayout();
            MarkChanged();
        }
        for (const Ref<Node>& reference : std::exchange(m_nodesToDestroy, {})) {
            Node* node = reference.Get();
            // The node is already gone when an ancestor was destroyed before it.
            if (!node) continue;
            node->AnnounceDestruction();
            Node* parent = node->m_parent;
            auto& siblings = parent->m_children;
            const auto mine = std::find_if(siblings.begin(), siblings.end(),
                                           [&](const auto& each) { return each.get() == node; });
            // Holds the node until this turn ends, so its destructor runs when the parent's list
            // no longer has an empty place in it.
            const std::unique_ptr<Node> last = std::move(*mine);
            siblings.erase(mine);
            parent->MarkLayout();
            MarkChanged();
        }
    }
}

// -------------------------------------------------------------------------------------------------- layout

void Scene::MarkLayout(Node& node) {
    if (node.m_isLayoutStale) return;
    node.m_isLayoutStale = true;
    m_staleLayouts.emplace_back(&node);
}

void Scene::UpdateLayout() {
    // What is still stale after the last pass stays in the list for the next call.
    for (int pass = 0; pass < MAX_LAYOUT_PASSES && !m_staleLayouts.empty(); ++pass) {
        std::vector<std::pair<int, Ref<Node>>> stale;
        for (Ref<Node>& node : m_staleLayouts)
            if (node) stale.emplace_back(DepthOf(node.Get()), std::move(node));
        m_staleLayouts.clear();
        // Parents first: they decide their children's sizes.
        std::stable_sort(stale.begin(), stale.end(),
                         [](const auto& a, const auto& b) { return a.first < b.first; });
        for (const auto& [depth, reference] : stale) {
            Node* node = reference.Get();
            if (!node) continue;
            // Cleared before OnLayout, so a change made there queues the node for the next pass.
            // Inactive nodes are cleared too, since a flag left set would keep MarkLayout from
            // listing them again.
            node->m_isLayoutStale = false;
            if (!node->m_isActiveInTree) continue;
            for (size_t i = 0; i < node->m_components.size(); ++i)
                if (node->m_components[i]->m_isActive && node->m_components[i]->Takes(Component::LAYOUT))
                    node->m_components[i]->OnLayout();
        }
    }
    m_afterLayout.Invoke();
}

// ------------------------------------------------------------------------------------------- scenes and app

void Scene::LoadPending() {
    if (m_toLoad.empty()) return;
    // The name is taken out first, so a Load from within the builder waits for the next call.
    // m_loaded changes even when no builder has that name.
    m_loaded = std::exchange(m_toLoad, {});
    for (const auto& root : m_top.m_children)
        if (!root->m_isKept) root->Destroy();
    DestroyMarked();
    const auto found = std::find_if(m_builders.begin(), m_builders.end(),
                                    [&](const auto& each) { return each.first == m_loaded; });
    if (found == m_builders.end()) return LogError(fmt::format("there is no scene {}", m_loaded));
    found->second(*this);
}

template <class Call>
void Scene::ForEachComponent(Call call) {
    // Collected in full before the first call and then held as Refs: a component that comes
    // meanwhile isn't called, and one that dies meanwhile is skipped.
    std::vector<Component*> all;
    m_top.CollectBelow(all);
    std::vector<Ref<Component>> alive(all.begin(), all.end());
    for (const Ref<Component>& component : alive)
        if (component && component->m_isCreated) call(*component);
}

void Scene::SendMessage(std::string_view object, std::string_view method, const std::string& text) {
    Node* node = Find(object);
    if (!node) return LogWarning(fmt::format("no object {} to call {} on", object, method));
    // Goes by index because OnMessage may change the list. Only the node's own components hear the
    // message, not those below it.
    for (size_t i = 0; i < node->m_components.size(); ++i) node->m_components[i]->OnMessage(method, text);
}

void Scene::SetAppPaused(bool isPaused) {
    ForEachComponent([&](Component& component) { component.OnAppPause(isPaused); });
}
void Scene::SetAppFocused(bool hasFocus) {
    ForEachComponent([&](Component& component) { component.OnAppFocus(hasFocus); });
}
void Scene::QuitApp() {
    ForEachComponent([](Component& component) { component.OnAppQuit(); });
}

}  // namespace engine
