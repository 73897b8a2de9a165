#include "gear/gear_model.h"

#include <algorithm>

#include "app/base64.h"
#include "app/guid.h"
#include "app/weighted_draw.h"
#include "engine/base/log.h"
#include "net/parse.h"
#include "proto/gear_config.pb.h"
#include "proto/gear_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/rows/gear_rows.h"

namespace game {
namespace {

using namespace Torvane::Game;

bool IsNumber(const PBGearAttributeConfig& attribute) {
    return Column(attribute.gearattributetype()).Get(0) == GearModel::NUMBER_ATTRIBUTE_TYPE;
}

// One of the ids, by the weights beside them; 0 for none.
int32_t DrawId(const Column<IntEntry>& ids, const Column<IntEntry>& weightEntries) {
    if (ids.Count() != weightEntries.Count()) {
        engine::LogWarning("a draw of gear attributes has another number of ids than of weights");
        return 0;
    }
    if (ids.IsEmpty()) return 0;
    std::vector<int32_t> weights;
    for (const IntEntry& entry : weightEntries) weights.push_back(entry.value());
    const int place = DrawByWeight(weights);
    return place < 0 ? 0 : ids.At(place).value();
}

int32_t ReadInt(std::string_view bytes) {
    uint32_t number = 0;
    for (size_t i = 0; i < 4; ++i) number |= uint32_t(uint8_t(bytes[i])) << (8 * i);
    return int32_t(number);
}

GearModel::Attributes ReadAttributes(const std::string& text) {
    auto attributes = std::make_shared<PBGearRandomPackageModel>();
    const auto bytes = FromBase64(text);
    if (!bytes || !Parse(*bytes, *attributes)) {
        engine::LogWarning("the attributes of a piece of gear can't be read; it draws new ones");
        return nullptr;
    }
    return attributes;
}

std::string ToLower(std::string text) {
    std::ranges::transform(text, text.begin(),
                           [](char letter) { return char(std::tolower(uint8_t(letter))); });
    return text;
}

}  // namespace

GearModel::GearModel(int32_t id, std::string instanceId, Attributes attributes)
    : InstanceID(std::move(instanceId)), Id(id), GearLevel(1), randomAttribute(std::move(attributes)) {
    if (const auto* config = GetConfig<PBGearConfig>(id)) {
        GearStarLevel = config->gearstarlevel();
        FillModelByConfig(*config);
    }
}

GearModel::GearModel(const DBGearModel& row)
    : InstanceID(ToLower(row.uuid)),
      Id(row.gear_id),
      GearLevel(row.gear_level),
      GearStarLevel(row.gear_star_level),
      LockStatus(row.lock_status) {
    if (!row.gear_random_attribute_ids.empty())
        randomAttribute = ReadAttributes(row.gear_random_attribute_ids);
    if (const auto* config = GetConfig<PBGearConfig>(Id)) FillModelByConfig(*config);
}

GearModel::GearModel(const PBGearModel& record)
    : InstanceID(GuidFromBytes(record.id())),
      Id(record.configid()),
      GearLevel(record.level()),
      GearStarLevel(record.starlevel()),
      LockStatus(record.lock_status()) {
    if (record.has_random_attribute())
        randomAttribute = std::make_shared<PBGearRandomPackageModel>(record.random_attribute());
    if (const auto* config = GetConfig<PBGearConfig>(Id)) FillModelByConfig(*config);
}

GearModel GearModel::FromOldBytes(std::string_view bytes) {
    PBGearModel record;
    record.set_id(std::string(bytes.substr(0, 16)));
    record.set_configid(ReadInt(bytes.substr(16)));
    record.set_level(ReadInt(bytes.substr(20)));
    record.set_starlevel(ReadInt(bytes.substr(24)));
    return GearModel(record);
}

void GearModel::FillModelByConfig(const PBGearConfig& config) {
    Type = config.geartypeid();
    AllowedClass = config.gearclasstypeid();
    SetId = config.gearsetid();
    QualityLevel = config.gearqualitylevel();
    if (!randomAttribute) randomAttribute = GetGearRandomAttributeModel(Id);
    Score = GetCurrentScoreValue();
}

DBGearModel GearModel::ToDBModel() const {
    return {.uuid = InstanceID,
            .gear_id = Id,
            .gear_level = GearLevel,
            .gear_star_level = GearStarLevel,
            .gear_random_attribute_ids =
                randomAttribute ? ToBase64(randomAttribute->SerializeAsString()) : std::string(),
            .lock_status = LockStatus};
}

PBGearModel GearModel::ConvertToProtoBuffer() const {
    PBGearModel record;
    record.set_id(GuidToBytes(InstanceID));
    record.set_configid(Id);
    record.set_level(GearLevel);
    record.set_starlevel(GearStarLevel);
    PBGearRandomPackageModel* attributes = record.mutable_random_attribute();
    if (randomAttribute) *attributes = *randomAttribute;
    record.set_lock_status(LockStatus);
    return record;
}

bool GearModel::IsKnown() const { return GetConfig<PBGearConfig>(Id) != nullptr; }

GearModel::Attributes GearModel::GetGearRandomAttributeModel(int32_t gearId) {
    auto drawn = std::make_shared<PBGearRandomPackageModel>();
    const auto* config = GetConfig<PBGearConfig>(gearId);
    if (!config) return drawn;
    for (const IntEntry& entry : Column(config->gearrandomattributeids())) {
        drawn->set_random_id(entry.value());
        const auto* pool = GetConfig<PBGearRandomAttributeConfig>(entry.value());
        PBGearAttributeModel& attribute = *drawn->add_attribute_ids();
        if (pool)
            attribute.set_attribute_id(
                DrawId(Column(pool->gearattributeid()), Column(pool->gearattributeweight())));
        const auto* row = GetConfig<PBGearAttributeConfig>(attribute.attribute_id());
        attribute.add_number_attribute_ids(row ? DrawId(Column(row->gearnumericalattributeids()),
                                                        Column(row->gearnumericalattributeweight()))
                                               : 0);
    }
    return drawn;
}

double GearModel::GetCurrentScoreValue() const {
    const auto* config = GetConfig<PBGearConfig>(Id);
    const auto* level = GetConfig<PBGearLevelConfig>(GearLevel);
    const auto* stars = GetConfig<PBGearStarLevelCoefficientConfig>(GearStarLevel);
    double score = config ? config->gearqualityscore() : 0;
    if (level) score += level->gearlevelscore();
    if (stars) score += stars->gearstarlevelscore();
    for (const auto* row : GetAllNumericalAttributeConfigs()) score += row->attributequalityscore();
    return score;
}

double GearModel::GetGearAttritebuteValue(const PBGearNumericalAttributeConfig& row, int32_t starLevel,
                                          int32_t level, int32_t type) {
    const auto* stars = GetConfig<PBGearStarLevelCoefficientConfig>(starLevel);
    const auto* levelRow = GetConfig<PBGearLevelConfig>(level);
    const auto* typeRow = GetConfig<PBGearTypeConfig>(type);
    if (!stars || !levelRow || !typeRow) return 0;
    const double starFactor = stars->gearattributestarlevelcoefficient();
    return (row.attributebasevalue() * starFactor +
            row.incrementvalue() * level * levelRow->gearattributelevelcoefficient() * starFactor) *
           typeRow->gearattributegeartypecoefficient();
}

AttributeTable GearModel::GetGearAttributeIdsAndValues() const {
    AttributeTable values;
    if (!randomAttribute) return values;
    for (const PBGearAttributeModel& drawn : randomAttribute->attribute_ids()) {
        const auto* attribute = GetConfig<PBGearAttributeConfig>(drawn.attribute_id());
        if (!attribute || !IsNumber(*attribute)) continue;
        for (const int32_t id : drawn.number_attribute_ids())
            if (const auto* row = GetConfig<PBGearNumericalAttributeConfig>(id))
                values[row->attributeid()] += GetGearAttritebuteValue(*row, GearStarLevel, GearLevel, Type);
    }
    return values;
}

std::vector<const PBGearNumericalAttributeConfig*> GearModel::GetAllNumericalAttributeConfigs() const {
    std::vector<const PBGearNumericalAttributeConfig*> rows;
    if (!randomAttribute) return rows;
    for (const PBGearAttributeModel& drawn : randomAttribute->attribute_ids())
        for (const int32_t id : drawn.number_attribute_ids())
            if (const auto* row = GetConfig<PBGearNumericalAttributeConfig>(id)) rows.push_back(row);
    return rows;
}

std::vector<const PBGearAttributeConfig*> GearModel::GetSpecialAttributeConfigs() const {
    std::vector<const PBGearAttributeConfig*> rows;
    if (!randomAttribute) return rows;
    for (const PBGearAttributeModel& drawn : randomAttribute->attribute_ids()) {
        const auto* row = GetConfig<PBGearAttributeConfig>(drawn.attribute_id());
        if (row && !IsNumber(*row)) rows.push_back(row);
    }
    return rows;
}

void GearModel::UpdateGearLevel() {
    ++GearLevel;
    Score = GetCurrentScoreValue();
}

void GearModel::UpdateGearStarLevel() {
    ++GearStarLevel;
    Score = GetCurrentScoreValue();
}

void GearModel::ReplaceId(int32_t newConfigId) {
    const auto* config = GetConfig<PBGearConfig>(newConfigId);
    if (!config) return;
    Id = newConfigId;
    SetId = config->gearsetid();
    randomAttribute = GetGearRandomAttributeModel(Id);
    Score = GetCurrentScoreValue();
}

}  // namespace game
