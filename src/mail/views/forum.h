#pragma once
#include <cstdint>
#include <string>

namespace game {

// The makers' forum, where players find help and each other.
class Forum {
  public:
    static void OpenForumHome();
    // The page that helps with something: 1 is the forum itself, 2 how steps are counted, 3 missing steps,
    // 6 heroes, 7 gear, 8 energy.
    static void OpenForum(int32_t functionId) { OpenForum(GetForumUrl(functionId)); }
    // Any page of the web, as announcements name them.
    static void OpenForum(const std::string& url);

    static std::string GetForumUrl(int32_t functionId);
};

}  // namespace game
