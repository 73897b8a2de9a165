#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "player/user_context.h"

namespace game {

class Message;

// Remembers what the collection book has to give, so that badges needn't go through all quests each time they
// are drawn. Messages about a hero, a pet or a collection bring it up to date.
class BookBadges : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Goes through the whole book once, and listens from now on.
    void Init();

    // Of one hero, pet or collection; 0 for any of them.
    bool CanClaimHeroBookRewards(int32_t heroId) const { return Holds(HEROES, heroId); }
    bool CanClaimPetBookRewards(int32_t petId) const { return Holds(PETS, petId); }
    bool CanClaimCollectionRewards(int32_t collectionType) const { return Holds(QUESTS, collectionType); }
    bool CanClaimPrivilegeRewards(int32_t collectionType) const { return Holds(LEVELS, collectionType); }
    // The quests or the levels of a collection.
    bool CanClaimOverviewRewards(int32_t collectionType) const {
        return CanClaimCollectionRewards(collectionType) || CanClaimPrivilegeRewards(collectionType);
    }
    bool CanClaimBookRewards() const;

  private:
    enum Shelf { HEROES, PETS, QUESTS, LEVELS, SHELVES };
    using Ids = std::vector<int32_t>;

    bool Holds(Shelf shelf, int32_t id) const;
    bool CanClaim(Shelf shelf, int32_t id) const;
    void Fill(Shelf shelf);
    void OnUpdate(Message& message);

    std::array<Ids, SHELVES> m_claimable;
};

}  // namespace game
