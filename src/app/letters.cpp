#include "app/letters.h"

#include <unicode/brkiter.h>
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

}  // namespace game
