#pragma once

namespace game {

class UserContext;

// The base of one feature's share of the player's state object:
//
//   class GearGroup : public UserGroup<GearGroup> {     in the feature's own room, forward declarations only
//     public:
//       GearModel* ObtainGearModel(int32_t id);
//     private:
//       Own<GearState> m_gear;                          see player/own.h
//   };
//
// Its .cpp includes "player/user_context.h" and reaches every other feature through player(), which isn't
// complete yet in a group's constructor. A listener that is a member of a group is made with
// MessageEvent::To<&GearGroup::OnDayChanged>(this, player()).
template <class Group>
class UserGroup {
  public:
    UserGroup(const UserGroup&) = delete;

  protected:
    UserGroup() = default;
    ~UserGroup() = default;
    // Defined beside UserContext.
    UserContext& player();
    const UserContext& player() const;
};

}  // namespace game
