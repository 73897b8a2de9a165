#include "app/letters.h"

#include <unicode/brkiter.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <memory>

namespace game {

std::string FirstLetters(const std::string& text, int count) {
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> letters(
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), status));
    if (U_FAILURE(status)) return text;
    const icu::UnicodeString all = icu::UnicodeString::fromUTF8(text);
    letters->setText(all);
    const int32_t end = letters->next(count);
    if (end == icu::BreakIterator::DONE) return text;
    std::string first;
    return all.tempSubString(0, end).toUTF8String(first);
}

std::string ReadName(const std::string& text, int longest) {
    constexpr int SIGNS_OF_A_LETTER = 10;  // a family with all its faces
    constexpr UChar32 JOINER = 0x200D;     // makes one emoji out of several
    const icu::UnicodeString all = icu::UnicodeString::fromUTF8(FirstLetters(text, longest));
    icu::UnicodeString name;
    for (int32_t i = 0; i < all.length() && name.countChar32() < longest * SIGNS_OF_A_LETTER;
         i = all.moveIndex32(i, 1)) {
        const UChar32 sign = all.char32At(i);
        const uint32_t kind = U_GET_GC_MASK(sign);
        if (kind & (U_GC_CC_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK))
            name.append(UChar32(' '));
        else if (sign == JOINER || !(kind & U_GC_CF_MASK))
            name.append(sign);
    }
    std::string read;
    return name.trim().toUTF8String(read);
}

}  // namespace game
