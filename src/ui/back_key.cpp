/*
 * Keeps one table from page to action, which BackKey objects fill as they are constructed and
 * Press reads.
 */
#include "ui/back_key.h"

#include <map>

namespace game {
namespace {

std::map<std::string, std::function<void()>>& GetRules() {
    // Made on first use, because static BackKey objects in other files may be constructed before
    // this file's statics.
    static std::map<std::string, std::function<void()>> s_rules;
    return s_rules;
}

}  // namespace

// A second rule for the same page replaces the first.
BackKey::BackKey(const char* page, std::function<void()> action) { GetRules()[page] = std::move(action); }

bool BackKey::Press(const std::string& page) {
    const auto rule = GetRules().find(page);
    if (rule == GetRules().end()) return false;
    rule->second();
    return true;
}

}  // namespace game
