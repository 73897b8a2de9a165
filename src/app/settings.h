#pragma once
#include <string>
#include <string_view>

namespace game {

// What may differ from one build or machine to another without changing the code: keys, server addresses,
// development switches. They come from content/settings.ini, which ships with the app; on a developer's
// machine the file settings.ini in the game's data folder overrules it. Callable from any thread.
class Settings {
  public:
    // The value of "storage.appKey", say; empty when nobody sets it.
    static std::string Get(std::string_view name);
    static bool IsOn(std::string_view name) { return Get(name) == "on"; }

    // Stands above both files until the app ends. For tests and for the developer's console.
    static void Set(const std::string& name, std::string value);
    // Forgets what was read and set.
    static void Reset();
};

}  // namespace game
