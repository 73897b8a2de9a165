#pragma once
#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "app/app_state.h"
#include "engine/base/result.h"
#include "engine/base/trackable.h"

namespace game {

class UserContext;
struct UserModel;

// One feature's rules for the signed-in player, and what it remembers only until he leaves:
//
//   class GearController : public UserGroup {        in src/gear/gear_controller.h
//     public:
//       using UserGroup::UserGroup;
//       GearModel* ObtainGearModel(int32_t id);
//   };
//
// Nobody lists the groups: each is made when it is first asked for, and ends with the player's state. A group
// begins to listen in its step of UserContext::Init, not when it is made.
class UserGroup : public engine::Trackable {
  public:
    explicit UserGroup(UserContext& player) : m_player(player) {}
    UserGroup(const UserGroup&) = delete;
    virtual ~UserGroup() = default;

  protected:
    UserContext& player() const { return m_player; }
    // Another feature of the same player: player<Wallet>().EarnCurrency(...).
    template <class Group>
    Group& player() const;
    UserModel& model() const;

  private:
    UserContext& m_player;
};

// The signed-in player's state object: his data and the rules of every feature. There is one for each login,
// reached as AppState::CurrentUserContext(). Include the headers of the features that you call, and no others
// are compiled with you.
class UserContext : public engine::Trackable {
  public:
    // Knows nothing of him yet but his id.
    explicit UserContext(const std::string& userId);
    UserContext(const UserContext&) = delete;
    ~UserContext();

    // Makes this the player's state, complete with what he lacks, wakes all features, and saves everything at
    // once. Called once, when this is AppState::CurrentUserContext() already. An error: nothing was written.
    engine::Result<void> Init(std::unique_ptr<UserModel> aUserModel);
    // What happens when the player first stands before his tower.
    void InitializeEnterScene();

    const std::string& UserId() const { return m_userId; }
    UserModel& model() { return *m_model; }
    const UserModel& model() const { return *m_model; }

    template <class Group>
    Group& Get() {
        static const size_t SLOT = NextSlot();
        if (SLOT >= m_groups.size()) m_groups.resize(SLOT + 1);
        if (!m_groups[SLOT]) {
            auto group = std::make_unique<Group>(*this);  // making it may make others
            m_groups[SLOT] = std::move(group);
        }
        return static_cast<Group&>(*m_groups[SLOT]);
    }

  private:
    static size_t NextSlot();
    void FillDefaultData();
    void GiveFirstThings();
    void FillTeams();

    std::string m_userId;
    std::unique_ptr<UserModel> m_model;
    std::vector<std::unique_ptr<UserGroup>> m_groups;
};

template <class Group>
Group& UserGroup::player() const {
    return m_player.Get<Group>();
}

// A feature of the signed-in player, for pages and whoever else lives only while somebody is signed in:
// player<Wallet>().GetCurrencyCount(...).
template <class Group>
Group& player() {
    return AppState::CurrentUserContext()->Get<Group>();
}

}  // namespace game
