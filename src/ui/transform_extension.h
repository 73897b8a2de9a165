#pragma once
#include <string>
#include <string_view>

namespace engine {
class Node;
}

namespace game {

// Things that views often do with the children of an element.
class TransformExtension {
  public:
    static void DeActiveAllChildren(engine::Node& transform) { SetAllChildren(transform, false); }
    static void ActiveAllChildren(engine::Node& transform) { SetAllChildren(transform, true); }
    // A child by its name or path; when there is none, the first one by that name further down. Nothing when
    // nobody is called so.
    static engine::Node* FindDeepChild(const engine::Node& aParent, std::string_view aName);
    // "/PageManager/UIRoot/HeroPage"
    static std::string GetPath(const engine::Node& current);

  private:
    static void SetAllChildren(engine::Node& transform, bool isActive);
};

}  // namespace game
