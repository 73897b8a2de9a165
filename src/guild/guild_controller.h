#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "player/user_context.h"

namespace Torvane::Game {
class PBServerGuildModel;
class PBServerMemberModel;
}  // namespace Torvane::Game
namespace marchlit::protobuf {
class APIResponseData;
class GuildCreateRequest;
class GuildEditRequest;
}  // namespace marchlit::protobuf

namespace game {

class Message;

struct GuildModel;

// The player's guild: finding one, joining, founding, changing and leaving it. The server decides; each call
// is named after what it asks, and a message such as Model_Guild_Join_Success tells how it went. Pages read
// guilds from its item GUILD_DETAIL, as std::shared_ptr<GuildModel>, and from GUILD_LIST, as a std::vector of
// these.
class GuildController : public UserGroup {
  public:
    using UserGroup::UserGroup;
    using Guild = std::shared_ptr<GuildModel>;

    static constexpr const char* DEFAULT_GUILD_AVATAR = "bg_guild_badge";
    static constexpr int MAX_GUILD_NAME_LENGTH = 10;  // letters
    static constexpr int MAX_GUILD_DESC_LENGTH = 140;
    // A name as the server tells it, cut to what players may write.
    static std::string ReadGuildName(const std::string& name);

    // --- what he has there
    int32_t GetGuildLevel() const;  // 0 outside of a guild
    // Takes over his guild's coins from the server, which counts them.
    void UpdateGuildMemberData(const Torvane::Game::PBServerMemberModel& member);
    // Marks the daily greeting and the lottery for somebody who has never seen them; or nothing any more.
    void Guild_FlagModelUpdate();
    void Guild_FlagModeReset();

    // --- finding one. Pages count from 1
    void Guild_RequestEnter();  // his own; Model_Guild_EmptryGuild_Enter when he has none
    void Guild_RequestEnterOverviewList(int32_t pageIndex);
    void Guild_RequestEnterRankList(int32_t pageIndex);
    void Guild_RequstSearch(const std::string& guildShortID);
    void Guild_GetDetail(const std::string& guildID);
    void Guild_GetDetailToOpenUI(const std::string& guildID);

    // --- joining and leaving
    void Guild_RequestApplyEnterGuild(const std::string& guildID);
    void Guild_RequestJoinGuild(const std::string& guildID);  // he was invited
    void Guild_RequestQuit();
    // Founds one for its price; a toast tells what stands in the way.
    void CreateGuild(const std::string& name);

    // --- changing his own
    void Rename(const std::string& name);
    void EditDesc(const std::string& desc);  // cut to its longest length
    void Guild_RequestEditAvatar(const std::string& avatar);
    void Guild_RequestEditAcceptableLevel(int32_t level);
    void Guild_RequestUpgradeLevel();
    // Takes the lead of a guild whose leader has been away for too long.
    void Guild_RequestSeize();

    // --- what follows when the server has agreed
    bool TakeFoundedGuild(const marchlit::protobuf::GuildCreateRequest& request,
                          const marchlit::protobuf::APIResponseData& answer, Message& success);
    bool TakeNewName(const marchlit::protobuf::GuildEditRequest& request,
                     const marchlit::protobuf::APIResponseData& answer, Message& success);

  private:
    void Guild_RequestCreate(const std::string& name);
    void Guild_RequestEditName(const std::string& name);
    bool CheckName(const std::string& name) const;
    Guild Join(const Torvane::Game::PBServerGuildModel& guild);
};

}  // namespace game
