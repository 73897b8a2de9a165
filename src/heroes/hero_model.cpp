#include "heroes/hero_model.h"

#include <algorithm>

#include "battle/team/attribute_tables.h"
#include "gear/gear_model.h"
#include "heroes/passive_skills.h"
#include "heroes/skill_variations.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/battle_config.pb.h"
#include "proto/gear_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tutorial/tutorial_model.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Part = HeroClothesPartsOrder;

// The skill of the first hero. New players see it early in every battle.
constexpr int32_t FIRST_SKILL = 16101;
constexpr int32_t ROUND_TO_SHOW_IT = 2;

bool IsPlayerNew() {
    UserContext* player = AppState::CurrentUserContext();
    return player && player->model().tutorialModel && !player->model().tutorialModel->TutorialFinished;
}

using Entries = google::protobuf::RepeatedPtrField<IntEntry>;

// Calls the function with each variation and its kind.
template <class Visit>
void VisitVariations(const Entries& ids, const Entries& types, Visit visit) {
    const Column variations(ids);
    for (const IntEntry& type : Column(types)) visit(variations.Get(type.key()), type.value());
}

template <class Variation, class GetBase>
bool HasVariationFor(const HeroModel::Ids& variations, int32_t base, GetBase getBase) {
    return std::ranges::any_of(variations, [&](int32_t id) {
        const auto* variation = GetConfig<Variation>(id);
        return variation && getBase(*variation) == base;
    });
}

}  // namespace

// --- his rows

const PBHeroConfig* HeroModel::config() const { return GetConfig<PBHeroConfig>(configId); }
const PBClassConfig* HeroModel::classConfig() const { return GetConfig<PBClassConfig>(classId); }
const PBClassTypeConfig* HeroModel::classTypeConfig() const {
    const PBClassConfig* heroClass = classConfig();
    return heroClass ? GetConfig<PBClassTypeConfig>(heroClass->classtypeid()) : nullptr;
}
int32_t HeroModel::classTypeId() const {
    const PBClassConfig* heroClass = classConfig();
    return heroClass ? heroClass->classtypeid() : 0;
}
int32_t HeroModel::originStarLevel() const { return config() ? config()->herostarlevel() : 0; }
std::string HeroModel::photograph() const { return config() ? config()->heroavatarresourceid() : ""; }

// --- growing

void HeroModel::Levelup(int32_t count) { Test_SetLevel(level + count); }

void HeroModel::Starup(int32_t count, bool needRefresh) {
    growthStars += count;
    UpdateInitialSkillSlot();
    if (needRefresh) UpdateHeroBasicProperties();
}

void HeroModel::TransferClass(int32_t newClassId) {
    classId = newClassId;
    UpdateHeroBasicProperties();
}

void HeroModel::Test_SetLevel(int32_t newLevel) {
    level = newLevel;
    UpdateHeroBasicProperties();
}

void HeroModel::Test_SetStar(int32_t newGrowthStars) {
    growthStars = newGrowthStars;
    UpdateInitialSkillSlot();
    UpdateHeroBasicProperties();
}

// --- clothes

void HeroModel::WearSkin(Part part, int32_t skinId) {
    ClothesMap[int32_t(part)] = skinId;
    if (const auto* skin = GetConfig<PBSkinAttributeConfig>(skinId))
        VisitVariations(skin->skillvariationid(), skin->skinattributetype(),
                        [this](int32_t id, int32_t type) { AddVariation(id, type); });
}

int32_t HeroModel::TakeoffSkin(Part part) {
    const int32_t* skinId = ClothesMap.Find(int32_t(part));
    if (!skinId) return 0;
    if (const auto* skin = GetConfig<PBSkinAttributeConfig>(*skinId))
        VisitVariations(skin->skillvariationid(), skin->skinattributetype(),
                        [this](int32_t id, int32_t type) { RemoveVariation(id, type); });
    return *skinId;
}

bool HeroModel::IsWearSkin(int32_t skinId) const {
    return std::ranges::any_of(ClothesMap, [&](const auto& worn) { return worn.second == skinId; });
}

void HeroModel::UpdateSkinsVariationCache() {
    for (const Part part : {Part::ARMOR, Part::WEAPON, Part::HELMET, Part::OFF_HAND})
        if (ClothesMap.contains(int32_t(part))) WearSkin(part, TakeoffSkin(part));
}

// --- skills

bool HeroModel::EquipInitialSkill(int32_t location, int32_t skillId) {
    if (!IsInitialSkillSlotUnlock(location)) return false;
    InitialSkills.Set(location, skillId);
    return true;
}

void HeroModel::ReplaceInitialSkill(int32_t location, int32_t skillId) {
    if (EquipInitialSkill(location, skillId)) UpdateHeroPower();
}

void HeroModel::UpdateInitialSkillSlot() {
    const auto* starRow = GetConfig<PBHeroStarLevelCoefficientConfig>(stars());
    if (starRow) InitialSkills.UnlockSlots(starRow->herostarlimitactiveskillnum());
}

int32_t HeroModel::PassiveSkillsUnlockCount() const {
    return int32_t(std::ranges::count_if(PassiveSkills, [](int32_t skillId) { return skillId != 0; }));
}

int32_t HeroModel::GetPassiveSkill(int32_t location) const {
    return location >= 0 && location < PassiveSkillsCount() ? PassiveSkills[size_t(location)] : 0;
}

void HeroModel::ReplacePassiveSkill(int32_t location, int32_t skillId, bool needRefresh) {
    if (location < 0 || location >= PassiveSkillsCount()) return;
    PassiveSkills[size_t(location)] = skillId;
    if (!needRefresh) return;
    UpdatePassiveSkillAttrCacheTable();
    UpdateHeroBasicProperties();
}

void HeroModel::GenPassiveSkill(int32_t location, bool needRefresh) {
    ReplacePassiveSkill(location, PassiveSkillRules::RollPassiveSkill(*this), needRefresh);
}

void HeroModel::GenMissingPassiveSkills() {
    const auto* starRow = GetConfig<PBHeroStarLevelCoefficientConfig>(stars());
    const int32_t places = starRow ? starRow->herostarlimitpassiveskillnum() : 0;
    for (int32_t location = 0; location < places; ++location)
        if (GetPassiveSkill(location) < 1) GenPassiveSkill(location, false);
}

bool HeroModel::IsInitialSkillCanbeImproved(int32_t location) const {
    return IsInitialSkillBeImprovedById(GetInitialSkill(location));
}

bool HeroModel::IsInitialSkillBeImprovedById(int32_t skillId) const {
    const auto* skill = GetConfig<PBActiveSkillConfig>(skillId);
    return skill && HasVariationFor<PBActiveSkillVariationConfig>(
                        VariatedInitialSkills, skill->skillbaseid(),
                        [](const auto& variation) { return variation.skillbaseid(); });
}

bool HeroModel::IsPassiveSkillBeImproved(int32_t location) const {
    return IsPassiveSkillBeImprovedById(GetPassiveSkill(location));
}

bool HeroModel::IsPassiveSkillBeImprovedById(int32_t skillId) const {
    const auto* skill = GetConfig<PBPassiveSkillConfig>(skillId);
    return skill && HasVariationFor<PBPassiveSkillVariationConfig>(
                        VariatedPassiveSkills, skill->skillbaseid(),
                        [](const auto& variation) { return variation.skillbaseid(); });
}

// --- variations

HeroModel::Ids* HeroModel::FindVariations(int32_t type) {
    switch (type) {
        case GearModel::ACTIVE_ATTRIBUTE_TYPE:
            return &VariatedInitialSkills;
        case GearModel::PASSIVE_ATTRIBUTE_TYPE:
            return &VariatedPassiveSkills;
        case GearModel::BUFF_ATTRIBUTE_TYPE:
            return &VariatedBuffs;
        default:
            return nullptr;
    }
}

void HeroModel::AddVariation(int32_t variationId, int32_t type) {
    Ids* ids = FindVariations(type);
    if (ids && !std::ranges::count(*ids, variationId)) ids->push_back(variationId);
}

void HeroModel::RemoveVariation(int32_t variationId, int32_t type) {
    if (Ids* ids = FindVariations(type)) std::erase(*ids, variationId);
}

PBActiveSkillConfig HeroModel::VariationInitialSkill(const PBActiveSkillConfig& skill,
                                                     const Ids* petVariations) const {
    PBActiveSkillConfig varied =
        SkillUtil::Vary(skill, {&VariatedInitialSkills, petVariations, &RuneActiveVariationSkills});
    if (skill.skillbaseid() == FIRST_SKILL && IsPlayerNew()) {
        varied.set_randomcastminround(ROUND_TO_SHOW_IT);
        varied.set_randomcastmaxround(ROUND_TO_SHOW_IT);
    }
    return varied;
}

PBPassiveSkillConfig HeroModel::VariationPassiveSkill(const PBPassiveSkillConfig& skill,
                                                      const Ids* petVariations) const {
    return SkillUtil::Vary(skill, {&VariatedPassiveSkills, petVariations, &RunePassiveVariationSkills});
}

PBBuffConfig HeroModel::VariationBuffSkill(const PBBuffConfig& buff, const Ids* petVariations) const {
    return SkillUtil::Vary(buff, {&VariatedBuffs, petVariations, &RuneBuffVariationSkills});
}

AttributeTable HeroModel::GetPassiveAttributes(const Ids* petVariations) const {
    AttributeTable attributes;
    for (const int32_t skillId : PassiveSkills) {
        const auto* skill = skillId > 0 ? GetConfig<PBPassiveSkillConfig>(skillId) : nullptr;
        if (!skill) continue;
        const PBPassiveSkillConfig varied = VariationPassiveSkill(*skill, petVariations);
        attributes[varied.passiveskillattributeid()] += varied.passiveskillattributevalue();
    }
    return attributes;
}

void HeroModel::UpdatePassiveSkillAttrCacheTable() { PassiveSkillAttr = GetPassiveAttributes(); }

// --- gear

bool HeroModel::UnlockGearSlot() {
    bool isAnyUnlocked = false;
    for (int32_t location = 1; location <= GearBar::MAX_GEARBAR_SLOT; ++location) {
        if (Gears.CheckLocationUnlock(location)) continue;
        const auto* needs = GetConfig<PBGearFieldConfig>(location);
        if (!needs || stars() < needs->gearfieldneedherostarlevel() ||
            level < needs->gearfieldneedherolevel())
            continue;
        Gears.UnlockSlot(location);
        isAnyUnlocked = true;
    }
    return isAnyUnlocked;
}

void HeroModel::SuitUpGear(const Piece& gear, int32_t location, bool needRefresh) {
    if (!gear || !Gears.Set(location, gear)) return;
    AddSpecialEffects(*gear);
    UpdateGearAttributes();
    if (!needRefresh) return;
    UpdatePassiveSkillAttrCacheTable();
    UpdateHeroBasicProperties();
}

HeroModel::Piece HeroModel::TakeOffGear(int32_t location, bool needRefresh) {
    Piece gear = Gears[location];
    if (!gear) return nullptr;
    Gears.Set(location, nullptr);
    RemoveSpecialEffects(*gear);
    UpdateGearAttributes();
    if (needRefresh) {
        UpdatePassiveSkillAttrCacheTable();
        UpdateHeroBasicProperties();
    }
    return gear;
}

void HeroModel::AddSpecialEffects(const GearModel& gear) {
    for (const auto* effect : gear.GetSpecialAttributeConfigs()) AddVariations(*effect);
    if (!gear.IsPartOfSet()) return;
    HeroGearSetModel& set = HeroGearSets[gear.SetId];
    const int32_t before = set.GetGearSetCount();
    set.Add(gear.Id);
    if (set.GetGearSetCount() == before) return;
    if (const auto* effect = FindSetEffect(gear.SetId, before + 1)) AddVariations(*effect);
}

void HeroModel::RemoveSpecialEffects(const GearModel& gear) {
    for (const auto* effect : gear.GetSpecialAttributeConfigs()) RemoveVariations(*effect);
    HeroGearSetModel* set = gear.IsPartOfSet() ? HeroGearSets.Find(gear.SetId) : nullptr;
    if (!set) return;
    const int32_t before = set->GetGearSetCount();
    set->Remove(gear.Id);
    if (set->GetGearSetCount() == before) return;
    if (const auto* effect = FindSetEffect(gear.SetId, before)) RemoveVariations(*effect);
    if (set->GetGearSetCount() == 0) HeroGearSets.erase(gear.SetId);
}

void HeroModel::AddVariations(const PBGearAttributeConfig& effect) {
    VisitVariations(effect.skillvariationid(), effect.gearattributetype(),
                    [this](int32_t id, int32_t type) { AddVariation(id, type); });
}

void HeroModel::RemoveVariations(const PBGearAttributeConfig& effect) {
    VisitVariations(effect.skillvariationid(), effect.gearattributetype(),
                    [this](int32_t id, int32_t type) { RemoveVariation(id, type); });
}

void HeroModel::UpdateAllGearsCacheTable() {
    HeroGearSets.clear();
    UnlockGearSlot();
    for (int32_t location = 1; location <= GearBar::MAX_GEARBAR_SLOT; ++location)
        if (const Piece gear = Gears[location]) AddSpecialEffects(*gear);
    UpdateGearAttributes();
}

// Sets give their numbers as they stand in the table, however good the pieces are.
void HeroModel::UpdateGearAttributes() {
    HeroGearsAttr.clear();
    for (int32_t location = 1; location <= GearBar::MAX_GEARBAR_SLOT; ++location)
        if (const Piece gear = Gears[location]) HeroGearsAttr.Add(gear->GetGearAttributeIdsAndValues());

    HeroGearsSetAttr.clear();
    for (const auto& [setId, set] : HeroGearSets)
        AddSetNumbers(HeroGearsSetAttr, setId, set.GetGearSetCount());
}

// --- values and power

void HeroModel::UpdateHoerModelCache() {
    if (!IsKnown()) return;
    UpdateInitialSkillSlot();
    UpdateAllGearsCacheTable();
    UpdatePassiveSkillAttrCacheTable();
    UpdateSkinsVariationCache();
    UpdateHeroBasicProperties();
}

void HeroModel::UpdateHeroBasicProperties() {
    const PBClassConfig* heroClass = classConfig();
    Properties = heroClass ? AttributeTables::GetHeroPropertyAttribute(*heroClass, stars(), level,
                                                                       {.gear = &HeroGearsAttr,
                                                                        .gearSet = &HeroGearsSetAttr,
                                                                        .passive = &PassiveSkillAttr,
                                                                        .rune = &RuneAttr})
                           : AttributeTable();
    UpdateHeroPower();
}

void HeroModel::UpdateHeroPower() {
    const PBClassConfig* heroClass = classConfig();
    m_power = heroClass ? AttributeTables::GetPowerOfProperties(*heroClass, Properties) : 0;
    m_powerRecord = std::max(m_powerRecord, m_power);
}

void HeroModel::UpdateRuneAttprites(AttributeTable attributes, Ids activeSkills, Ids buffs,
                                    Ids passiveSkills) {
    RuneAttr = std::move(attributes);
    RuneActiveVariationSkills = std::move(activeSkills);
    RuneBuffVariationSkills = std::move(buffs);
    RunePassiveVariationSkills = std::move(passiveSkills);
    UpdateHeroBasicProperties();
}

}  // namespace game
