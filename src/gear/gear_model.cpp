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
#include "storage/record_copy.h"
#include "storage/rows/gear_rows.h"

namespace game {
namespace {

using namespace Torvane::Game;

const RecordCopy<DBGearModel, PBGearModel> GEAR_RECORD({{"uuid", ""},
                                                        {"gear_id", "configId"},
                                                        {"gear_level", "level"},
                                                        {"gear_star_level", "starLevel"},
                                                        {"gear_random_attribute_ids", ""}});

// Calls the function with everything that a piece holds as its row does, and the column.
template <class Gear, class Row, class Function>
void VisitColumns(Gear& gear, Row& row, Function visit) {
    visit(gear.Id, row.gear_id);
    visit(gear.GearLevel, row.gear_level);
    visit(gear.GearStarLevel, row.gear_star_level);
    visit(gear.LockStatus, row.lock_status);
}

void ReadColumns(const DBGearModel& row, GearModel& gear) {
    VisitColumns(gear, row, [](auto& value, const auto& column) { value = column; });
}

DBGearModel WriteColumns(const GearModel& gear) {
    DBGearModel row;
    VisitColumns(gear, row, [](const auto& value, auto& column) { column = value; });
    return row;
}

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

GearModel::GearModel(const DBGearModel& row) : InstanceID(ToLower(row.uuid)) {
    ReadColumns(row, *this);
    if (!row.gear_random_attribute_ids.empty())
        randomAttribute = ReadAttributes(row.gear_random_attribute_ids);
    if (const auto* config = GetConfig<PBGearConfig>(Id)) FillModelByConfig(*config);
}

GearModel::GearModel(const PBGearModel& record) : InstanceID(GuidFromBytes(record.id())) {
    ReadColumns(GEAR_RECORD.ToRow(record), *this);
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
    DBGearModel row = WriteColumns(*this);
    row.uuid = InstanceID;
    if (randomAttribute) row.gear_random_attribute_ids = ToBase64(randomAttribute->SerializeAsString());
    return row;
}

PBGearModel GearModel::ConvertToProtoBuffer() const {
    PBGearModel record = GEAR_RECORD.ToRecord(WriteColumns(*this));
    record.set_id(GuidToBytes(InstanceID));
    PBGearRandomPackageModel* attributes = record.mutable_random_attribute();
    if (randomAttribute) *attributes = *randomAttribute;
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
