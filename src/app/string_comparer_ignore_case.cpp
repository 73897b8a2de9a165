#include "app/string_comparer_ignore_case.h"

#include <unicode/unistr.h>

namespace game {
namespace {

icu::UnicodeString Fold(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())}).foldCase();
}

}  // namespace

bool StringComparerIgnoreCase::Equals(std::string_view x, std::string_view y) { return Fold(x) == Fold(y); }
size_t StringComparerIgnoreCase::GetHashCode(std::string_view obj) { return size_t(Fold(obj).hashCode()); }

}  // namespace game
