#include "ui/util.h"

#include "assets/skeleton_cache.h"
#include "engine/base/device.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/node.h"
#include "engine/scene/template.h"
#include "engine/ui/selectable.h"

namespace game {
namespace {

bool IsIOSDevice(std::string_view family) {
    return Util::IsIOSPlatform() && engine::Device::Current().facts.model.find(family) != std::string::npos;
}

}  // namespace

bool Util::IsIOSPlatform() { return engine::Device::Current().facts.platform == "iOS"; }
bool Util::IsAndroidPlatform() { return engine::Device::Current().facts.platform == "Android"; }
bool Util::IsIPhonePlatform() { return IsIOSDevice("iPhone"); }
bool Util::IsIPadPlatform() { return IsIOSDevice("iPad"); }
bool Util::IsIPodPlatform() { return IsIOSDevice("iPod"); }

engine::Node* Util::AddChildFromTemplate(engine::Node& trans, const engine::Template& source,
                                         const std::string& name) {
    engine::Node* child = source.Instantiate(&trans);
    if (child && !name.empty()) child->SetName(name);
    return child;
}

void Util::DestroyChildren(engine::Node& trans) {
    for (const auto& child : trans.GetChildren()) child->Destroy();
}

void Util::SafeDestroy(engine::Ref<engine::Node>& todestroy, bool) {
    if (todestroy) todestroy->Destroy();
    todestroy = nullptr;
}

void Util::SetButtonDisable(engine::Selectable& btn, bool enable) { btn.SetInteractable(enable); }

void Util::ChangeSkeletonAnimation(engine::CanvasFigure& graphic, engine::SkeletonRef skeletonData) {
    engine::Node& node = graphic.GetNode();
    node.SetActive(false);
    graphic.GetFigure().SetSkeleton(std::move(skeletonData), graphic.GetFigure().GetScale());
    node.SetActive(true);
}

void Util::ChangeSkeletonAnimation(engine::CanvasFigure& graphic, const engine::Bundle& assetBundle,
                                   const std::string& assetName) {
    SkeletonCache::CacheSkeletonDataAsset(assetBundle, assetName);
    ChangeSkeletonAnimation(graphic, SkeletonCache::LoadCachedSkeletonDataAsset(assetName));
}

}  // namespace game
