#include "heroes/skill_variations.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <algorithm>
#include <cmath>

#include "app/custom_double.h"
#include "proto/battle_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;
using namespace Torvane::Game;

constexpr std::string_view MERGE_TYPE = "MergeType";
constexpr int ID = 2, ENTRY_KEY = 1, ENTRY_VALUE = 2;

template <class Value>
using Items = std::vector<SkillVariationItem<Value>>;

// A column that variations can change, in both tables, and the column that says how.
struct VariedColumn {
    const FieldDescriptor* own;
    const FieldDescriptor* variation;
    const FieldDescriptor* mergeType;
};

// The schemas tell which columns there are: those of a variation that have a twin ending in "MergeType".
std::vector<VariedColumn> FindColumns(const Descriptor& own, const Descriptor& variation) {
    std::vector<VariedColumn> columns;
    for (int i = 0; i < variation.field_count(); ++i) {
        const FieldDescriptor* field = variation.field(i);
        const FieldDescriptor* mergeType = variation.FindFieldByName(field->name() + std::string(MERGE_TYPE));
        const FieldDescriptor* ownField = own.FindFieldByName(field->name());
        if (ownField && mergeType) columns.push_back({ownField, field, mergeType});
    }
    return columns;
}

// The value under this key, or nothing.
const Message* FindEntry(const Message& row, const FieldDescriptor* column, int32_t key) {
    const auto matches = [&](const Message& entry) {
        return entry.GetReflection()->GetInt32(entry, entry.GetDescriptor()->FindFieldByNumber(ENTRY_KEY)) ==
               key;
    };
    const Reflection& reflection = *row.GetReflection();
    for (int i = 0; i < reflection.FieldSize(row, column); ++i) {
        const Message& entry = reflection.GetRepeatedMessage(row, column, i);
        if (matches(entry)) return &entry;
    }
    return nullptr;
}

double GetNumber(const Message& message, const FieldDescriptor* field) {
    const Reflection& reflection = *message.GetReflection();
    return field->cpp_type() == FieldDescriptor::CPPTYPE_INT32 ? reflection.GetInt32(message, field)
                                                               : reflection.GetDouble(message, field);
}

void SetNumber(Message& message, const FieldDescriptor* field, double value) {
    const Reflection& reflection = *message.GetReflection();
    if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT32)
        reflection.SetInt32(&message, field, int32_t(CustomDouble(value)));  // halves to the even neighbour
    else
        reflection.SetDouble(&message, field, value);
}

// The variations of one kind that are made for a row, and what they do to it.
class Merge {
  public:
    Merge(Message& row, std::vector<const Message*> variations)
        : m_row(row), m_variations(std::move(variations)) {}

    void Run(const std::vector<VariedColumn>& columns) {
        for (const VariedColumn& column : columns) {
            if (std::ranges::none_of(m_variations,
                                     [&](const Message* from) { return GetType(column, *from) != 0; }))
                continue;
            if (column.own->is_repeated())
                MergeEntries(column);
            else if (column.own->cpp_type() == FieldDescriptor::CPPTYPE_STRING)
                MergeText(column);
            else
                MergeNumber(column);
        }
    }

  private:
    static int32_t GetType(const VariedColumn& column, const Message& variation) {
        return variation.GetReflection()->GetInt32(variation, column.mergeType);
    }
    static int32_t GetId(const Message& variation) {
        return variation.GetReflection()->GetInt32(variation,
                                                   variation.GetDescriptor()->FindFieldByNumber(ID));
    }

    void MergeText(const VariedColumn& column) {
        Items<std::string_view> items;
        std::string scratch;
        for (const Message* from : m_variations)
            items.push_back({GetId(*from), GetType(column, *from),
                             from->GetReflection()->GetStringReference(*from, column.variation, &scratch)});
        const std::string origin = m_row.GetReflection()->GetString(m_row, column.own);
        m_row.GetReflection()->SetString(&m_row, column.own,
                                         std::string(SkillUtil::ProcessSkillIconNameFeild(origin, items)));
    }

    void MergeNumber(const VariedColumn& column) {
        Items<double> items;
        for (const Message* from : m_variations)
            items.push_back({GetId(*from), GetType(column, *from), GetNumber(*from, column.variation)});
        SetNumber(m_row, column.own, SkillUtil::ProcessSkillValueFeild(GetNumber(m_row, column.own), items));
    }

    // Lists change entry by entry. Where a variation's list is shorter it leaves the rest alone, and so does
    // a 0 that would take the place of a whole number.
    void MergeEntries(const VariedColumn& column) {
        const FieldDescriptor* key = column.own->message_type()->FindFieldByNumber(ENTRY_KEY);
        const FieldDescriptor* value = column.own->message_type()->FindFieldByNumber(ENTRY_VALUE);
        const bool isWhole = value->cpp_type() == FieldDescriptor::CPPTYPE_INT32;
        const Reflection& reflection = *m_row.GetReflection();
        for (int i = 0; i < reflection.FieldSize(m_row, column.own); ++i) {
            Message& entry = *reflection.MutableRepeatedMessage(&m_row, column.own, i);
            const double origin = GetNumber(entry, value);
            Items<double> items;
            for (const Message* from : m_variations) {
                const Message* change =
                    FindEntry(*from, column.variation, entry.GetReflection()->GetInt32(entry, key));
                const int32_t type = GetType(column, *from);
                const double given = change ? GetNumber(*change, value) : 0;
                const bool isLeftAlone =
                    type == SkillUtil::SKILL_REPLACE_TYPE && (!change || (isWhole && given == 0));
                items.push_back({GetId(*from), type, isLeftAlone ? origin : given});
            }
            SetNumber(entry, value, SkillUtil::ProcessSkillValueFeild(origin, items));
        }
    }

    Message& m_row;
    std::vector<const Message*> m_variations;
};

// The base is what all levels of a skill, or all strengths of a buff, have in common.
template <class Variation, class Row, class GetBase>
Row VaryRow(const Row& row, std::initializer_list<const SkillUtil::Ids*> lists, GetBase getBase) {
    static const std::vector<VariedColumn> COLUMNS =
        FindColumns(*Row::descriptor(), *Variation::descriptor());
    Row copy = row;
    std::vector<const Message*> variations;
    for (const SkillUtil::Ids* ids : lists) {
        if (!ids) continue;
        for (const int32_t id : *ids) {
            const auto* variation = GetConfig<Variation>(id);
            if (variation && getBase(*variation) == getBase(row)) variations.push_back(variation);
        }
    }
    if (!variations.empty()) Merge(copy, std::move(variations)).Run(COLUMNS);
    return copy;
}

}  // namespace

std::string_view SkillUtil::ProcessSkillIconNameFeild(
    std::string_view origin, std::span<const SkillVariationItem<std::string_view>> items) {
    const SkillVariationItem<std::string_view>* lowest = nullptr;
    for (const auto& item : items)
        if (item.type == SKILL_REPLACE_TYPE && (!lowest || item.configId < lowest->configId)) lowest = &item;
    return lowest ? lowest->value : origin;
}

double SkillUtil::ProcessSkillValueFeild(double origin, std::span<const SkillVariationItem<double>> items) {
    const SkillVariationItem<double>* highest = nullptr;
    double added = 0, share = 0;
    for (const auto& item : items) {
        if (item.type == SKILL_REPLACE_TYPE && (!highest || item.configId > highest->configId))
            highest = &item;
        if (item.type == SKILL_ADD_TYPE) added += item.value;
        if (item.type == SKILL_MULTIPLE_TYPE) share += item.value;
    }
    return highest ? highest->value : (origin + added) * (1 + share);
}

PBActiveSkillConfig SkillUtil::Vary(const PBActiveSkillConfig& skill,
                                    std::initializer_list<const Ids*> variations) {
    return VaryRow<PBActiveSkillVariationConfig>(skill, variations,
                                                 [](const auto& row) { return row.skillbaseid(); });
}

PBPassiveSkillConfig SkillUtil::Vary(const PBPassiveSkillConfig& skill,
                                     std::initializer_list<const Ids*> variations) {
    return VaryRow<PBPassiveSkillVariationConfig>(skill, variations,
                                                  [](const auto& row) { return row.skillbaseid(); });
}

PBBuffConfig SkillUtil::Vary(const PBBuffConfig& buff, std::initializer_list<const Ids*> variations) {
    return VaryRow<PBBuffVariationConfig>(buff, variations, [](const auto& row) { return row.buffbaseid(); });
}

}  // namespace game
