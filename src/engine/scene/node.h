#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/scene/component.h"
#include "engine/scene/hooks.h"

namespace engine {

class Scene;

enum class Edge { Left, Right, Top, Bottom };
enum class Axis { Horizontal = 0, Vertical = 1 };

// One object of the scene: its name, its place in the tree, its placement and its components. It owns its
// children and components. Hold on to one over several frames with a Ref<Node>.
//
// A UI node has a rectangle: two anchors (shares of the parent's rectangle), a pivot (a share of its own),
// the pivot's distance from the anchors, and how much larger it is than what the anchors span.
class Node final : public Trackable {
  public:
    // A new object at the top of the scene, without a rectangle.
    static Node* Create(std::string name);
    // A new child; it has a rectangle when this node has one.
    Node* CreateChild(std::string name);
    ~Node();

    const std::string& GetName() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    const std::string& GetTag() const { return m_tag; }
    void SetTag(std::string tag) { m_tag = std::move(tag); }
    int GetLayer() const { return m_layer; }
    void SetLayer(int layer);        // 0 to 31; cameras draw the layers they are told to
    void SetLayerOfTree(int layer);  // of this node and all below it
    Scene& GetScene() const { return *m_scene; }

    // --- life
    bool IsActive() const { return m_isActive; }  // its own mark
    bool IsActiveInTree() const { return m_isActiveInTree; }
    void SetActive(bool active);
    void Destroy();  // at the end of the frame, with all below it
    bool IsDestroyed() const { return m_isDestroyed; }
    // Stays when another scene is loaded. For objects at the top of the scene.
    void KeepAcrossScenes() { m_isKept = true; }
    bool IsKeptAcrossScenes() const { return m_isKept; }

    // --- tree
    // Nothing for an object at the top: the scene's own node above those stays out of sight.
    Node* GetParent() const { return m_parent && m_parent->m_parent ? m_parent : nullptr; }
    // nullptr moves the node to the top of the scene.
    void SetParent(Node* parent, bool keepWorldPlace = false);
    int GetChildCount() const { return int(m_children.size()); }
    Node* GetChild(int index) const { return m_children[size_t(index)].get(); }
    std::span<const std::unique_ptr<Node>> GetChildren() const {
        return {m_children.data(), m_children.size()};
    }
    int GetSiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }
    bool IsBelow(const Node& other) const;  // also true for the node itself
    // The child at a path such as "root/close", inactive ones too. Goes on looking among children of equal
    // name.
    Node* Find(std::string_view path) const;
    // "/" and the names from the top of the scene down to this node.
    std::string GetPath() const;

    // --- components
    template <class T, class... Arguments>
    T* Add(Arguments&&... arguments) {
        auto component = std::make_unique<T>(std::forward<Arguments>(arguments)...);
        T* added = component.get();
        Adopt(std::move(component), HooksOf<T>());
        return added;
    }
    template <class T>
    T* Get() const {
        for (const auto& component : m_components)
            if (T* found = dynamic_cast<T*>(component.get()); found && !component->m_isDestroyed)
                return found;
        return nullptr;
    }
    template <class T>
    T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }
    template <class T>
    T* GetInParents() const {  // on this node or the nearest one above
        for (const Node* node = this; node; node = node->m_parent)
            if (T* found = node->Get<T>()) return found;
        return nullptr;
    }
    template <class T>
    T* GetBelow(bool inactiveToo = false) const {  // on this node or the first one below, depth first
        if (!inactiveToo && !m_isActiveInTree) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const auto& child : m_children)
            if (T* found = child->GetBelow<T>(inactiveToo)) return found;
        return nullptr;
    }
    template <class T>
    void CollectBelow(std::vector<T*>& found,
                      bool inactiveToo = false) const {  // in tree order, itself included
        if (!inactiveToo && !m_isActiveInTree) return;
        for (const auto& component : m_components)
            if (T* match = dynamic_cast<T*>(component.get())) found.push_back(match);
        for (const auto& child : m_children) child->CollectBelow(found, inactiveToo);
    }
    // The component on the child at a path; nothing when either is missing.
    template <class T>
    T* Find(std::string_view path) const {
        const Node* child = Find(path);
        return child ? child->Get<T>() : nullptr;
    }
    std::span<const std::unique_ptr<Component>> GetComponents() const {
        return {m_components.data(), m_components.size()};
    }
    // For the reader of templates, which knows a component's class by name only.
    void Adopt(std::unique_ptr<Component> component, uint32_t hooks);

    // --- placement
    Vec2 GetLocalPosition() const;
    void SetLocalPosition(Vec2 position);
    Vec2 GetWorldPosition() const { return GetWorldTransform().Apply({0, 0}); }
    void SetWorldPosition(Vec2 position);
    Vec2 GetScale() const { return m_scale; }
    void SetScale(Vec2 scale);
    void SetScale(float scale) { SetScale(Vec2{scale, scale}); }
    float GetRotation() const { return m_rotation; }  // degrees, counter-clockwise
    void SetRotation(float degrees);
    const Transform2& GetWorldTransform() const;
    // A point of this node's own space, as another node sees it.
    Vec2 PointTo(const Node& other, Vec2 point) const;

    // --- rectangle
    bool HasRect() const { return m_hasRect; }
    void GiveRect();       // a 100 x 100 one in the middle of its parent, unless there is one
    Rect GetRect() const;  // in the node's own space, around its pivot
    Vec2 GetSize() const { return GetRect().Size(); }
    float GetWidth() const { return GetSize().x; }
    float GetHeight() const { return GetSize().y; }
    Vec2 GetAnchorMin() const { return m_anchorMin; }
    Vec2 GetAnchorMax() const { return m_anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    Vec2 GetPivot() const { return m_pivot; }
    void SetPivot(Vec2 pivot);
    Vec2 GetAnchoredPosition() const { return m_position; }
    void SetAnchoredPosition(Vec2 position);
    Vec2 GetSizeDelta() const { return m_sizeDelta; }
    void SetSizeDelta(Vec2 sizeDelta);
    Vec2 GetOffsetMin() const;  // lower left corner, from the lower left anchor
    Vec2 GetOffsetMax() const;  // upper right corner, from the upper right anchor
    void SetOffsets(Vec2 min, Vec2 max);
    void SetOffsetMin(Vec2 offset) { SetOffsets(offset, GetOffsetMax()); }
    void SetOffsetMax(Vec2 offset) { SetOffsets(GetOffsetMin(), offset); }
    void SetSize(Vec2 size);  // against the current anchors
    void SetSize(Axis axis, float size);
    void SetInset(Edge edge, float inset, float size);  // hangs the rectangle from an edge of its parent
    void FillParent();

    // --- what others must know of a change
    // Its look or that of its components changed: the next frame is drawn anew.
    void MarkChanged() const;
    // Its children must be placed anew, by the layout components here and above.
    void MarkLayout();

  private:
    friend class Scene;
    friend class Component;

    explicit Node(Scene& scene, std::string name) : m_scene(&scene), m_name(std::move(name)) {}

    Vec2 GetParentSize() const;
    Vec2 GetAnchorPoint() const;  // where the anchored position counts from, in the parent's space
    void Moved();                 // its placement changed
    void Resized();               // its rectangle may have another size
    void ForgetPlaceOfTree() const;
    void RefreshActive();
    void Activate(Component& component);
    void Deactivate(Component& component);
    void AnnounceDestruction();
    std::vector<std::unique_ptr<Node>>& GetSiblings() const;

    Scene* m_scene;
    Node* m_parent = nullptr;
    std::string m_name;
    std::string m_tag;
    std::vector<std::unique_ptr<Node>> m_children;
    std::vector<std::unique_ptr<Component>> m_components;

    Vec2 m_position;  // of the pivot, from the anchors; from the parent's pivot when there is no rectangle
    Vec2 m_scale{1, 1};
    float m_rotation = 0;
    Vec2 m_anchorMin{0.5f, 0.5f};
    Vec2 m_anchorMax{0.5f, 0.5f};
    Vec2 m_pivot{0.5f, 0.5f};
    Vec2 m_sizeDelta;

    mutable Transform2 m_world;
    mutable Vec2 m_size;
    mutable bool m_isPlaceKnown = false;

    int m_layer = 0;
    bool m_hasRect = false;
    bool m_isActive = true;
    bool m_isActiveInTree = false;
    bool m_isDestroyed = false;
    bool m_isKept = false;
    bool m_isLayoutStale = false;
};

}  // namespace engine
