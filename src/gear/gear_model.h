#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "battle/engine/attribute_table.h"

namespace Torvane::Game {
class PBGearAttributeConfig;
class PBGearConfig;
class PBGearModel;
class PBGearNumericalAttributeConfig;
class PBGearRandomPackageModel;
}  // namespace Torvane::Game

namespace game {

struct DBGearModel;

// One piece of gear, in the bag or on a hero. What it does for whoever wears it was drawn when it was found.
struct GearModel {
    // Kinds of what a piece gives: numbers, or changes to skills and buffs.
    static constexpr int32_t NUMBER_ATTRIBUTE_TYPE = 1;
    static constexpr int32_t ACTIVE_ATTRIBUTE_TYPE = 2;
    static constexpr int32_t PASSIVE_ATTRIBUTE_TYPE = 3;
    static constexpr int32_t BUFF_ATTRIBUTE_TYPE = 4;

    using Attributes = std::shared_ptr<const Torvane::Game::PBGearRandomPackageModel>;

    std::string InstanceID;
    int32_t Id = 0;  // row of PBGearConfig
    int32_t Type = 0;
    int32_t AllowedClass = 0;  // the class type that can wear it; 0 for all
    int32_t SetId = 0;         // 0 for none
    int32_t GearLevel = 0;
    int32_t GearStarLevel = 0;
    int32_t QualityLevel = 0;
    bool LockStatus = false;
    double Score = 0;  // by which pieces are compared
    Attributes randomAttribute;

    GearModel() = default;
    // A new piece. Without attributes of its own it draws some.
    explicit GearModel(int32_t id, std::string instanceId, Attributes attributes = nullptr);
    explicit GearModel(const DBGearModel& row);
    explicit GearModel(const Torvane::Game::PBGearModel& record);
    DBGearModel ToDBModel() const;
    Torvane::Game::PBGearModel ConvertToProtoBuffer() const;

    // 28 bytes within the gear bars of older files: only id, kind, level and stars.
    static constexpr size_t OLD_SIZE = 28;
    static GearModel FromOldBytes(std::string_view bytes);

    // False once its row is gone from the tables: such a piece is kept, but nobody can wear it.
    bool IsKnown() const;
    bool IsPartOfSet() const { return SetId != 0; }
    bool Fits(int32_t gearTypeId, int32_t classTypeId) const {
        return Type == gearTypeId && (AllowedClass == 0 || AllowedClass == classTypeId);
    }

    // --- What it gives to a hero
    // By attribute id. A piece whose level or stars have no row gives nothing.
    AttributeTable GetGearAttributeIdsAndValues() const;
    static double GetGearAttritebuteValue(const Torvane::Game::PBGearNumericalAttributeConfig& row,
                                          int32_t starLevel, int32_t level, int32_t type);
    std::vector<const Torvane::Game::PBGearNumericalAttributeConfig*> GetAllNumericalAttributeConfigs() const;
    // Those that change skills or buffs.
    std::vector<const Torvane::Game::PBGearAttributeConfig*> GetSpecialAttributeConfigs() const;
    bool CheckHasSpecialEffect() const { return !GetSpecialAttributeConfigs().empty(); }

    // --- Changes. A hero who wears it has to look at it anew.
    void UpdateGearLevel();
    void UpdateGearStarLevel();
    // Becomes the piece that takes its place in the tables, with newly drawn attributes.
    void ReplaceId(int32_t newConfigId);

    // Draws what a new piece of this gear can do.
    static Attributes GetGearRandomAttributeModel(int32_t gearId);

  private:
    void FillModelByConfig(const Torvane::Game::PBGearConfig& config);
    double GetCurrentScoreValue() const;
};

}  // namespace game
