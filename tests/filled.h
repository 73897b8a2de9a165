#pragma once
#include <google/protobuf/message.h>

#include "storage/row.h"

namespace game {

// Gives every column a value of its own, none of them empty or like a default: what a conversion forgets then
// shows when the row comes back.
template <class Row>
Row FillRow(int seed = 1) {
    Row row;
    for (const RowColumn& column : ROW_COLUMNS<Row>) {
        ++seed;
        char* member = reinterpret_cast<char*>(&row) + column.offset;
        switch (column.kind) {
            case ColumnKind::Int32:
                *reinterpret_cast<int32_t*>(member) = seed;
                break;
            case ColumnKind::UInt32:
                *reinterpret_cast<uint32_t*>(member) = uint32_t(seed);
                break;
            case ColumnKind::Int64:
                *reinterpret_cast<int64_t*>(member) = seed;
                break;
            case ColumnKind::Real:
                *reinterpret_cast<double*>(member) = seed + 0.5;
                break;
            case ColumnKind::Bool:
                *reinterpret_cast<bool*>(member) = !*reinterpret_cast<bool*>(member);
                break;
            case ColumnKind::Text:
                *reinterpret_cast<std::string*>(member) = std::to_string(seed);
                break;
            case ColumnKind::Blob:
                reinterpret_cast<Blob*>(member)->bytes = {uint8_t(seed)};
                break;
        }
    }
    return row;
}

// The same for a record, one element in each list included. Fields named in `except` stay empty.
inline void FillRecord(google::protobuf::Message& record, const std::vector<std::string>& except = {},
                       int seed = 1) {
    using google::protobuf::FieldDescriptor;
    const auto& type = *record.GetDescriptor();
    const auto& reflection = *record.GetReflection();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor* field = type.field(i);
        if (std::ranges::find(except, field->name()) != except.end()) continue;
        ++seed;
        const bool isList = field->is_repeated();
        const auto set = [&](auto setOne, auto addOne, auto value) {
            isList ? (reflection.*addOne)(&record, field, value)
                   : (reflection.*setOne)(&record, field, value);
        };
        using Reflection = google::protobuf::Reflection;
        switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                set(&Reflection::SetInt32, &Reflection::AddInt32, seed);
                break;
            case FieldDescriptor::CPPTYPE_INT64:
                set(&Reflection::SetInt64, &Reflection::AddInt64, seed);
                break;
            case FieldDescriptor::CPPTYPE_BOOL:
                set(&Reflection::SetBool, &Reflection::AddBool, true);
                break;
            case FieldDescriptor::CPPTYPE_DOUBLE:
                set(&Reflection::SetDouble, &Reflection::AddDouble, seed + 0.5);
                break;
            case FieldDescriptor::CPPTYPE_STRING:
                set(&Reflection::SetString, &Reflection::AddString, std::to_string(seed));
                break;
            case FieldDescriptor::CPPTYPE_MESSAGE:
                FillRecord(isList ? *reflection.AddMessage(&record, field)
                                  : *reflection.MutableMessage(&record, field),
                           except, seed);
                break;
            default:
                break;
        }
    }
}

}  // namespace game
