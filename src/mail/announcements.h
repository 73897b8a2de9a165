#pragma once
#include <string>
#include <vector>

#include "player/user_context.h"

namespace game {

// A piece of news: a picture that leads to a page of the web.
struct Announcement {
    std::string thumbnail;
    std::string url;
};

// News that the server has for everybody. The login says whether there are some that the player hasn't seen.
class Announcements : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Shows him what is new, once he knows his way about.
    void InitAnnouncement();
    // Opens the news; when the player has asked for them also if there are none.
    void RequestAnnouncement(bool isAsked);
};

}  // namespace game
