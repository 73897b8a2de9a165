#include "ui/transform_extension.h"

#include "engine/scene/node.h"

namespace game {

using engine::Node;

// By index: what is switched on may add further children.
void TransformExtension::SetAllChildren(Node& transform, bool isActive) {
    for (int i = 0; i < transform.GetChildCount(); ++i) transform.GetChild(i)->SetActive(isActive);
}

Node* TransformExtension::FindDeepChild(const Node& aParent, std::string_view aName) {
    if (Node* child = aParent.Find(aName)) return child;
    for (const auto& child : aParent.GetChildren())
        if (Node* found = FindDeepChild(*child, aName)) return found;
    return nullptr;
}

std::string TransformExtension::GetPath(const Node& current) { return current.GetPath(); }

}  // namespace game
