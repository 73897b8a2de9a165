#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "player/user_context.h"

namespace game {

// The clothes that the player owns for his heroes. Each skin fits one part of one class.
class SkinWardrobe : public UserGroup {
  public:
    using UserGroup::UserGroup;

    // Adds those that he doesn't own yet, and saves them. The heroes who can wear them get a mark.
    void ObtainSkin(const std::vector<int32_t>& skinIds);
    // The same for a player who is still being loaded: the caller saves. True if one of them was new.
    static bool AddSkins(UserModel& user, const std::vector<int32_t>& skinIds);
    bool IsOwnedSkin(int32_t skinId) const;
    bool IsOwnedSkin(const std::string& skinId) const;

    // The sprite of a skin's icon.
    static std::string GetSkinIconAssetName(int32_t skinId);
    // Sums up what all his skins are worth.
    static void RefreshSkinAttributeCache(UserModel& model);
};

}  // namespace game
