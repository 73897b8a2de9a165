#pragma once
#include <string>

#include "app/audio_type.h"
#include "engine/base/trackable.h"
#include "player/user_group.h"
#include "player/user_icons.h"
#include "player/user_texts.h"
#include "storage/config_access.h"

namespace game {

// The signed-in player's state object: one for each login, reached as AppContext::CurrentUserContext(). To
// its callers it is one class; it is the sum of its features' groups, and a new feature adds one include and
// one line. No two groups share a name. See player/user_group.h.
class UserContext : public engine::Trackable, public UserTexts, public UserIcons, public ConfigAccess {
  public:
    explicit UserContext(std::string userId) : m_userId(std::move(userId)) {}
    UserContext(const UserContext&) = delete;
    ~UserContext();

    const std::string& UserId() const { return m_userId; }

    std::string shortId;  // by which other players find him
    AudioSettings audioSettings;

  private:
    std::string m_userId;
};

template <class Group>
UserContext& UserGroup<Group>::player() {
    return static_cast<UserContext&>(static_cast<Group&>(*this));
}

template <class Group>
const UserContext& UserGroup<Group>::player() const {
    return static_cast<const UserContext&>(static_cast<const Group&>(*this));
}

}  // namespace game
