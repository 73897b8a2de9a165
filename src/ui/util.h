#pragma once
#include <memory>
#include <string>

#include "engine/base/trackable.h"

namespace engine {
class Bundle;
class CanvasFigure;
class Node;
class Selectable;
class Template;
struct SkeletonData;
}  // namespace engine

namespace game {

// The kind of phone, and what views do with scene objects.
namespace Util {

bool IsIOSPlatform();
bool IsAndroidPlatform();
bool IsIPhonePlatform();
bool IsIPadPlatform();
bool IsIPodPlatform();

// A copy of the template below `trans`, under its own name when none is given.
engine::Node* AddChildFromTemplate(engine::Node& trans, const engine::Template& source,
                                   const std::string& name = "");
void DestroyChildren(engine::Node& trans);
// Destroys what is there, and forgets it.
void SafeDestroy(engine::Ref<engine::Node>& todestroy, bool destroyAsset = false);
template <class T>
bool CheckReference(const T& target) {
    return bool(target);
}

// Says whether the button can be pressed, in spite of its name.
void SetButtonDisable(engine::Selectable& btn, bool enable);

// Shows another figure in place of the present one, from its start.
void ChangeSkeletonAnimation(engine::CanvasFigure& graphic,
                             std::shared_ptr<const engine::SkeletonData> skeletonData);
void ChangeSkeletonAnimation(engine::CanvasFigure& graphic, const engine::Bundle& assetBundle,
                             const std::string& assetName);

}  // namespace Util
}  // namespace game
