#pragma once
#include <functional>
#include <string>

namespace game {

// What the phone's back key does while a certain page lies on top, where that isn't to close it. Each room
// declares it for its own pages, in one of their .cpp files:
//
//   static const BackKey s_backKey(PagePaths::Loading, [] {});
class BackKey {
  public:
    BackKey(const char* page, std::function<void()> action);

    // False for a page without a rule of its own.
    static bool Press(const std::string& page);
};

}  // namespace game
