/*
 * Keeps a tree in which each node owns its children and components, and looks after what follows
 * from it: who is active, where things are and which layouts are stale. Activity is pushed down
 * from parent to child and calls the component hooks on its way. World placement works the other
 * way round: a change only forgets it, and GetWorldTransform works it out again, parents first,
 * when asked. Setters end in Moved when only the place changes and in Resized when the size may.
 * Destroy merely marks and queues a node; the hooks run in AnnounceDestruction.
 */
#include "engine/scene/node.h"

#include "engine/scene/engine.h"
#include "engine/scene/scene.h"

namespace engine {

Node* Node::Create(std::string name) { return Engine::Current().GetScene().CreateNode(std::move(name)); }

Node* Node::CreateChild(std::string name) {
    // The constructor is private, which std::make_unique could not reach.
    m_children.push_back(std::unique_ptr<Node>(new Node(*m_scene, std::move(name))));
    Node* child = m_children.back().get();
    child->m_parent = this;
    child->m_layer = m_layer;
    if (m_hasRect) child->GiveRect();
    // A new node has its own mark set but is not yet active in the tree, so this switches it on
    // when the parent is active. It has no components yet; those added later are activated by
    // Adopt.
    child->RefreshActive();
    MarkLayout();
    return child;
}

// Parts that know one another must find each other alive or not at all while they go.
Node::~Node() {
    EndLife();
    // Cleared by hand to fix the order: left to the compiler, members go in reverse order of
    // declaration, and the components would go before the children.
    m_children.clear();
    m_components.clear();
}

void Node::SetLayer(int layer) {
    m_layer = std::clamp(layer, 0, 31);
    MarkChanged();
}

void Node::SetLayerOfTree(int layer) {
    SetLayer(layer);
    for (const auto& child : m_children) child->SetLayerOfTree(layer);
}

// ---------------------------------------------------------------------------------------------------- life

void Node::SetActive(bool active) {
    if (m_isActive == active) return;
    m_isActive = active;
    RefreshActive();
    // Only the node that was switched tells its parent's layout. Nodes below it change along with
    // it and keep their places among their siblings.
    if (m_parent) m_parent->MarkLayout();
}

// Hooks may add, remove and switch anything, so the lists are walked by index and looked at anew each time.
void Node::RefreshActive() {
    // The node's own mark survives an inactive parent: a marked child below it is inactive in the
    // tree and comes back when the parent does.
    const bool active = m_isActive && !m_isDestroyed && (!m_parent || m_parent->m_isActiveInTree);
    // Without a change here nothing below can change either, so the walk ends.
    if (active == m_isActiveInTree) return;
    m_isActiveInTree = active;
    m_scene->MarkChanged();  // also for what goes out of sight
    // A hook may switch this node back. The nested call has then walked the lists with the newer
    // state, so this older walk stops instead of undoing it.
    for (size_t i = 0; i < m_components.size() && m_isActiveInTree == active; ++i)
        active ? Activate(*m_components[i]) : Deactivate(*m_components[i]);
    for (size_t i = 0; i < m_children.size() && m_isActiveInTree == active; ++i)
        m_children[i]->RefreshActive();
}

void Node::Activate(Component& component) {
    if (component.m_isActive || component.m_isDestroyed || !m_isActiveInTree) return;
    // OnCreate runs once, at the first activation, and also for a component that is not enabled.
    if (!component.m_isCreated) {
        component.m_isCreated = true;
        component.OnCreate();
    }
    // Asked again because OnCreate may have disabled the component, activated it already or
    // switched the node off.
    if (!component.m_isEnabled || component.m_isActive || !m_isActiveInTree) return;
    component.m_isActive = true;
    m_scene->Subscribe(component);
    if (component.Takes(Component::LAYOUT)) MarkLayout();
    component.OnActivate();
}

void Node::Deactivate(Component& component) {
    if (!component.m_isActive) return;
    // Cleared before the hooks, so that a hook that leads back here returns at once.
    component.m_isActive = false;
    m_scene->Unsubscribe(component);
    component.BeforeDeactivate();
    component.OnDeactivate();
}

void Node::Destroy() {
    if (m_isDestroyed) return;
    // Until the queue is worked off the node stays in the tree with its components active, though
    // Find passes over it. The mark also keeps it from being queued twice.
    m_isDestroyed = true;
    m_scene->m_nodesToDestroy.emplace_back(this);
}

// Deactivates everything below and tells each component that it goes, while all of them still exist.
void Node::AnnounceDestruction() {
    m_isDestroyed = true;
    // With the mark set this can only switch off, so the whole tree below is deactivated before
    // the first OnDestroyed.
    RefreshActive();
    for (size_t i = 0; i < m_components.size(); ++i) {
        Component& component = *m_components[i];
        // A component whose node was never active had no OnCreate and gets no OnDestroyed. The
        // mark follows the hook, so Get still finds the component during it.
        if (component.m_isCreated && !component.m_isDestroyed) component.OnDestroyed();
        component.m_isDestroyed = true;
    }
    for (size_t i = 0; i < m_children.size(); ++i) m_children[i]->AnnounceDestruction();
}

void Node::Adopt(std::unique_ptr<Component> component, uint32_t hooks) {
    component->m_node = this;
    component->m_hooks = hooks;
    m_components.push_back(std::move(component));
    // The component is already in the list with its node set, so its hooks can find it and its
    // neighbours. On an inactive node OnCreate waits until RefreshActive switches the node on.
    if (m_isActiveInTree) Activate(*m_components.back());
    MarkChanged();
}

// ---------------------------------------------------------------------------------------------------- tree

std::vector<std::unique_ptr<Node>>& Node::GetSiblings() const { return m_parent->m_children; }

void Node::SetParent(Node* parent, bool keepWorldPlace) {
    if (!parent) parent = &m_scene->m_top;
    // IsBelow is also true for the node itself, so this refuses both a loop in the tree and a node
    // as its own parent.
    if (parent == m_parent || parent->IsBelow(*this)) return;
    // Read before the move, while the old parent still counts.
    const Transform2 world = keepWorldPlace ? GetWorldTransform() : Transform2{};

    m_parent->MarkLayout();
    auto& siblings = GetSiblings();
    const auto mine =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& node) { return node.get() == this; });
    // Taken out before the erase, which would otherwise destroy this node. It joins its new
    // siblings as the last one.
    std::unique_ptr<Node> self = std::move(*mine);
    siblings.erase(mine);
    parent->m_children.push_back(std::move(self));
    m_parent = parent;

    ForgetPlaceOfTree();
    if (keepWorldPlace) {
        // The world placement as the new parent sees it: with a parent at (100, 0), neither turned
        // nor scaled, world (130, 20) becomes local (30, 20).
        const Transform2 local = parent->GetWorldTransform().Inverse() * world;
        // The angle is read from where the x axis points, so the x scale comes out positive and a
        // mirroring, seen by the negative determinant, goes to y. A scale of (-1, 1) returns as
        // 180 degrees with (1, -1), which looks the same.
        m_rotation = std::atan2(local.b, local.a) * 180 / 3.14159265358979f;
        m_scale = {std::hypot(local.a, local.b), std::hypot(local.c, local.d)};
        if (local.a * local.d - local.b * local.c < 0) m_scale.y = -m_scale.y;
        // Needs the new m_parent, since the anchor point is subtracted in its space.
        SetLocalPosition({local.tx, local.ty});
    }
    RefreshActive();
    Resized();
    MarkChanged();
}

// Needs a parent, so it is not for the scene's own top node. Destroyed siblings still in the list
// count too.
int Node::GetSiblingIndex() const {
    const auto& siblings = GetSiblings();
    const auto mine =
        std::find_if(siblings.begin(), siblings.end(), [&](const auto& node) { return node.get() == this; });
    return int(mine - siblings.begin());
}

void Node::SetSiblingIndex(int index) {
    auto& siblings = GetSiblings();
    const int from = GetSiblingIndex();
    const int to = std::clamp(index, 0, int(siblings.size()) - 1);
    if (from == to) return;
    const auto begin = siblings.begin();
    // Moves one node and shifts those between: in A B C D, from 0 to 2 gives B C A D, and from 2
    // to 0 gives C A B D.
    if (from < to)
        std::rotate(begin + from, begin + from + 1, begin + to + 1);
    else
        std::rotate(begin + to, begin + from, begin + from + 1);
    m_parent->MarkLayout();
    MarkChanged();
}

bool Node::IsBelow(const Node& other) const {
    for (const Node* node = this; node; node = node->m_parent)
        if (node == &other) return true;
    return false;
}

Node* Node::Find(std::string_view path) const {
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (const auto& child : m_children) {
        // A destroyed node may still be in the list; passing over it lets a new one of the same
        // name be found.
        if (child->m_name != name || child->m_isDestroyed) continue;
        if (slash == std::string_view::npos) return child.get();
        if (Node* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

std::string Node::GetPath() const {
    std::string path;
    // Goes by GetParent, not m_parent, so the scene's own node does not show up in the path.
    for (const Node* node = this; node; node = node->GetParent()) path = "/" + node->m_name + path;
    return path;
}

// ----------------------------------------------------------------------------------------------- placement

Vec2 Node::GetParentSize() const {
    if (!m_parent || !m_parent->m_hasRect) return {};
    m_parent->GetWorldTransform();  // knows its size as well
    return m_parent->m_size;
}

Vec2 Node::GetAnchorPoint() const {
    if (!m_hasRect || !m_parent || !m_parent->m_hasRect) return {};
    // The pivot picks a point between the anchors, and the parent's space starts at the parent's
    // pivot. Anchors (0, 0) to (1, 1) with pivot 0.5, in a 200 x 100 parent with pivot (0, 0),
    // give (100, 50).
    const Vec2 share = m_anchorMin + (m_anchorMax - m_anchorMin) * m_pivot;
    return (share - m_parent->m_pivot) * GetParentSize();
}

Vec2 Node::GetLocalPosition() const { return GetAnchorPoint() + m_position; }
void Node::SetLocalPosition(Vec2 position) { SetAnchoredPosition(position - GetAnchorPoint()); }

void Node::SetWorldPosition(Vec2 position) {
    SetLocalPosition(m_parent ? m_parent->GetWorldTransform().Inverse().Apply(position) : position);
}

void Node::SetScale(Vec2 scale) {
    // Like the other placement setters, does nothing for an equal value, so that setting it every
    // frame does not cause redraws.
    if (m_scale == scale) return;
    m_scale = scale;
    Moved();
}

void Node::SetRotation(float degrees) {
    if (m_rotation == degrees) return;
    m_rotation = degrees;
    Moved();
}

const Transform2& Node::GetWorldTransform() const {
    if (m_isPlaceKnown) return m_world;
    // Parent 200 wide, anchors 0 to 1 and a size delta of -20 give 180. Size and transform share
    // one flag, so m_size may be read only after this method has run.
    if (m_hasRect) m_size = GetParentSize() * (m_anchorMax - m_anchorMin) + m_sizeDelta;
    const Transform2 local = Transform2::Make(GetLocalPosition(), m_rotation, m_scale);
    m_world = m_parent ? m_parent->GetWorldTransform() * local : local;
    m_isPlaceKnown = true;
    return m_world;
}

Vec2 Node::PointTo(const Node& other, Vec2 point) const {
    return other.GetWorldTransform().Inverse().Apply(GetWorldTransform().Apply(point));
}

// A node's place is only ever known when its parent's is, so a tree that is forgotten already is left alone.
void Node::ForgetPlaceOfTree() const {
    if (!m_isPlaceKnown) return;
    m_isPlaceKnown = false;
    for (const auto& child : m_children) child->ForgetPlaceOfTree();
}

void Node::Moved() {
    ForgetPlaceOfTree();
    MarkChanged();
}

void Node::Resized() {
    ForgetPlaceOfTree();
    MarkChanged();
    if (m_parent) m_parent->MarkLayout();
    // The node's own layout must place its children in the new space. OnResize may add components,
    // hence the index.
    for (size_t i = 0; i < m_components.size(); ++i) {
        Component& component = *m_components[i];
        if (component.Takes(Component::LAYOUT)) m_scene->MarkLayout(*this);
        if (component.m_isCreated && component.Takes(Component::RESIZE)) component.OnResize();
    }
    // Only children whose anchors lie apart take their size from this one. The others keep theirs,
    // and their places are forgotten already.
    for (size_t i = 0; i < m_children.size(); ++i)
        if (m_children[i]->m_hasRect && !(m_children[i]->m_anchorMin == m_children[i]->m_anchorMax))
            m_children[i]->Resized();
}

// ----------------------------------------------------------------------------------------------- rectangle

void Node::GiveRect() {
    if (m_hasRect) return;
    m_hasRect = true;
    m_sizeDelta = {100, 100};
    Resized();
}

Rect Node::GetRect() const {
    if (!m_hasRect) return {};
    GetWorldTransform();
    // The origin is the pivot: 100 x 100 with pivot 0.5 starts at (-50, -50).
    return {-m_pivot.x * m_size.x, -m_pivot.y * m_size.y, m_size.x, m_size.y};
}

void Node::SetAnchors(Vec2 min, Vec2 max) {
    if (m_anchorMin == min && m_anchorMax == max) return;
    m_anchorMin = min;
    m_anchorMax = max;
    Resized();
}

void Node::SetPivot(Vec2 pivot) {
    if (m_pivot == pivot) return;
    // The size does not depend on the pivot, so Moved is enough. m_position stays, and the
    // rectangle shifts around it.
    m_pivot = pivot;
    Moved();
}

void Node::SetAnchoredPosition(Vec2 position) {
    if (m_position == position) return;
    m_position = position;
    Moved();
}

void Node::SetSizeDelta(Vec2 sizeDelta) {
    if (m_sizeDelta == sizeDelta) return;
    m_sizeDelta = sizeDelta;
    Resized();
}

Vec2 Node::GetOffsetMin() const { return m_position - m_sizeDelta * m_pivot; }
Vec2 Node::GetOffsetMax() const { return m_position + m_sizeDelta * (Vec2{1, 1} - m_pivot); }

void Node::SetOffsets(Vec2 min, Vec2 max) {
    // The size goes first because the position is worked out from it: offsets 10 and -10 give a
    // delta of -20 and, with pivot 0.5, position 0.
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + m_sizeDelta * m_pivot);
}

// Takes off what the anchors span: 150 wide in a parent of 200 with anchors 0 to 1 is a delta of
// -50.
void Node::SetSize(Vec2 size) { SetSizeDelta(size - GetParentSize() * (m_anchorMax - m_anchorMin)); }

void Node::SetSize(Axis axis, float size) {
    Vec2 both = GetSize();
    (axis == Axis::Horizontal ? both.x : both.y) = size;
    SetSize(both);
}

void Node::SetInset(Edge edge, float inset, float size) {
    const bool isHorizontal = edge == Edge::Left || edge == Edge::Right;
    const bool isFarEnd = edge == Edge::Right || edge == Edge::Top;
    const auto along = [&](Vec2 vector) { return isHorizontal ? vector.x : vector.y; };
    const auto with = [&](Vec2 vector, float value) {
        (isHorizontal ? vector.x : vector.y) = value;
        return vector;
    };
    const float anchor = isFarEnd ? 1 : 0;
    const float pivot = along(m_pivot);
    // Both anchors go to the edge, so the delta along this axis is the size itself. The other axis
    // keeps its values.
    SetAnchors(with(m_anchorMin, anchor), with(m_anchorMax, anchor));
    SetSizeDelta(with(m_sizeDelta, size));
    // The position is that of the pivot: inset 10, size 100 and pivot 0.5 give 60 from the left
    // edge and -60 from the right one.
    SetAnchoredPosition(with(m_position, isFarEnd ? -inset - size * (1 - pivot) : inset + size * pivot));
}

void Node::FillParent() {
    SetAnchors({0, 0}, {1, 1});
    SetOffsets({0, 0}, {0, 0});
}

// ------------------------------------------------------------------------------------------------- changes

void Node::MarkChanged() const {
    // A node that is not active in the tree is not drawn, so its changes need no new frame.
    if (m_isActiveInTree) m_scene->MarkChanged();
}

void Node::MarkLayout() {
    for (Node* node = this; node; node = node->m_parent) {
        // Climbs as long as layouts follow one another, since a nested layout can affect the one
        // around it. This node may lack one and its parent is still asked; further up, the first
        // node without one ends the climb.
        const bool isPlacedByLayout =
            std::any_of(node->m_components.begin(), node->m_components.end(),
                        [](const auto& each) { return each->Takes(Component::LAYOUT); });
        if (isPlacedByLayout)
            m_scene->MarkLayout(*node);
        else if (node != this)
            return;
    }
}

}  // namespace engine
