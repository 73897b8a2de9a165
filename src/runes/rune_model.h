#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "storage/rows/rune_rows.h"

namespace Torvane::Game {
class PBGlyphConfig;
class PBGlyphFieldConfig;
class PBGlyphRandomConfig;
class PBMiningModel;
class PBRuneModel;
}  // namespace Torvane::Game

namespace game {

// A rune, in the bag or on a hero. Each of its levels is a row of its own in the tables, so that it becomes
// another one when it rises.
struct RuneModel : DBRuneModel {
    // Kinds of what a rune does.
    enum : int32_t {
        RUNE_TYPE_EXP = 0,  // nothing: it only feeds others
        RUNE_TYPE_NUMBER = 1,
        RUNE_TYPE_ACTIVE_SKILL_SKILL = 2,
        RUNE_TYPE_PASS_SKILL = 3,
        RUNE_TYPE_ACTIVE_SKILL_BUFF = 4,
    };
    using Config = Torvane::Game::PBGlyphConfig;

    explicit RuneModel(int32_t runeId);
    explicit RuneModel(const DBRuneModel& row) : DBRuneModel(row) {}
    explicit RuneModel(const Torvane::Game::PBRuneModel& record);
    const DBRuneModel& ToDBModel() const { return *this; }
    Torvane::Game::PBRuneModel ConvertToProtoBuffer() const;

    // A rune whose row is gone from the tables is kept, but takes no part in the game.
    bool IsKnown() const { return config() != nullptr; }
    const Config* config() const;
    int32_t quality() const;

    // Whether a slot takes it, and whether a hero of this class type can wear it.
    bool CompareWithFieldConfig(const Torvane::Game::PBGlyphFieldConfig& field) const;
    bool CompareWithHeroClassType(int32_t heroClassTypeId) const;
    // Both are false, and change nothing, when there is nothing to do.
    bool Equip(const std::string& heroId, int32_t slotIndex);
    bool TakeOff();

    // --- levels
    bool ReachedMaxLevel() const;
    int32_t LevelMaxExp() const;
    // Adds experience and rises as far as that leads; on the last level the rest is lost.
    void GainExp(int64_t exp);
    // What it gives when it is melted down.
    int32_t GetMaterialExp() const;

    static bool CheckRuneNumberType(const Config& rune);
    static bool CheckRuneExpType(const Config& rune);
};

// The orders in which runes are shown; true when the first one comes first.
struct RuneOrder {
    static bool InPackage(const std::shared_ptr<RuneModel>& a, const std::shared_ptr<RuneModel>& b);
    static bool ToSynthesise(const std::shared_ptr<RuneModel>& a, const std::shared_ptr<RuneModel>& b);
    static bool AsMaterial(const std::shared_ptr<RuneModel>& a, const std::shared_ptr<RuneModel>& b);
};

// A mine. The first one is always open; each other one closes when somebody has dug there. hasFirstMiningTime
// is what the day allows: digging in the first mine for nothing, or opening the richest one with a video.
struct MiningModel : DBMiningModel {
    static constexpr int32_t FIRST_PLACE = 1;
    static constexpr int32_t RICHEST_PLACE = 4;

    explicit MiningModel(int32_t packageId);
    explicit MiningModel(const DBMiningModel& row);
    explicit MiningModel(const Torvane::Game::PBMiningModel& record);
    const DBMiningModel& ToDBModel() const { return *this; }
    Torvane::Game::PBMiningModel ConvertToProtoBuffer() const;

    const Torvane::Game::PBGlyphRandomConfig* config() const;  // nothing when the tables don't know it
    // Begins a new day; false when it is still the same.
    bool ResetData();
};

}  // namespace game
