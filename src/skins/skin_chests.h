#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "player/user_context.h"

namespace Torvane::Game {
class PBServerPurchaseSkinChestModel;
}

namespace game {

// Chests of skins: the market offers three at a time, for skin vouchers. Each gives an ordinary skin that the
// player doesn't own yet, and with luck a rare one; for what he owns already he gets half the price back.
class SkinChests : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Chest = std::shared_ptr<Torvane::Game::PBServerPurchaseSkinChestModel>;
    using Chests = std::vector<Chest>;

    // --- what the market offers
    static Chests GenSkinCellModels();
    // As the table has it; nothing for a package that isn't there.
    static Chest GenSkinCellModel(int32_t packageId);

    // Asks the server, and tells by Shop_OpenChest_Success what was in it. Nothing happens with a chest that
    // has nothing new.
    void OpenSkinChest(const Chest& chest);
    bool HasNewSkin(const Torvane::Game::PBServerPurchaseSkinChestModel& chest) const;

  private:
    void HandleBuySkinChest(const Torvane::Game::PBServerPurchaseSkinChestModel& chest);
};

}  // namespace game
