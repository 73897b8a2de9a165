#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "player/user_context.h"

namespace Torvane::Game {
class PBServerGuildModel;
}
namespace marchlit::protobuf {
class APIResponseData;
class GuildEventCheckInStartRequest;
class GuildEventLotteryBuyTicketRequest;
}  // namespace marchlit::protobuf

namespace game {

class Message;

// What a guild does together: its members sign in every day, and buy lottery tickets with the steps that they
// have walked. A message tells how each call went.
class GuildEvents : public UserGroup {
  public:
    using UserGroup::UserGroup;

    static constexpr int32_t GUILD_SENIOR_SIGN_PRICE = 100;  // gems
    static constexpr int32_t GUILD_TICKET_PURCHASE_PRICE = 50;

    // --- signing in
    void Guild_RequestEventCheckInEnter();
    // Once a day, for nothing or, with more to win, for gems. Toasts tell what stands in the way.
    void CheckIn(bool isPremium);
    void Guild_RequestEventCheckInClaimReward();

    // --- the lottery
    void Guild_RequestEventLotteryEnter();
    // The day's next ticket. `purchased` of them he has already.
    void BuyTicket(int32_t purchased);
    // A new draw that he hasn't looked at, where his guild may draw at all.
    bool HasNewLottery() const;
    void Guild_RequestEventLotteryCurrentTickets();
    void Guild_RequestEventLotteryLastTickets();

    // --- tickets are numbers, digit by digit
    static std::vector<int32_t> RevertGuildTicketStringToList(const std::string& ticket);
    static bool CheckLuckyNumber(const std::vector<int32_t>& open, const std::vector<int32_t>& target);
    static int32_t GetGuildLotteryPurchaseTime(const Torvane::Game::PBServerGuildModel& guild);
    // Minutes from the phone's time to the universal one: 300 in New York in winter.
    static int32_t GetUTCOffsetTime();

    // --- what follows when the guild has agreed
    bool TakeCheckIn(const marchlit::protobuf::GuildEventCheckInStartRequest& request,
                     const marchlit::protobuf::APIResponseData& answer, Message& success);
    bool TakeTicket(const marchlit::protobuf::GuildEventLotteryBuyTicketRequest& request,
                    const marchlit::protobuf::APIResponseData& answer, Message& success);

  private:
    void Guild_RequestEventCheckInStart(bool isPremium);
    void Guild_RequestEventLotteryBuyTicket(int32_t steps);
    void ClearCheckInMark();

    bool m_hasCheckedIn = false;  // today, as the server last said
};

}  // namespace game
