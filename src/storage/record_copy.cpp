#include "storage/record_copy.h"

#include <algorithm>
#include <cctype>

#include "app/base64.h"
#include "engine/base/log.h"
#include "net/parse.h"

namespace game {
namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Names without their capitals and underscores.
std::string Plain(std::string_view name) {
    std::string plain;
    for (const char letter : name)
        if (letter != '_') plain += char(std::tolower(uint8_t(letter)));
    return plain;
}

const FieldDescriptor* FindField(const Descriptor& record, std::string_view name) {
    for (int i = 0; i < record.field_count(); ++i)
        if (Plain(record.field(i)->name()) == Plain(name)) return record.field(i);
    return nullptr;
}

// A field that holds all values of the column, and no others.
bool Fits(ColumnKind column, const FieldDescriptor& field) {
    if (field.is_repeated()) return false;
    switch (column) {
        case ColumnKind::Int32:
            return field.cpp_type() == FieldDescriptor::CPPTYPE_INT32;
        case ColumnKind::UInt32:
            return field.cpp_type() == FieldDescriptor::CPPTYPE_UINT32;
        case ColumnKind::Int64:
            return field.cpp_type() == FieldDescriptor::CPPTYPE_INT64;
        case ColumnKind::Bool:
            return field.cpp_type() == FieldDescriptor::CPPTYPE_BOOL;
        case ColumnKind::Real:
            return field.cpp_type() == FieldDescriptor::CPPTYPE_DOUBLE;
        case ColumnKind::Text:
            return field.cpp_type() == FieldDescriptor::CPPTYPE_STRING ||
                   field.cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE;
        case ColumnKind::Blob:
            return field.cpp_type() == FieldDescriptor::CPPTYPE_STRING;
    }
    return false;
}

void WriteText(const std::string& text, const FieldDescriptor& field, Message& record) {
    if (text.empty()) return;
    if (field.cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE)
        return record.GetReflection()->SetString(&record, &field, text);
    const std::optional<std::string> bytes = FromBase64(text);
    Message& inner = *record.GetReflection()->MutableMessage(&record, &field);
    if (!bytes || !Parse(*bytes, inner))
        engine::LogWarning("a stored \"" + field.full_name() + "\" can't be read");
}

std::string ReadText(const Message& record, const FieldDescriptor& field) {
    if (field.cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE)
        return record.GetReflection()->GetString(record, &field);
    if (!record.GetReflection()->HasField(record, &field)) return "";
    return ToBase64(record.GetReflection()->GetMessage(record, &field).SerializeAsString());
}

}  // namespace

RecordLayout::RecordLayout(const RowType& row, const Descriptor* record,
                           const std::vector<FieldName>& otherNames) {
    for (const RowColumn& column : row.columns) {
        const auto other = std::ranges::find(otherNames, std::string_view(column.name), &FieldName::column);
        const std::string_view name = other == otherNames.end() ? column.name : other->field;
        if (name.empty()) continue;
        const FieldDescriptor* field = FindField(*record, name);
        if (field && Fits(column.kind, *field))
            m_pairs.push_back({column, field});
        else
            engine::LogError(std::string(row.table) + "." + column.name + " has no field in " +
                             record->name());
    }
}

void RecordLayout::Write(const void* row, Message& record) const {
    const google::protobuf::Reflection& fields = *record.GetReflection();
    for (const auto& [column, field] : m_pairs) {
        switch (column.kind) {
            case ColumnKind::Int32:
                fields.SetInt32(&record, field, column.In<int32_t>(row));
                break;
            case ColumnKind::UInt32:
                fields.SetUInt32(&record, field, column.In<uint32_t>(row));
                break;
            case ColumnKind::Int64:
                fields.SetInt64(&record, field, column.In<int64_t>(row));
                break;
            case ColumnKind::Bool:
                fields.SetBool(&record, field, column.In<bool>(row));
                break;
            case ColumnKind::Real:
                fields.SetDouble(&record, field, column.In<double>(row));
                break;
            case ColumnKind::Text:
                WriteText(column.In<std::string>(row), *field, record);
                break;
            case ColumnKind::Blob: {
                const auto& bytes = column.In<Blob>(row).bytes;
                fields.SetString(&record, field, std::string(bytes.begin(), bytes.end()));
                break;
            }
        }
    }
}

void RecordLayout::Read(const Message& record, void* row) const {
    const google::protobuf::Reflection& fields = *record.GetReflection();
    for (const auto& [column, field] : m_pairs) {
        switch (column.kind) {
            case ColumnKind::Int32:
                column.In<int32_t>(row) = fields.GetInt32(record, field);
                break;
            case ColumnKind::UInt32:
                column.In<uint32_t>(row) = fields.GetUInt32(record, field);
                break;
            case ColumnKind::Int64:
                column.In<int64_t>(row) = fields.GetInt64(record, field);
                break;
            case ColumnKind::Bool:
                column.In<bool>(row) = fields.GetBool(record, field);
                break;
            case ColumnKind::Real:
                column.In<double>(row) = fields.GetDouble(record, field);
                break;
            case ColumnKind::Text:
                column.In<std::string>(row) = ReadText(record, *field);
                break;
            case ColumnKind::Blob: {
                const std::string bytes = fields.GetString(record, field);
                column.In<Blob>(row).bytes.assign(bytes.begin(), bytes.end());
                break;
            }
        }
    }
}

}  // namespace game
