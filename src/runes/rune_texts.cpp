/*
 * Builds the names, descriptions and icon names of runes and mines from text keys and config rows.
 * The kind in glyphdesctypeid steers the skill part: it decides in which table the skill id and
 * the variation id of a rune are looked up. Rows that are missing lead to a plain text, an empty
 * string or a bonus of 0, so callers need no checks of their own.
 */
#include "runes/rune_texts.h"

#include <fmt/format.h>

#include <array>

#include "app/localization_service.h"
#include "app/percentage_custom_format.h"
#include "app/string_custom_format.h"
#include "app/texts.h"
#include "heroes/hero_texts.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_model.h"
#include "storage/column.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

// By quality; the mines, from the first to the richest, wear those of the runes.
constexpr std::array COLORS{"#ffffff", "#70dcff", "#ba63ff", "#e2b864", "#ee6e24"};

std::string Paint(const std::string& text, int32_t color) {
    // A quality outside the table is painted in the first colour: 3 gives #e2b864, while 7 or -1
    // gives #ffffff.
    const bool isKnown = color >= 0 && size_t(color) < COLORS.size();
    return fmt::format("<color={}>{}</color>", COLORS[isKnown ? size_t(color) : 0], text);
}

// A rune whose first attribute is a number counts as changing no skill, even when its row names
// one.
bool ChangesSkill(const PBGlyphConfig& rune) {
    return !RuneModel::CheckRuneNumberType(rune) && rune.changeactiveskillid() != 0;
}
// changeactiveskillid holds the id of an active or of a passive skill, depending on the kind.
// Looking it up without checking the kind could find an unrelated skill that has the same id in
// the other table.
const PBActiveSkillConfig* FindActiveSkill(const PBGlyphConfig& rune) {
    const bool isActive = rune.glyphdesctypeid() == RuneModel::RUNE_TYPE_ACTIVE_SKILL_SKILL ||
                          rune.glyphdesctypeid() == RuneModel::RUNE_TYPE_ACTIVE_SKILL_BUFF;
    return isActive && ChangesSkill(rune) ? GetConfig<PBActiveSkillConfig>(rune.changeactiveskillid())
                                          : nullptr;
}
const PBPassiveSkillConfig* FindPassiveSkill(const PBGlyphConfig& rune) {
    const bool isPassive = rune.glyphdesctypeid() == RuneModel::RUNE_TYPE_PASS_SKILL;
    return isPassive && ChangesSkill(rune) ? GetConfig<PBPassiveSkillConfig>(rune.changeactiveskillid())
                                           : nullptr;
}

// How much stronger the rune makes its hero's skill, as a share of it.
double GetSkillBonus(const PBGlyphConfig& rune) {
    // Only the first variation counts. Its id belongs to a different table for each kind, and a
    // kind without a skill, or an id without a row, ends at 0.
    const int32_t id = Column(rune.skillvariationid()).Get(0);
    switch (rune.glyphdesctypeid()) {
        case RuneModel::RUNE_TYPE_ACTIVE_SKILL_SKILL:
            if (const auto* skill = GetConfig<PBActiveSkillVariationConfig>(id))
                return Column(skill->activeskillparameterattributevalue()).Get(0);
            break;
        case RuneModel::RUNE_TYPE_ACTIVE_SKILL_BUFF:
            if (const auto* buff = GetConfig<PBBuffVariationConfig>(id)) return buff->buffattributevalue();
            break;
        case RuneModel::RUNE_TYPE_PASS_SKILL:
            if (const auto* skill = GetConfig<PBPassiveSkillVariationConfig>(id))
                return skill->passiveskillattributevalue();
            break;
        default:
            break;
    }
    return 0;
}

}  // namespace

std::string RuneTexts::GetRuneQualityText(int32_t quality) {
    return GetText(fmt::format("rune.classtype.rare.{}", quality));
}
std::string RuneTexts::GetRuneName(int32_t runeBaseId) {
    return GetText(fmt::format("rune.name.{}", runeBaseId));
}
std::string RuneTexts::GetRuneNameWithColor(int32_t runeBaseId, int32_t quality) {
    return Paint(GetRuneName(runeBaseId), quality);
}

std::string RuneTexts::GetRuneDesc(int32_t runeId) {
    const auto* rune = GetConfig<PBGlyphConfig>(runeId);
    // An id without a row is taken for that of a family, so both keys are then the same and the
    // bonus is 0. For rune 103 of family 100, rune.desc.103 is tried first and rune.desc.100
    // stands in for it.
    const std::string ofFamily = GetText(fmt::format("rune.desc.{}", rune ? rune->glyphbaseid() : runeId));
    return StringCustomFormat::CustomFormat(
        LocalizationService::Instance().Get(fmt::format("rune.desc.{}", runeId), ofFamily),
        PercentageCustomFormat::ToPercentage(rune ? GetSkillBonus(*rune) : 0));
}

std::string RuneTexts::GetRuneMinePlaceName(int32_t packageId) {
    return GetText(fmt::format("rune.mining.placeName.{}", packageId));
}
std::string RuneTexts::GetRuneMinePlaceNameWithColor(int32_t packageId) {
    const std::string name = GetRuneMinePlaceName(packageId);
    // Mines count from 1, so the first wears the second colour, #70dcff, and mine 4 wears #ee6e24.
    // Unlike a rune, a mine outside the table stays unpainted.
    return packageId >= 1 && size_t(packageId) < COLORS.size() ? Paint(name, packageId) : name;
}
std::string RuneTexts::GetRuneMinePlaceDesc(int32_t packageId) {
    return GetText(fmt::format("rune.mining.placeDesc.{}", packageId));
}

std::string RuneTexts::GetRuneSkillName(const PBGlyphConfig& rune) {
    // A rune has a single kind, so at most one of the two lookups finds something and their order
    // doesn't matter. The text goes by the base id of the skill, not by the id of its row.
    if (const auto* skill = FindActiveSkill(rune)) return HeroTexts::GetActiveSkillName(skill->skillbaseid());
    if (const auto* skill = FindPassiveSkill(rune))
        return HeroTexts::GetPassiveSkillName(skill->skillbaseid());
    return "";
}
std::string RuneTexts::GetRuneSkillIconName(const PBGlyphConfig& rune) {
    if (const auto* skill = FindActiveSkill(rune)) return skill->activeskilliconname();
    if (const auto* skill = FindPassiveSkill(rune)) return skill->passiveskilliconname();
    return "";
}

std::string RuneTexts::GetRuneEmptryShadowName(int32_t slotIndex) {
    // The index of a slot is also the id of its row.
    const auto* field = GetConfig<PBGlyphFieldConfig>(slotIndex);
    return field ? field->glyphfieldiconname() : "";
}

}  // namespace game
