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

bool Fits(ColumnKind column, const FieldDescriptor& field) {
    if (field.is_repeated()) return false;
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
        case FieldDescriptor::CPPTYPE_INT64:
        case FieldDescriptor::CPPTYPE_DOUBLE:
        case FieldDescriptor::CPPTYPE_BOOL:
            return column != ColumnKind::Text && column != ColumnKind::Blob;
        case FieldDescriptor::CPPTYPE_STRING:
            return column == ColumnKind::Text || column == ColumnKind::Blob;
        case FieldDescriptor::CPPTYPE_MESSAGE:
            return column == ColumnKind::Text;
        default:
            return false;
    }
}

template <class Value>
Value& Member(void* row, const RowColumn& column) {
    return *reinterpret_cast<Value*>(static_cast<char*>(row) + column.offset);
}

// Calls the function with the column's number, whatever its kind.
template <class Function>
void VisitNumber(void* row, const RowColumn& column, Function visit) {
    switch (column.kind) {
        case ColumnKind::Int32:
            return visit(Member<int32_t>(row, column));
        case ColumnKind::UInt32:
            return visit(Member<uint32_t>(row, column));
        case ColumnKind::Int64:
            return visit(Member<int64_t>(row, column));
        case ColumnKind::Bool:
            return visit(Member<bool>(row, column));
        case ColumnKind::Real:
            return visit(Member<double>(row, column));
        default:
            return;
    }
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

void WriteNumber(auto value, const FieldDescriptor& field, Message& record) {
    const auto& reflection = *record.GetReflection();
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return reflection.SetInt32(&record, &field, int32_t(value));
        case FieldDescriptor::CPPTYPE_INT64:
            return reflection.SetInt64(&record, &field, int64_t(value));
        case FieldDescriptor::CPPTYPE_BOOL:
            return reflection.SetBool(&record, &field, bool(value));
        default:
            return reflection.SetDouble(&record, &field, double(value));
    }
}

void ReadNumber(const Message& record, const FieldDescriptor& field, auto& value) {
    using Value = std::remove_cvref_t<decltype(value)>;
    const auto& reflection = *record.GetReflection();
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            value = Value(reflection.GetInt32(record, &field));
            return;
        case FieldDescriptor::CPPTYPE_INT64:
            value = Value(reflection.GetInt64(record, &field));
            return;
        case FieldDescriptor::CPPTYPE_BOOL:
            value = Value(reflection.GetBool(record, &field));
            return;
        default:
            value = Value(reflection.GetDouble(record, &field));
            return;
    }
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
    void* members = const_cast<void*>(row);  // only read
    for (const auto& [column, field] : m_pairs) {
        if (column.kind == ColumnKind::Text) {
            WriteText(Member<std::string>(members, column), *field, record);
        } else if (column.kind == ColumnKind::Blob) {
            const auto& bytes = Member<Blob>(members, column).bytes;
            record.GetReflection()->SetString(&record, field, std::string(bytes.begin(), bytes.end()));
        } else {
            VisitNumber(members, column, [&](auto value) { WriteNumber(value, *field, record); });
        }
    }
}

void RecordLayout::Read(const Message& record, void* row) const {
    for (const auto& [column, field] : m_pairs) {
        if (column.kind == ColumnKind::Text) {
            Member<std::string>(row, column) = ReadText(record, *field);
        } else if (column.kind == ColumnKind::Blob) {
            const std::string bytes = record.GetReflection()->GetString(record, field);
            Member<Blob>(row, column).bytes.assign(bytes.begin(), bytes.end());
        } else {
            VisitNumber(row, column, [&](auto& value) { ReadNumber(record, *field, value); });
        }
    }
}

}  // namespace game
