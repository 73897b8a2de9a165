/*
 * Builds figures for heroes, monsters, pets, effects and battlegrounds, and dresses them by
 * hanging atlas pictures on skeleton slots. For heroes, config rows of skins become pairs of slot
 * and region, SkeletonReload sets a bare skeleton, and AttachSlots then hangs the pictures. That
 * order is needed, because reloading removes every picture. Skeletons and atlases go through the
 * SkeletonCache, while the two bundles are held by the single instance.
 */
#include "assets/skeleton_animation_manager.h"

#include "assets/asset_bundle_config_map.h"
#include "assets/asset_manager.h"
#include "assets/skeleton_cache.h"
#include "engine/figure/figure_views.h"
#include "engine/scene/asset_finder.h"
#include "engine/scene/engine.h"
#include "engine/scene/node.h"
#include "heroes/hero_clothes_parts_order.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/pets_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr float PET_SCALE = 0.006f;
constexpr std::string_view NO_REGION = "null";  // in the skins' table

// How a monster's figure is put together.
enum MonsterModelType { WHOLE = 0, DRESSED = 1 };

}  // namespace

SkeletonAnimationManager& SkeletonAnimationManager::Instance() {
    static SkeletonAnimationManager s_instance;
    return s_instance;
}

// Loaded at first use and then kept by the instance. If loading gives nothing, the next call tries
// again.
std::shared_ptr<engine::Bundle> SkeletonAnimationManager::GetAnimationBundle() {
    if (!m_animationBundle)
        m_animationBundle = AssetManager::LoadAssetBundleFromStreamingAssetsWithName(
            AssetBundleConfigMap::AB_BATTLE_ANIMATION);
    return m_animationBundle;
}

std::shared_ptr<engine::Bundle> SkeletonAnimationManager::GetPetBundle() {
    if (!m_petBundle)
        m_petBundle =
            AssetManager::LoadAssetBundleFromStreamingAssetsWithName(AssetBundleConfigMap::AB_PET_ANIMATION);
    return m_petBundle;
}

engine::Node* SkeletonAnimationManager::GenBattleFeildsAvatar(int32_t heroId, const std::string& skeletonName,
                                                              const SkinIds& skins) {
    engine::Node* node = engine::Node::Create(fmt::format("Hero No.{}", heroId));
    SetupSkeleton(node->Add<engine::WorldFigure>()->GetFigure(), skeletonName, skins);
    return node;
}

engine::Node* SkeletonAnimationManager::GenBattleFeildsAvatar(int32_t monsterId) {
    engine::Node* node = engine::Node::Create(fmt::format("Monster No.{}", monsterId));
    SetupMonsterSkeleton(node->Add<engine::WorldFigure>()->GetFigure(), monsterId);
    return node;
}

// An effect is never dressed, and SkeletonReload takes all pictures off, so what it shows must not
// depend on slot pictures.
engine::Node* SkeletonAnimationManager::GenBattleFeildsEffect(const std::string& effectName) {
    engine::Node* node = engine::Node::Create(fmt::format("Effect Name.{}", effectName));
    SkeletonReload(effectName, GetAnimationBundle().get(), node->Add<engine::WorldFigure>()->GetFigure());
    return node;
}

void SkeletonAnimationManager::SetupSkeleton(engine::Figure& figure, const std::string& skeletonName,
                                             const SkinIds& skins) {
    SkeletonReload(skeletonName, GetAnimationBundle().get(), figure);
    std::vector<SlotRegion> pairs;
    // Ids without a config row are skipped. Pairs keep the order of the ids, so where two skins
    // name the same slot the later id wins.
    for (const int32_t id : skins)
        if (const auto* skin = GetConfig<PBSkinAttributeConfig>(id))
            for (SlotRegion& pair : GetSlotsRegionPairs(*skin)) pairs.push_back(std::move(pair));
    // The atlas is named after the skeleton, so all regions must lie in that skeleton's own atlas.
    if (!pairs.empty())
        AttachSlots(figure, GetAssetNameFromSkeletonName(skeletonName, SkeletonAssetType::AtlasAsset), pairs);
}

void SkeletonAnimationManager::SetupPetSkeleton(engine::Figure& figure, int32_t petId, bool isEgg) {
    const auto* pet = GetConfig<PBPetConfig>(petId);
    const auto bundle = GetPetBundle();
    // With no config row or no bundle the figure is emptied, so that a reused figure doesn't go on
    // showing the previous pet.
    if (!pet || !bundle) return figure.SetSkeleton(nullptr);
    // The egg is a skeleton of its own: a model "cat" is read from "cat_SkeletonData.asset", its
    // egg from "cat_egg_SkeletonData.asset".
    const std::string path = GetAssetNameFromSkeletonName(pet->petmodelresourcename() + (isEgg ? "_egg" : ""),
                                                          SkeletonAssetType::SkeletonData);
    SkeletonCache::CacheSkeletonDataAsset(*bundle, path);
    // Pets skip SkeletonReload, which would take off their pictures and wouldn't pass on this
    // scale.
    figure.SetSkeleton(SkeletonCache::LoadCachedSkeletonDataAsset(path), PET_SCALE);
}

void SkeletonAnimationManager::SetupGround(engine::Figure& figure, std::string_view part,
                                           std::string_view background) {
    // Takes what follows the last "_": part "air" and "battleground_106" give "air_106". Without a
    // "_" rfind gives npos, and adding 1 wraps to 0, so the whole background name is used.
    const std::string name = fmt::format("{}_{}", part, background.substr(background.rfind('_') + 1));
    figure.SetSkeleton(engine::Engine::Current().GetAssets()->FindSkeleton(name));
    figure.Play("loop", true);
}

// A WHOLE monster is one finished skeleton, while a DRESSED one is a body with hat, weapon and
// off-hand picture hung on it.
void SkeletonAnimationManager::SetupMonsterSkeleton(engine::Figure& figure, int32_t monsterId) {
    const auto* monster = GetConfig<PBMonsterConfig>(monsterId);
    if (monster && monster->monstermodeltype() == WHOLE) {
        SkeletonReload(monster->monstermodelresourceids(), GetAnimationBundle().get(), figure);
        // SkeletonReload has just removed all pictures; setting the same skeleton once more brings
        // them back. Without this line the monster would stay bare.
        figure.SetSkeleton(figure.GetSkeleton());  // with its own pictures: it wears nothing else
    }
    // WHOLE monsters are done here. An unknown monster, or one of another type, leaves the figure
    // as it was.
    if (!monster || monster->monstermodeltype() != DRESSED) return;
    const std::string& body = monster->bodyskinresourcefilename();
    SkeletonReload(body, GetAnimationBundle().get(), figure);
    // Hat, weapon and off-hand are regions of the body's atlas. A name that the atlas lacks, such
    // as an empty one, leaves its slot bare.
    AttachSlots(figure, GetAssetNameFromSkeletonName(body, SkeletonAssetType::AtlasAsset),
                {{"hat", monster->hatskinresourcefilename()},
                 {"weapon", monster->weaponskinresourcefilename()},
                 {"support", monster->offhandskinresourcefilename()}});
}

void SkeletonAnimationManager::SkeletonReload(const std::string& skeletonName, engine::Bundle* bundle,
                                              engine::Figure& figure) {
    const std::string path = GetAssetNameFromSkeletonName(skeletonName, SkeletonAssetType::SkeletonData);
    // Without a bundle this can still work, if the skeleton was cached earlier.
    if (bundle) SkeletonCache::CacheSkeletonDataAsset(*bundle, path);
    figure.SetSkeleton(SkeletonCache::LoadCachedSkeletonDataAsset(path));
    // Must come after SetSkeleton, which gives the figure the skeleton's own pictures.
    figure.RemoveAllPictures();
}

void SkeletonAnimationManager::AttachSlots(engine::Figure& figure, const std::string& atlasPath,
                                           const std::vector<SlotRegion>& pairs) {
    // The atlas is always looked for in the battle animation bundle, so this doesn't serve pets.
    // Without an atlas nothing changes, and pictures that hang already stay.
    if (const auto bundle = GetAnimationBundle()) SkeletonCache::CachedAtlasAsset(*bundle, atlasPath);
    const SkeletonCache::AtlasRef atlas = SkeletonCache::LoadCachedAtlasAsset(atlasPath);
    if (!atlas) return;
    for (const auto& [slot, region] : pairs) {
        const auto picture = atlas->find(region);
        // A region that isn't in the atlas clears the slot instead of leaving the old picture.
        // That is how an empty region bares a slot.
        figure.SetPicture(slot, picture == atlas->end() ? nullptr : picture->second);
    }
}

void SkeletonAnimationManager::DeattachSlots(engine::Figure& figure, const std::vector<std::string>& slots) {
    for (const std::string& slot : slots) figure.SetPicture(slot, nullptr);
}

// Clears every slot that these skins name, whatever hangs there now, so a picture from another
// skin on the same slot goes too.
void SkeletonAnimationManager::DeattachSlots(engine::Figure& figure, const SkinIds& skins) {
    for (const int32_t id : skins)
        if (const auto* skin = GetConfig<PBSkinAttributeConfig>(id))
            for (const auto& slot : Column(skin->skeletonslotname()))
                figure.SetPicture(slot.value(), nullptr);
}

// The head comes last, so it wins if a piece of clothing names the same slot. A hero without a
// config row gets just the clothes.
SkeletonAnimationManager::SkinIds SkeletonAnimationManager::GetSkinIdsOfHero(
    int32_t heroId, const OrderedMap<int32_t, int32_t>& clothes) {
    SkinIds skins;
    for (const auto& [part, skin] : clothes) skins.push_back(skin);
    if (const auto* hero = GetConfig<PBHeroConfig>(heroId)) skins.push_back(hero->heroheadresourceid());
    return skins;
}

// The first entry of each column is the default, in the order hat, weapon, off-hand. There is no
// head among them.
SkeletonAnimationManager::SkinIds SkeletonAnimationManager::GetDefaultSkinIdsOfHero(
    const PBClassConfig& heroClass) {
    return {Column(heroClass.hatskinpartids()).Get(0), Column(heroClass.weaponskinpartids()).Get(0),
            Column(heroClass.offhandskinpartids()).Get(0)};
}

std::vector<SkeletonAnimationManager::SlotRegion> SkeletonAnimationManager::GetSlotsRegionPairs(
    const PBSkinAttributeConfig& skin) {
    const Column slots(skin.skeletonslotname()), regions(skin.skinresourcename());
    std::vector<SlotRegion> pairs;
    // The two columns belong together by position, and the slots set the length. With slots "hat"
    // and "weapon" and regions "h1" and "null", the pairs are hat with "h1" and weapon with an
    // empty region, which leaves it bare.
    for (int i = 0; i < slots.Count(); ++i) {
        const std::string& region = regions.Get(i);
        pairs.push_back({slots.Get(i), region == NO_REGION ? "" : region});
    }
    return pairs;
}

// Compares each skin's class with that of the first. An empty list is valid, since front() is
// called only inside the test of an element.
bool SkeletonAnimationManager::IsValidSkins(const SkinIds& skins) {
    const auto getClass = [](int32_t id) {
        const auto* skin = GetConfig<PBSkinAttributeConfig>(id);
        // Unknown ids count as class 0, so a list of nothing but unknown ids passes, while one
        // unknown id among skins of class 2 fails.
        return skin ? skin->skinpartclassid() : 0;
    };
    return std::all_of(skins.begin(), skins.end(),
                       [&](int32_t id) { return getClass(id) == getClass(skins.front()); });
}

// These names must match the slots in the skeletons; hat, weapon and support are also used for
// dressed monsters. Other parts give an empty name.
std::string SkeletonAnimationManager::GetPartSlotName(HeroClothesPartsOrder part) {
    switch (part) {
        case HeroClothesPartsOrder::HELMET:
            return "hat";
        case HeroClothesPartsOrder::WEAPON:
            return "weapon";
        case HeroClothesPartsOrder::FACE:
            return "head_hero";
        case HeroClothesPartsOrder::OFF_HAND:
            return "support";
        default:
            return "";
    }
}

// The endings must match the files in the bundles letter for letter: "_Atlas.asset" and
// "_atlas.txt" differ in case. A value outside the enum gives an empty name.
std::string SkeletonAnimationManager::GetAssetNameFromSkeletonName(const std::string& skeletonName,
                                                                   SkeletonAssetType type) {
    switch (type) {
        case SkeletonAssetType::AtlasAsset:
            return skeletonName + "_Atlas.asset";
        case SkeletonAssetType::Material:
            return skeletonName + "_Material.mat";
        case SkeletonAssetType::SkeletonData:
            return skeletonName + "_SkeletonData.asset";
        case SkeletonAssetType::AtlasTxt:
            return skeletonName + "_atlas.txt";
        case SkeletonAssetType::Png:
            return skeletonName + ".png";
        case SkeletonAssetType::SkelBytes:
            return skeletonName + ".skel.bytes";
    }
    return "";
}

}  // namespace game
