#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "app/ordered_map.h"

namespace engine {
class Bundle;
class Figure;
class Node;
}  // namespace engine

namespace Torvane::Game {
class PBClassConfig;
class PBSkinAttributeConfig;
}  // namespace Torvane::Game

namespace game {

enum class HeroClothesPartsOrder : int32_t;

// The files that belong to one skeleton.
enum class SkeletonAssetType : int32_t {
    AtlasAsset = 0,
    Material = 1,
    SkeletonData = 2,
    AtlasTxt = 3,
    Png = 4,
    SkelBytes = 5
};

// Gives figures their skeleton and dresses them. One skeleton serves every hero of a class: hats, weapons and
// heads are pictures of its atlas, hung on its slots.
//
// A figure on a page is engine::FindFigure(node).
class SkeletonAnimationManager {
  public:
    using SkinIds = std::vector<int32_t>;  // of PBSkinAttributeConfig rows
    struct SlotRegion {
        std::string slot;
        std::string region;  // empty leaves the slot bare
        friend bool operator==(const SlotRegion&, const SlotRegion&) = default;
    };

    static SkeletonAnimationManager& Instance();

    // --- the figures of a battle, each a new object of the world
    engine::Node* GenBattleFeildsAvatar(int32_t heroId, const std::string& skeletonName,
                                        const SkinIds& skins);
    engine::Node* GenBattleFeildsAvatar(int32_t monsterId);
    engine::Node* GenBattleFeildsEffect(const std::string& effectName);

    // --- figures that a page holds
    // Without skins the figure stays bare.
    void SetupSkeleton(engine::Figure& figure, const std::string& skeletonName, const SkinIds& skins);
    void SetupPetSkeleton(engine::Figure& figure, int32_t petId, bool isEgg = false);
    void SetupMonsterSkeleton(engine::Figure& figure, int32_t monsterId);

    // What moves on a battlefield. Leaves, snow or embers drift past, and a mill turns: "battleground_106"
    // has the figures "air_106" and "sight_106". Where there is none, the figure is empty.
    static void SetupGround(engine::Figure& figure, std::string_view part, std::string_view background);

    // --- dressing
    // Afterwards no slot has a picture.
    void SkeletonReload(const std::string& skeletonName, engine::Bundle* bundle, engine::Figure& figure);
    // Of two regions for one slot, the later one counts. A slot that the figure lacks is skipped.
    void AttachSlots(engine::Figure& figure, const std::string& atlasPath,
                     const std::vector<SlotRegion>& pairs);
    void DeattachSlots(engine::Figure& figure, const std::vector<std::string>& slots);
    void DeattachSlots(engine::Figure& figure, const SkinIds& skins);

    // --- what a hero wears: its clothes, skin id by part, and its head
    static SkinIds GetSkinIdsOfHero(int32_t heroId, const OrderedMap<int32_t, int32_t>& clothes);
    static SkinIds GetDefaultSkinIdsOfHero(const Torvane::Game::PBClassConfig& heroClass);
    // A pet wears nothing but itself.
    static SkinIds GetSkinIdsOfPet(int32_t petId) { return {petId}; }
    static SkinIds GetDefaultSkinIdsOfPet(int32_t) { return {}; }
    static std::vector<SlotRegion> GetSlotsRegionPairs(const Torvane::Game::PBSkinAttributeConfig& skin);
    static bool IsValidSkins(const SkinIds& skins);  // all made for one class
    static std::string GetPartSlotName(HeroClothesPartsOrder part);

    static std::string GetAssetNameFromSkeletonName(const std::string& skeletonName, SkeletonAssetType type);

  private:
    std::shared_ptr<engine::Bundle> GetAnimationBundle();
    std::shared_ptr<engine::Bundle> GetPetBundle();

    std::shared_ptr<engine::Bundle> m_animationBundle;
    std::shared_ptr<engine::Bundle> m_petBundle;
};

}  // namespace game
