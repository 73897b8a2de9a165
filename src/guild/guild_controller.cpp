#include "guild/guild_controller.h"

#include "net/api_manager.h"
#include "player/announced_calls.h"
#include "proto/messages.pb.h"

namespace game {
namespace {

constexpr AnnouncedCall JOIN{APIManager::Request_GuildJoin, MessageType::Model_Guild_Join_Success,
                             MessageType::Model_Guild_Join_Failed};

}  // namespace

int32_t GuildController::GetGuildLevel() const { return 0; }
void GuildController::UpdateGuildMemberData(const Torvane::Game::PBServerMemberModel& member) {
    (void)member;
}

void GuildController::Guild_RequestJoinGuild(const std::string& guildId) {
    marchlit::protobuf::GuildJoinRequest request;
    request.set_guildid(guildId);
    player<AnnouncedCalls>().Send(
        JOIN, request,
        [](const marchlit::protobuf::APIResponseData& answer, Message&) { return answer.has_guildjoin(); });
}

}  // namespace game
