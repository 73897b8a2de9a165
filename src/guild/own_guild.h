#pragma once
#include <string>

#include "guild/guild_models.h"
#include "player/user_model.h"

namespace game {

// The guild that a call is about. When the answer comes, the player may have left it: then there is nothing
// to change any more.
class OwnGuild {
  public:
    explicit OwnGuild(const UserModel& player)
        : m_id(player.guildModel ? player.guildModel->guildID : std::string()) {}

    GuildModel* Find(const UserModel& player) const {
        const bool isSame = player.guildModel && player.guildModel->guildID == m_id;
        return isSame ? player.guildModel.get() : nullptr;
    }

  private:
    std::string m_id;
};

}  // namespace game
