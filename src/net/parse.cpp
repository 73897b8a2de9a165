#include "net/parse.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

namespace game {
namespace {

namespace pb = google::protobuf;

// The fields of a type that hold messages: all that a walk through a record has to look at.
const std::vector<const pb::FieldDescriptor*>& GetMessageFields(const pb::Descriptor* type) {
    // Long records are parsed beside the game, on threads of their own.
    thread_local std::unordered_map<const pb::Descriptor*, std::vector<const pb::FieldDescriptor*>> s_fields;
    const auto [known, isNew] = s_fields.try_emplace(type);
    if (isNew)
        for (int i = 0; i < type->field_count(); ++i)
            if (type->field(i)->cpp_type() == pb::FieldDescriptor::CPPTYPE_MESSAGE)
                known->second.push_back(type->field(i));
    return known->second;
}

// The library's own way to do this looks at every field and takes longer than the parsing.
void DropUnknownFields(pb::Message& record) {
    const pb::Reflection* reflection = record.GetReflection();
    if (!reflection->GetUnknownFields(record).empty()) reflection->MutableUnknownFields(&record)->Clear();
    for (const pb::FieldDescriptor* field : GetMessageFields(record.GetDescriptor())) {
        if (field->is_repeated()) {
            for (int i = 0; i < reflection->FieldSize(record, field); ++i)
                DropUnknownFields(*reflection->MutableRepeatedMessage(&record, field, i));
        } else if (reflection->HasField(record, field)) {
            DropUnknownFields(*reflection->MutableMessage(&record, field));
        }
    }
}

// The library writes what it dislikes to standard error as well; whoever parses hears of it by the result.
[[maybe_unused]] const auto s_silence = pb::SetLogHandler(nullptr);

}  // namespace

engine::Result<void> Parse(std::string_view bytes, pb::Message& record) {
    if (!record.ParseFromArray(bytes.data(), int(bytes.size())))
        return engine::Error{fmt::format("no {} that can be read", record.GetDescriptor()->name())};
    DropUnknownFields(record);
    return {};
}

}  // namespace game
