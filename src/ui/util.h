#pragma once
#include <memory>
#include <string>

#include "engine/base/trackable.h"

namespace engine {
class Bundle;
class CanvasFigure;
class Node;
class Template;
struct SkeletonData;
}  // namespace engine

namespace game {

// The kind of phone, and what views do with scene objects.
class Util {
  public:
    static bool IsIOSPlatform();
    static bool IsAndroidPlatform();
    static bool IsIPhonePlatform();
    static bool IsIPadPlatform();
    static bool IsIPodPlatform();

    // A copy of the template below `trans`, under its own name when none is given.
    static engine::Node* AddChildFromTemplate(engine::Node& trans, const engine::Template& source,
                                              const std::string& name = "");
    static void DestroyChildren(engine::Node& trans);
    // Destroys what is there, and forgets it.
    static void SafeDestroy(engine::Ref<engine::Node>& todestroy, bool destroyAsset = false);
    template <class T>
    static bool CheckReference(const T& target) {
        return bool(target);
    }

    // Shows another figure in place of the present one, from its start.
    static void ChangeSkeletonAnimation(engine::CanvasFigure& graphic,
                                        std::shared_ptr<const engine::SkeletonData> skeletonData);
    static void ChangeSkeletonAnimation(engine::CanvasFigure& graphic, const engine::Bundle& assetBundle,
                                        const std::string& assetName);
};

}  // namespace game
