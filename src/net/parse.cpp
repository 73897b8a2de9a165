#include "net/parse.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/message.h>
#include <unicode/utf8.h>

#include "engine/base/log.h"

namespace game {
namespace {

namespace pb = google::protobuf;

// The fields of a type that hold messages: all that a walk through a record has to look at.
const std::vector<const pb::FieldDescriptor*>& GetMessageFields(const pb::Descriptor* type) {
    // Records may be parsed on any thread.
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

// Puts a question mark in the place of each byte that belongs to no letter. The text keeps its length.
bool MendText(char* text, int size) {
    bool isMended = false;
    for (int begin = 0, end = 0; begin < size; begin = end) {
        UChar32 letter = 0;
        U8_NEXT(text, end, size, letter);
        if (letter >= 0) continue;
        std::fill(text + begin, text + end, '?');
        isMended = true;
    }
    return isMended;
}

// Mends all texts of a record's bytes; false when there was nothing to mend.
bool MendTexts(char* bytes, int size, const pb::Descriptor* type) {
    enum WireType { Varint = 0, Fixed64 = 1, Sized = 2, Fixed32 = 5 };
    pb::io::CodedInputStream stream(reinterpret_cast<const uint8_t*>(bytes), size);
    bool isMended = false;
    while (const uint32_t tag = stream.ReadTag()) {
        uint64_t length = 0;  // of what follows; a number is read whole by that
        const int wireType = tag & 7;
        if (wireType == Fixed64 || wireType == Fixed32)
            length = wireType == Fixed64 ? 8 : 4;
        else if ((wireType != Varint && wireType != Sized) || !stream.ReadVarint64(&length))
            break;
        if (wireType == Varint) continue;

        const int place = stream.CurrentPosition();
        if (length > uint64_t(size - place)) break;
        const pb::FieldDescriptor* field = type->FindFieldByNumber(int(tag >> 3));
        if (wireType == Sized && field && field->type() == pb::FieldDescriptor::TYPE_STRING)
            isMended |= MendText(bytes + place, int(length));
        else if (wireType == Sized && field && field->type() == pb::FieldDescriptor::TYPE_MESSAGE)
            isMended |= MendTexts(bytes + place, int(length), field->message_type());
        stream.Skip(int(length));
    }
    return isMended;
}

// The library refuses a whole record for one broken text in it, such as a name that was cut within a letter.
bool ParseWithMendedTexts(std::string bytes, pb::Message& record) {
    if (!MendTexts(bytes.data(), int(bytes.size()), record.GetDescriptor())) return false;
    if (!record.ParseFromString(bytes)) return false;
    engine::LogWarning(fmt::format("a {} had a broken text", record.GetDescriptor()->name()));
    return true;
}

// The library writes what it dislikes to standard error as well; whoever parses hears of it by the result.
[[maybe_unused]] const auto s_silence = pb::SetLogHandler(nullptr);

}  // namespace

engine::Result<void> Parse(std::string_view bytes, pb::Message& record) {
    if (!record.ParseFromArray(bytes.data(), int(bytes.size())) &&
        !ParseWithMendedTexts(std::string(bytes), record))
        return engine::Error{fmt::format("no {} that can be read", record.GetDescriptor()->name())};
    DropUnknownFields(record);
    return {};
}

}  // namespace game
