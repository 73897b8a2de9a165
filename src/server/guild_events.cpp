/*
 * Runs the check-in, the lottery and the shop of a guild, and refuses each of these calls to a
 * player without a guild. A check-in or a ticket pays twice: Earn adds coins to the player's
 * wallet and to his contribution, and AddPoints raises the guild. The wallet keeps the totals
 * earned and spent, and their difference is what the shop may take. Check-ins go by the hall's
 * universal day, tickets by a day that ends at the player's own midnight.
 */
#include "server/guild_events.h"

#include "proto/guild_config.pb.h"
#include "proto/messages.pb.h"
#include "proto/server_state.pb.h"
#include "proto/store_config.pb.h"
#include "server/content.h"
#include "server/guild_hall.h"
#include "server/guild_lottery.h"
#include "server/login.h"
#include "server/people.h"
#include "server/rewards.h"

namespace server {
namespace {

using namespace marchlit::protobuf;
using namespace std::chrono;

constexpr int TICKET_COINS = 10, TICKET_POINTS = 10;
// The first ticket needs 2000 steps of the day and the tenth 20000.
constexpr int TICKETS_A_DAY = 10, STEPS_A_TICKET = 2000;

// Call it only with the guild that FindOf gave for this member: the pointer is followed without a
// test.
GuildMember& FindSelf(Guild& guild, const Member& member) {
    return *GuildHall::FindMember(guild, member.record().shortid());
}

// The wallet is in the player's record and goes with him to another guild; the contribution is in
// the guild's entry for him and ends with it.
void Earn(Member& member, GuildMember& self, int coins) {
    auto& wallet = *member.mutable_record()->mutable_guildcoin();
    wallet.set_earned(wallet.earned() + coins);
    self.set_contribution(self.contribution() + coins);
}

// When the day ends where the player lives. His phone tells how far its clock is from universal time.
Time GetDayEnd(Time now, int offsetMinutes) {
    // The offset is what must be added to local time to get universal time. At 300, 03:00
    // universal is 22:00 of the day before, and that day ends at 05:00 universal. The limits keep
    // a wild number out of the sums. The result lies after now and at most one day ahead.
    const minutes offset(std::clamp(offsetMinutes, -14 * 60, 14 * 60));
    return floor<days>(now - offset) + days(1) + offset;
}

}  // namespace

GuildEvents::GuildEvents(Answers& answers, GuildHall& hall, const GuildLottery& lottery, Login& login,
                         const Common& common)
    : m_hall(hall), m_lottery(lottery), m_common(common) {
    answers.Add("guild/event/checkIn/enter", this, &GuildEvents::EnterCheckIn);
    answers.Add("guild/event/checkIn/start", this, &GuildEvents::CheckIn);
    answers.Add("guild/event/checkIn/claimReward", this, &GuildEvents::ClaimChests);
    answers.Add("guild/event/lottery/enter", this, &GuildEvents::EnterLottery);
    answers.Add("guild/event/lottery/buyTicket", this, &GuildEvents::BuyTicket);
    answers.Add("guild/event/lottery/getCurrentTickets", this, &GuildEvents::GetTickets);
    answers.Add("guild/event/lottery/getLastTickets", this, &GuildEvents::GetLastTickets);
    answers.Add("guild/buyShopItem", this, &GuildEvents::Buy);
    // Others would get a mark on the guild's building that nothing clears.
    login.AddPart([this](Member& member, MemberLoginResponseData& reply) {
        const Guild* guild = m_hall.FindOf(member);
        if (!guild) return;
        reply.mutable_refreshconfig()->set_guildeventcheckin(ToText(StartOfDay(m_common.world.now())));
        reply.mutable_member()->mutable_guildinfo()->set_guildid(GetGuildId(*guild));
        reply.mutable_member()->mutable_guildinfo()->set_name(guild->name());
    });
}

Torvane::Game::PBServerMemberModel GuildEvents::Describe(const Member& member) const {
    auto described =
        m_common.people.Find(member.record().shortid()).value_or(Torvane::Game::PBServerMemberModel());
    // A player has no wallet until Earn or Buy first touches it; without one the profile stays as
    // it was found.
    if (member.record().has_guildcoin()) *described.mutable_guildcoin() = member.record().guildcoin();
    return described;
}

// --- the check-in

Outcome GuildEvents::EnterCheckIn(Member& member, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.FindOf(member);
    if (!guild) return NoGuild();
    *payload.mutable_guildeventcheckinenter()->mutable_guild() = m_hall.Describe(*guild, member);
    return Yes();
}

// The game asks a second time only when the first answer was lost: it counts once.
Outcome GuildEvents::CheckIn(Member& member, const GuildEventCheckInStartRequest& request, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.FindOf(member);
    if (!guild) return NoGuild();
    GuildMember& self = FindSelf(*guild, member);
    if (self.check_in_day() != m_hall.GetDay()) {
        // These three fields describe one day together, so a new day overwrites them all. The day
        // has to be set before the chests are posted, because CountCheckIns and PostChests look at
        // it.
        self.set_check_in_day(m_hall.GetDay());
        self.set_is_premium(request.ispremium());
        self.set_chests(0);
        Earn(member, self, request.ispremium() ? GuildRules::PREMIUM_COINS : GuildRules::CHECK_IN_COINS);
        const double factor = m_hall.GetLevel(*guild).guildexpincreaseparameter();
        // The product passes through float so that one just below a whole number isn't cut down:
        // 114.99999999999999 becomes 115 as a float, while floor alone would give 114.
        m_hall.AddPoints(*guild,
                         std::floor(float(factor * (request.ispremium() ? GuildRules::PREMIUM_POINTS
                                                                        : GuildRules::CHECK_IN_POINTS))));
        // This check-in may open a chest for everyone who came today, so the hall goes over all
        // members. He himself, back at 0 chests, also gets those that were open already.
        m_hall.PostChests(*guild, m_hall.CountCheckIns(*guild), m_hall.GetDay());
    }
    auto& reply = *payload.mutable_guildeventcheckinstart();
    *reply.mutable_guild() = m_hall.Describe(*guild, member);
    *reply.mutable_member() = Describe(member);
    return Yes();
}

// Chests come by letter; this only tells how many.
Outcome GuildEvents::ClaimChests(Member& member, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.FindOf(member);
    if (!guild) return NoGuild();
    *payload.mutable_guildeventcheckinclaimreward()->mutable_guild() = m_hall.Describe(*guild, member);
    return Yes();
}

// --- the lottery

Outcome GuildEvents::EnterLottery(Member& member, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.FindOf(member);
    if (!guild) return NoGuild();
    auto& reply = *payload.mutable_guildeventlotteryenter();
    *reply.mutable_guild() = m_hall.Describe(*guild, member);
    reply.set_earncontribution(TICKET_COINS);
    reply.set_earnpoints(TICKET_POINTS);
    reply.set_endtime(ToText(m_lottery.GetWeekEnd()));
    return Yes();
}

Outcome GuildEvents::BuyTicket(Member& member, const GuildEventLotteryBuyTicketRequest& request,
                               Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.FindOf(member);
    if (!guild) return NoGuild();
    if (guild->level() < GuildLottery::FROM_GUILD_LEVEL) return No("guild.lottery");
    GuildMember& self = FindSelf(*guild, member);
    const Time now = m_common.world.now();
    // The count holds only until the stored end of the day and reads as 0 afterwards, so nothing
    // has to reset it at midnight.
    const int bought = now < ToTime(self.ticket_day_end()) ? self.tickets_that_day() : 0;
    if (bought >= TICKETS_A_DAY) return No("guild.tickets");
    // With two tickets bought, the third needs 6000 steps: they count from the start of the day,
    // not from the last ticket.
    if (request.todaysteps() < STEPS_A_TICKET * (bought + 1)) return No("guild.steps");

    auto& reply = *payload.mutable_guildeventlotterybuyticket();
    // Rolls again until the member doesn't hold the number, which ends only while he holds fewer
    // than TICKETS of them. Numbers are padded to three digits, so 7 becomes 007.
    const auto& held = self.tickets();
    do reply.set_ticket(fmt::format("{:03}", m_common.world.roll() % GuildLottery::TICKETS));
    while (std::find(held.begin(), held.end(), reply.ticket()) != held.end());
    self.add_tickets(reply.ticket());
    // Only the first ticket of a day fixes its end. Were it set each time, a changed offset could
    // move the end while the count ran on.
    if (bought == 0) self.set_ticket_day_end(ToNumber(GetDayEnd(now, request.offset())));
    self.set_tickets_that_day(bought + 1);
    Earn(member, self, TICKET_COINS);
    m_hall.AddPoints(*guild, TICKET_POINTS);
    *reply.mutable_prize() = m_lottery.AddPrize(*guild, m_common.world.roll());
    *reply.mutable_guild() = m_hall.Describe(*guild, member);
    *reply.mutable_member() = Describe(member);
    return Yes();
}

Outcome GuildEvents::GetTickets(Member& member, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.FindOf(member);
    if (!guild) return NoGuild();
    *payload.mutable_guildeventlotterygetcurrenttickets()->mutable_tickets() =
        FindSelf(*guild, member).tickets();
    return Yes();
}

Outcome GuildEvents::GetLastTickets(Member& member, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.FindOf(member);
    if (!guild) return NoGuild();
    auto& reply = *payload.mutable_guildeventlotterygetlasttickets();
    *reply.mutable_tickets() = FindSelf(*guild, member).last_tickets();
    reply.set_lastwinningticket(guild->last_winning_ticket());
    return Yes();
}

// --- the shop

Outcome GuildEvents::Buy(Member& member, const GuildBuyShopItemRequest& request, Payload& payload) {
    m_hall.WorkOut();
    Guild* guild = m_hall.FindOf(member);
    if (!guild) return NoGuild();
    const auto* offer = m_common.content.Find<Torvane::Game::PBShopCommodityConfigDatabase>(
        std::atoi(request.packageid().c_str()));
    if (!offer || offer->commoditypricecurrencyid() != Currency::GuildCoin) return No("guild.offer");
    const auto& coins = member.record().guildcoin();
    // Earned 120 and spent 50 leave 70 coins: enough for an offer at 70, but not for one at 71.
    if (coins.earned() - coins.spent() < offer->commoditypricecurrencynum()) return No("guild.coins");
    member.mutable_record()->mutable_guildcoin()->set_spent(coins.spent() +
                                                            offer->commoditypricecurrencynum());
    auto& reply = *payload.mutable_guildbuyshopitem();
    *reply.mutable_guild() = m_hall.Describe(*guild, member);
    *reply.mutable_member() = Describe(member);
    return Yes();
}

}  // namespace server
