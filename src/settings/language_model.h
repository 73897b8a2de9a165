#pragma once
#include "app/language_info.h"
#include "storage/rows/settings_rows.h"

namespace game {

// The language that the player chose last, whatever phone he plays on.
struct LanguageModel : DBUserLanguageModel {
    LanguageModel() = default;
    explicit LanguageModel(LanguageInfo language) {
        Abbreviation = language.Abbreviation;
        Name = language.Name;
    }
    explicit LanguageModel(const DBUserLanguageModel& row) : DBUserLanguageModel(row) {}

    const DBUserLanguageModel& ToDBModel() const { return *this; }
};

}  // namespace game
