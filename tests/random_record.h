#pragma once
#include <google/protobuf/message.h>

#include <array>
#include <cmath>
#include <limits>
#include <string>

#include "engine/base/dice.h"

namespace game {

// Changes one field of a record, somewhere in it, to what nobody expects: a number from the edges, a text
// that is none, an element too many or too few.
inline void ChangeAtRandom(google::protobuf::Message& record, engine::Dice& dice) {
    using google::protobuf::FieldDescriptor;
    const auto& type = *record.GetDescriptor();
    const auto& reflection = *record.GetReflection();
    const FieldDescriptor* field = type.field(dice.Int(0, type.field_count()));
    constexpr std::array<int32_t, 8> NUMBERS = {0,
                                                -1,
                                                1,
                                                7,
                                                1'000,
                                                1'000'000'000,
                                                std::numeric_limits<int32_t>::min(),
                                                std::numeric_limits<int32_t>::max()};
    const int32_t number = NUMBERS[size_t(dice.Int(0, int(NUMBERS.size())))];
    const int size = field->is_repeated() ? reflection.FieldSize(record, field) : 0;
    const int place = size > 0 ? dice.Int(0, size) : 0;
    if (field->is_repeated() && (size == 0 || dice.Int(0, 6) == 0)) {
        if (size > 0) reflection.RemoveLast(&record, field);
        return;
    }
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            field->is_repeated() ? reflection.SetRepeatedInt32(&record, field, place, number)
                                 : reflection.SetInt32(&record, field, number);
            break;
        case FieldDescriptor::CPPTYPE_INT64:
            if (!field->is_repeated()) reflection.SetInt64(&record, field, int64_t(number) * number);
            break;
        case FieldDescriptor::CPPTYPE_DOUBLE:
            if (!field->is_repeated())
                reflection.SetDouble(&record, field, dice.Int(0, 8) == 0 ? NAN : double(number) * 1e6);
            break;
        case FieldDescriptor::CPPTYPE_BOOL:
            if (!field->is_repeated()) reflection.SetBool(&record, field, number > 0);
            break;
        case FieldDescriptor::CPPTYPE_STRING: {
            std::string text = field->is_repeated() ? "" : reflection.GetString(record, field);
            if (dice.Int(0, 2) == 0 || text.empty())
                text = std::to_string(number);
            else if (const size_t at = size_t(dice.Int(0, int(text.size()))); dice.Int(0, 2) == 0)
                text.resize(at);
            else
                text[at] = char(dice.Int(0, field->type() == FieldDescriptor::TYPE_BYTES ? 256 : 128));
            if (!field->is_repeated()) reflection.SetString(&record, field, text);
            break;
        }
        case FieldDescriptor::CPPTYPE_MESSAGE:
            ChangeAtRandom(field->is_repeated() ? *reflection.MutableRepeatedMessage(&record, field, place)
                                                : *reflection.MutableMessage(&record, field),
                           dice);
            break;
        default:
            break;
    }
}

}  // namespace game
