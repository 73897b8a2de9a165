#pragma once
#include "server/answers.h"
#include "server/common.h"

namespace marchlit::protobuf {
class GuildBuyShopItemRequest;
class GuildEventCheckInStartRequest;
class GuildEventLotteryBuyTicketRequest;
}  // namespace marchlit::protobuf
namespace Torvane::Game {
class PBServerMemberModel;
}

namespace server {

class GuildHall;
class GuildLottery;
class Login;

// What a guild does for its members: the daily check-in, the weekly lottery, and the shop. The server counts
// the guild coins that they earn and spend.
class GuildEvents {
  public:
    GuildEvents(Answers& answers, GuildHall& hall, const GuildLottery& lottery, Login& login,
                const Common& common);

  private:
    Outcome EnterCheckIn(Member& member, Payload& payload);
    Outcome CheckIn(Member& member, const marchlit::protobuf::GuildEventCheckInStartRequest& request,
                    Payload& payload);
    Outcome ClaimChests(Member& member, Payload& payload);
    Outcome EnterLottery(Member& member, Payload& payload);
    Outcome BuyTicket(Member& member, const marchlit::protobuf::GuildEventLotteryBuyTicketRequest& request,
                      Payload& payload);
    Outcome GetTickets(Member& member, Payload& payload);
    Outcome GetLastTickets(Member& member, Payload& payload);
    Outcome Buy(Member& member, const marchlit::protobuf::GuildBuyShopItemRequest& request, Payload& payload);

    // The member as these answers carry him: with his guild coins.
    Torvane::Game::PBServerMemberModel Describe(const Member& member) const;

    GuildHall& m_hall;
    const GuildLottery& m_lottery;
    const Common& m_common;
};

}  // namespace server
