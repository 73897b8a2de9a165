#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "app/ordered_map.h"
#include "battle/engine/attribute_table.h"
#include "gear/gear_bar.h"
#include "gear/gear_sets.h"
#include "heroes/hero_clothes_parts_order.h"
#include "heroes/initial_skill_bar.h"

namespace Torvane::Game {
class PBActiveSkillConfig;
class PBBuffConfig;
class PBClassConfig;
class PBClassTypeConfig;
class PBHeroConfig;
class PBHeroModel;
class PBHeroPublicDataModel;
class PBPassiveSkillConfig;
}  // namespace Torvane::Game

namespace game {

struct DBHeroModel;

// A hero: the player's own, somebody else's, or one that is only shown. What he wears, has learned and has
// grown to is kept; what he can do follows from it and from the tables, and is computed anew after each
// change. He asks no player: who may change him, and at what price, is up to the groups beside him.
struct HeroModel {
    using Ids = std::vector<int32_t>;
    using Piece = GearBar::Piece;

    std::string id;
    int32_t configId = 0;
    int32_t level = 1;
    int32_t growthStars = 0;  // beyond those that he began with
    int32_t classId = 0;
    bool IsNew = false;
    OrderedMap<int32_t, int32_t> ClothesMap;  // skins by HeroClothesPartsOrder
    InitialSkillBar InitialSkills{0};
    Ids PassiveSkills;  // one a place; 0 for an empty one
    GearBar Gears;

    // --- what follows from all that; never stored
    AttributeTable Properties;  // by ids of PBTableAttributeParameterConfig
    AttributeTable HeroGearsAttr;
    AttributeTable HeroGearsSetAttr;
    AttributeTable RuneAttr;
    OrderedMap<int32_t, HeroGearSetModel> HeroGearSets;
    // Variations of skills and buffs, by what brings them.
    Ids VariatedInitialSkills, VariatedPassiveSkills, VariatedBuffs;
    Ids RuneActiveVariationSkills, RuneBuffVariationSkills, RunePassiveVariationSkills;

    // A new hero of the player's.
    HeroModel(std::string id, const Torvane::Game::PBHeroConfig& config);
    // One to be shown.
    explicit HeroModel(const Torvane::Game::PBHeroConfig& config);
    explicit HeroModel(const DBHeroModel& row);
    explicit HeroModel(const Torvane::Game::PBHeroModel& record);
    DBHeroModel ToDBModel() const;
    Torvane::Game::PBHeroModel ConvertToProtoBuffer() const;

    // Another player's. Nothing when this version doesn't know him or his gear can't be read.
    static std::shared_ptr<HeroModel> FromPublicData(const Torvane::Game::PBHeroPublicDataModel& data);
    // The same the other way round; slots count from 1.
    Torvane::Game::PBHeroPublicDataModel GenerateTournamentData(int32_t slotPosition) const;

    // --- his rows. A hero without one is kept, but takes no part in the game
    const Torvane::Game::PBHeroConfig* config() const;
    const Torvane::Game::PBClassConfig* classConfig() const;
    const Torvane::Game::PBClassTypeConfig* classTypeConfig() const;
    bool IsKnown() const { return config() && classConfig(); }
    int32_t classTypeId() const;
    int32_t originStarLevel() const;
    int32_t stars() const { return originStarLevel() + growthStars; }
    std::string photograph() const;  // the sprite of his face

    // --- growing, without asking whether he may; the groups of heroes do that
    void Levelup(int32_t count);
    void Starup(int32_t count, bool needRefresh);
    void TransferClass(int32_t newClassId);
    void Test_SetLevel(int32_t newLevel);
    void Test_SetStar(int32_t newGrowthStars);

    // --- clothes
    // In place of what he wore there. It may change his skills, and his values with them.
    void WearSkin(HeroClothesPartsOrder part, int32_t skinId);
    bool IsWearSkin(int32_t skinId) const;

    // --- skills
    int32_t InitialSkillSlotCount() const { return InitialSkills.TotalCount(); }
    int32_t InitialSkillUnlockCount() const { return InitialSkills.UnlockCount(); }
    int32_t GetInitialSkill(int32_t location) const { return InitialSkills[location]; }
    bool IsInitialSkillSlotUnlock(int32_t location) const {
        return InitialSkills.CheckLocationUnlock(location);
    }
    // False for a locked place.
    bool EquipInitialSkill(int32_t location, int32_t skillId);
    // The same, and his power follows.
    void ReplaceInitialSkill(int32_t location, int32_t skillId);
    int32_t PassiveSkillsCount() const { return int32_t(PassiveSkills.size()); }
    int32_t PassiveSkillsUnlockCount() const;
    int32_t GetPassiveSkill(int32_t location) const;
    void ReplacePassiveSkill(int32_t location, int32_t skillId, bool needRefresh);
    // Learns a passive skill by chance; nothing when there is none for him.
    void GenPassiveSkill(int32_t location, bool needRefresh);
    // Fills every passive place that his stars have opened.
    void GenMissingPassiveSkills();
    // Whether his clothes or gear change that skill.
    bool IsInitialSkillCanbeImproved(int32_t location) const;
    bool IsInitialSkillBeImprovedById(int32_t skillId) const;
    bool IsPassiveSkillBeImproved(int32_t location) const;
    bool IsPassiveSkillBeImprovedById(int32_t skillId) const;

    // --- what skills and buffs are for him: copies of their rows. In battle, pets add their variations.
    Torvane::Game::PBActiveSkillConfig VariationInitialSkill(const Torvane::Game::PBActiveSkillConfig& skill,
                                                             const Ids* petVariations = nullptr) const;
    Torvane::Game::PBPassiveSkillConfig VariationPassiveSkill(
        const Torvane::Game::PBPassiveSkillConfig& skill, const Ids* petVariations = nullptr) const;
    Torvane::Game::PBBuffConfig VariationBuffSkill(const Torvane::Game::PBBuffConfig& buff,
                                                   const Ids* petVariations = nullptr) const;
    // What his passive skills add, by attribute.
    AttributeTable GetPassiveAttributes(const Ids* petVariations = nullptr) const;

    // --- gear. Places count from 1
    // Opens the places that he has grown into; true when there was one.
    bool UnlockGearSlot();
    void SuitUpGear(const Piece& gear, int32_t location, bool needRefresh);
    // The piece that he wore there, if any.
    Piece TakeOffGear(int32_t location, bool needRefresh);

    // --- values and power
    // Computes everything anew: after he was made, read or has won a star.
    void UpdateHoerModelCache();
    void UpdateHeroBasicProperties();
    void UpdateRuneAttprites(AttributeTable attributes, Ids activeSkills, Ids buffs, Ids passiveSkills);
    double Power() const { return m_power; }
    double AuthPower() const { return m_powerRecord; }  // the highest that he ever had

  private:
    void TakeTexts(const std::string& clothes, const std::string& initialSkills,
                   const std::string& passiveSkills);
    void WearMissingClothes();
    void UpdateInitialSkillSlot();
    void UpdateAllGearsCacheTable();
    void UpdateVariations();
    void UpdateHeroPower();
    void AddVariation(int32_t variationId, int32_t type);
    Ids* FindVariations(int32_t type);

    double m_power = 0;
    double m_powerRecord = 0;
};

}  // namespace game
