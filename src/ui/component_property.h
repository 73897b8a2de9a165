#pragma once
#include <string>
#include <utility>

#include "engine/scene/node.h"

namespace game {

// A part of a page: the component T on the child at a path, looked up on first use and kept while it lives.
template <class T>
class ComponentProperty {
  public:
    ComponentProperty(engine::Node* parent, std::string path)
        : _findParent(parent), _findPath(std::move(path)) {}

    T* Value() {
        if (!_value && _findParent) _value = Lookup();
        return _value.Get();
    }

  private:
    engine::Ref<T> Lookup() const {
        if constexpr (std::is_same_v<T, engine::Node>)
            return _findParent->Find(_findPath);
        else
            return _findParent->template Find<T>(_findPath);
    }

    engine::Ref<engine::Node> _findParent;
    std::string _findPath;
    engine::Ref<T> _value;
};

}  // namespace game
