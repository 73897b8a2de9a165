/*
 * Computes what a hero can do from what he has: stars, level, class, clothes, skills, gear and
 * runes. A change writes the stored field first, then rebuilds what depends on it, in a fixed
 * order: gear tables and sets, then skill variations, then Properties, then power. Each stage
 * reads the results of the one before, so a skipped stage leaves the later ones stale. Methods
 * with needRefresh let a caller make several changes and compute the values once at the end. The
 * Variation methods apply the collected ids to copies of table rows.
 */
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

// False as well when nobody is logged in or the tutorial's state isn't there, so the special case
// for new players then stays off.
bool IsPlayerNew() {
    UserContext* player = AppState::CurrentUserContext();
    return player && player->model().tutorialModel && !player->model().tutorialModel->TutorialFinished;
}

// Ids without a row are passed over. The comparison goes by base id, so one variation counts for
// every skill that shares that base.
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
// Follows classId and not the hero's own row, so it changes with TransferClass. 0 when the class
// has no row.
int32_t HeroModel::classTypeId() const {
    const PBClassConfig* heroClass = classConfig();
    return heroClass ? heroClass->classtypeid() : 0;
}
int32_t HeroModel::originStarLevel() const { return config() ? config()->herostarlevel() : 0; }
std::string HeroModel::photograph() const { return config() ? config()->heroavatarresourceid() : ""; }

// --- growing

void HeroModel::Levelup(int32_t count) { Test_SetLevel(level + count); }

// Without needRefresh the skill places are opened, but Properties and power keep their old values
// until the caller refreshes them. Gear places are not looked at here; UpdateHoerModelCache does
// that.
void HeroModel::Starup(int32_t count, bool needRefresh) {
    growthStars += count;
    UpdateInitialSkillSlot();
    if (needRefresh) UpdateHeroBasicProperties();
}

// Clothes, skills and gear stay as they are; the new class changes the values alone.
void HeroModel::TransferClass(int32_t newClassId) {
    classId = newClassId;
    UpdateHeroBasicProperties();
}

void HeroModel::Test_SetLevel(int32_t newLevel) {
    level = newLevel;
    UpdateHeroBasicProperties();
}

// Takes the stars beyond the first ones, not the total: a hero who began with 3 and gets 2 here
// stands at 5.
void HeroModel::Test_SetStar(int32_t newGrowthStars) {
    growthStars = newGrowthStars;
    UpdateInitialSkillSlot();
    UpdateHeroBasicProperties();
}

// --- clothes

void HeroModel::WearSkin(Part part, int32_t skinId) {
    ClothesMap[int32_t(part)] = skinId;
    // Must come before the values: GetPassiveAttributes reads the variations, and would otherwise
    // count the passive skills as the old skin left them.
    UpdateVariations();
    UpdateHeroBasicProperties();
}

bool HeroModel::IsWearSkin(int32_t skinId) const {
    return std::ranges::any_of(ClothesMap, [&](const auto& worn) { return worn.second == skinId; });
}

// --- skills

bool HeroModel::EquipInitialSkill(int32_t location, int32_t skillId) {
    // A locked place is refused before anything is written. Power isn't touched here, which leaves
    // that to ReplaceInitialSkill.
    if (!IsInitialSkillSlotUnlock(location)) return false;
    InitialSkills.Set(location, skillId);
    return true;
}

void HeroModel::ReplaceInitialSkill(int32_t location, int32_t skillId) {
    if (EquipInitialSkill(location, skillId)) UpdateHeroPower();
}

// Needs configId and growthStars to be set, as the row is found by the sum of his stars. With no
// row for that sum the bar stays as it was.
void HeroModel::UpdateInitialSkillSlot() {
    const auto* starRow = GetConfig<PBHeroStarLevelCoefficientConfig>(stars());
    if (starRow) InitialSkills.UnlockSlots(starRow->herostarlimitactiveskillnum());
}

int32_t HeroModel::PassiveSkillsUnlockCount() const {
    return int32_t(std::ranges::count_if(PassiveSkills, [](int32_t skillId) { return skillId != 0; }));
}

// A place outside the list reads like an empty one, so callers need no check of their own.
int32_t HeroModel::GetPassiveSkill(int32_t location) const {
    return location >= 0 && location < PassiveSkillsCount() ? PassiveSkills[size_t(location)] : 0;
}

// Never makes the list longer: a place outside it is ignored. TakeTexts has to give the list its
// size first.
void HeroModel::ReplacePassiveSkill(int32_t location, int32_t skillId, bool needRefresh) {
    if (location < 0 || location >= PassiveSkillsCount()) return;
    PassiveSkills[size_t(location)] = skillId;
    if (needRefresh) UpdateHeroBasicProperties();
}

// The roll happens before the place is written, so it still sees the old skill there.
void HeroModel::GenPassiveSkill(int32_t location, bool needRefresh) {
    ReplacePassiveSkill(location, PassiveSkillRules::RollPassiveSkill(*this), needRefresh);
}

// Keeps what he has: with 3 open places and the skills 501, 0, 0 it rolls for places 1 and 2, and
// the second roll already sees the result of the first. Nothing is refreshed, so the caller has to
// compute the values afterwards.
void HeroModel::GenMissingPassiveSkills() {
    const auto* starRow = GetConfig<PBHeroStarLevelCoefficientConfig>(stars());
    const int32_t places = starRow ? starRow->herostarlimitpassiveskillnum() : 0;
    for (int32_t location = 0; location < places; ++location)
        if (GetPassiveSkill(location) < 1) GenPassiveSkill(location, false);
}

bool HeroModel::IsInitialSkillCanbeImproved(int32_t location) const {
    return IsInitialSkillBeImprovedById(GetInitialSkill(location));
}

// Looks at clothes and gear alone; variations from runes or pets don't count here.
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

// Each id is kept once, so two pieces with the same variation don't apply it twice.
void HeroModel::AddVariation(int32_t variationId, int32_t type) {
    Ids* ids = FindVariations(type);
    if (ids && !std::ranges::count(*ids, variationId)) ids->push_back(variationId);
}

// Two things that he wears may do the same. So when one of them goes, all others are asked anew.
void HeroModel::UpdateVariations() {
    for (Ids* ids : {&VariatedInitialSkills, &VariatedPassiveSkills, &VariatedBuffs}) ids->clear();
    // Ids and types are two columns joined by key: the type under key 1 tells which list the id
    // under key 1 belongs to. The types lead, so an id without a type is not taken.
    const auto addAll = [this](const auto& ids, const auto& types) {
        const Column variations(ids);
        for (const IntEntry& type : Column(types)) AddVariation(variations.Get(type.key()), type.value());
    };
    const auto add = [&](const PBGearAttributeConfig* effect) {
        if (effect) addAll(effect->skillvariationid(), effect->gearattributetype());
    };
    for (int32_t location = 1; location <= GearBar::MAX_GEARBAR_SLOT; ++location)
        if (const Piece gear = Gears[location])
            for (const auto* effect : gear->GetSpecialAttributeConfigs()) add(effect);
    // Effects of smaller counts stay in force: with 3 pieces of a set, those for 1, 2 and 3 are
    // added, and counts without an effect are skipped. HeroGearSets must be up to date by now.
    for (const auto& [setId, set] : HeroGearSets)
        for (int32_t worn = 1; worn <= set.GetGearSetCount(); ++worn) add(FindSetEffect(setId, worn));
    for (const auto& [part, skinId] : ClothesMap)
        if (const auto* skin = GetConfig<PBSkinAttributeConfig>(skinId))
            addAll(skin->skillvariationid(), skin->skinattributetype());
}

PBActiveSkillConfig HeroModel::VariationInitialSkill(const PBActiveSkillConfig& skill,
                                                     const Ids* petVariations) const {
    PBActiveSkillConfig varied =
        SkillUtil::Vary(skill, {&VariatedInitialSkills, petVariations, &RuneActiveVariationSkills});
    // Done after the variations, so that none of them can move it. Both bounds become 2, which
    // leaves a single round to choose from. The base id is compared, so varied forms of the skill
    // are included.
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

// Skills for the same attribute add up: 30 and 20 give 50. Attribute and value are both read from
// the varied copy, as a variation may change either. Empty places and unknown skills add nothing.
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

// With no piece, or a place that refuses it, nothing changes. Without needRefresh the gear tables
// and variations are still renewed, and only Properties and power lag behind.
void HeroModel::SuitUpGear(const Piece& gear, int32_t location, bool needRefresh) {
    if (!gear || !Gears.Set(location, gear)) return;
    UpdateAllGearsCacheTable();
    if (needRefresh) UpdateHeroBasicProperties();
}

HeroModel::Piece HeroModel::TakeOffGear(int32_t location, bool needRefresh) {
    // Held here before the place is emptied, so that the piece can still be handed back.
    Piece gear = Gears[location];
    if (!gear) return nullptr;
    Gears.Set(location, nullptr);
    UpdateAllGearsCacheTable();
    if (needRefresh) UpdateHeroBasicProperties();
    return gear;
}

// Sets give their numbers as they stand in the table, however good the pieces are.
void HeroModel::UpdateAllGearsCacheTable() {
    // Everything below adds to these tables, so without clearing them the numbers would grow with
    // each call.
    HeroGearsAttr.clear();
    HeroGearSets.clear();
    HeroGearsSetAttr.clear();
    for (int32_t location = 1; location <= GearBar::MAX_GEARBAR_SLOT; ++location) {
        const Piece gear = Gears[location];
        if (!gear) continue;
        HeroGearsAttr.Add(gear->GetGearAttributeIdsAndValues());
        if (gear->IsPartOfSet()) HeroGearSets[gear->SetId].Add(gear->Id);
    }
    // A second pass, because the count of a set is final only when all places have been seen.
    for (const auto& [setId, set] : HeroGearSets)
        AddSetNumbers(HeroGearsSetAttr, setId, set.GetGearSetCount());
    // Last, since it reads the sets that were just counted.
    UpdateVariations();
}

// --- values and power

void HeroModel::UpdateHoerModelCache() {
    // A hero without his rows keeps what was stored, untouched.
    if (!IsKnown()) return;
    UpdateInitialSkillSlot();
    UnlockGearSlot();
    UpdateAllGearsCacheTable();
    UpdateHeroBasicProperties();
}

// Reads the gear tables, variations and runes as they stand and doesn't renew them; whoever
// changes gear or clothes must do that first. Without a class row the table becomes empty and the
// power 0.
void HeroModel::UpdateHeroBasicProperties() {
    const PBClassConfig* heroClass = classConfig();
    const AttributeTable passive = GetPassiveAttributes();
    Properties = heroClass ? AttributeTables::GetHeroPropertyAttribute(*heroClass, stars(), level,
                                                                       {.gear = &HeroGearsAttr,
                                                                        .gearSet = &HeroGearsSetAttr,
                                                                        .passive = &passive,
                                                                        .rune = &RuneAttr})
                           : AttributeTable();
    UpdateHeroPower();
}

void HeroModel::UpdateHeroPower() {
    const PBClassConfig* heroClass = classConfig();
    m_power = heroClass ? AttributeTables::GetPowerOfProperties(*heroClass, Properties) : 0;
    // The record only rises. Taking off gear lowers m_power, but not this.
    m_powerRecord = std::max(m_powerRecord, m_power);
}

// Takes its arguments by value and moves them in. Rune variations have lists of their own, so
// UpdateVariations can clear the others without losing them.
void HeroModel::UpdateRuneAttprites(AttributeTable attributes, Ids activeSkills, Ids buffs,
                                    Ids passiveSkills) {
    RuneAttr = std::move(attributes);
    RuneActiveVariationSkills = std::move(activeSkills);
    RuneBuffVariationSkills = std::move(buffs);
    RunePassiveVariationSkills = std::move(passiveSkills);
    UpdateHeroBasicProperties();
}

}  // namespace game
