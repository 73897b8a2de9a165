/*
 * Limits what players write by counting letters as readers see them, and stores a new player name
 * only if it passes that limit.
 */
#include "server/names.h"

#include <unicode/brkiter.h>
#include <unicode/unistr.h>

#include <memory>

#include "proto/server_records.pb.h"

namespace server {

bool IsShort(const std::string& text, int letters) {
    constexpr size_t BYTES_OF_A_LETTER = 40;  // a family with all its faces
    // Spares ICU from long input and bounds the marks on a letter: 8 letters may take 320 bytes at
    // most.
    if (text.size() > size_t(letters) * BYTES_OF_A_LETTER) return false;
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> iterator(
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), status));
    if (U_FAILURE(status)) return true;
    const icu::UnicodeString all = icu::UnicodeString::fromUTF8(text);
    iterator->setText(all);
    const int32_t end = iterator->next(letters);
    // DONE means the text ended before that many letters; reaching the end exactly means it has
    // just as many. Empty text passes.
    return end == icu::BreakIterator::DONE || end == all.length();
}

void TakeName(Torvane::Game::PBServerMemberModel& member, const std::string& name) {
    if (!name.empty() && IsShort(name, Longest::PlayerName)) member.set_username(name);
}

}  // namespace server
