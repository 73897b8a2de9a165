/*
 * Runs the weekly lottery of a guild, whose whole state lies in the guild itself: the pool, the
 * week reached and the number of rival tickets. WorkOut catches up week by week, buys the rivals'
 * tickets through AddPrize and lets Draw end each week that is over. The rivals' draws are seeded
 * with the guild's number, the week and the ticket's index, so the week and the ticket count may
 * only move on after Draw has used them.
 */
#include "server/guild_lottery.h"

#include "proto/guild_config.pb.h"
#include "proto/server_state.pb.h"
#include "server/content.h"
#include "server/fate.h"
#include "server/mailbox.h"
#include "server/members.h"
#include "server/rivals.h"

namespace server {

using namespace std::chrono;
using namespace Torvane::Game;
using marchlit::server::Guild;
using marchlit::server::GuildMember;

constexpr int TICKETS_A_WEEK = 2;  // of each rival

// The division drops the rest, so the number goes up by one with each new week.
int GuildLottery::GetWeek() const {
    return int(StartOfWeek(m_common.world.now()).time_since_epoch() / weeks(1));
}
Time GuildLottery::GetWeekEnd() const { return StartOfWeek(m_common.world.now()) + weeks(1); }

Reward GuildLottery::AddPrize(Guild& guild, uint64_t chance) const {
    std::vector<const PBGuildLotteryAwardConfig*> rows;
    double total = 0;
    for (const auto& entry : m_common.content.Get<PBGuildLotteryAwardConfigDatabase>().configs_map()) {
        if (entry.value().needguildlevel() > guild.level()) continue;
        rows.push_back(&entry.value());
        total += entry.value().guildlotteryawardweight();
    }
    if (rows.empty()) return {};
    Fate fate{int64_t(chance)};
    double rest = fate.Fraction() * total;
    size_t chosen = 0;
    // Walks through the weights until the rest falls into one. With weights 50, 30 and 20 and a
    // fraction of 0.6, the rest is 60, then 10, which is below 30: the second row wins. The bound
    // keeps rounding from leading past the last row.
    while (chosen + 1 < rows.size() && rest >= rows[chosen]->guildlotteryawardweight())
        rest -= rows[chosen++]->guildlotteryawardweight();
    const PBGuildLotteryAwardConfig& row = *rows[chosen];
    const double amount = std::round(
        std::lerp(row.guildlotteryawardminvalue(), row.guildlotteryawardmaxvalue(), fate.Fraction()));
    const Reward prize = MakeReward(RewardType::Currency, row.guildlotteryawardcurrencyid(), amount);
    // The pool holds one entry for each currency, so a further prize is added to its quantity. The
    // caller gets only what this ticket brought, not the sum.
    for (Reward& other : *guild.mutable_prizes()) {
        if (other.itemid() != prize.itemid()) continue;
        other = MakeReward(RewardType::Currency, row.guildlotteryawardcurrencyid(),
                           std::strtod(other.quantity().c_str(), nullptr) + amount);
        return prize;
    }
    *guild.add_prizes() = prize;
    return prize;
}

void GuildLottery::WorkOut(Guild& guild) const {
    constexpr int LONGEST_PAST = 8;
    // A guild whose week lies far back, or was never set, starts eight weeks ago at the earliest.
    guild.set_lottery_week(std::max(guild.lottery_week(), GetWeek() - LONGEST_PAST));
    const int rivals =
        int(std::count_if(guild.members().begin(), guild.members().end(),
                          [&](const auto& member) { return m_common.rivals.Find(member.short_id()); }));
    while (true) {
        const bool isOver = guild.lottery_week() < GetWeek();
        const double share =
            isOver ? 1
                   : (m_common.world.now() - StartOfWeek(m_common.world.now())) / duration<double>(weeks(1));
        // The rivals buy evenly over the week: five rivals come to 10 tickets, and after half the
        // week to 5. If 3 were bought before, the loop below adds those with index 3 and 4.
        const int bought = guild.level() < FROM_GUILD_LEVEL ? 0 : int(rivals * TICKETS_A_WEEK * share);
        for (int i = guild.rival_tickets(); i < bought; ++i)
            AddPrize(guild, Fate{guild.number(), guild.lottery_week(), i}.Roll());
        // The count never falls within a week, even if rivals leave, so no index is bought twice.
        guild.set_rival_tickets(std::max(guild.rival_tickets(), bought));
        if (!isOver) return;
        Draw(guild);
        guild.set_lottery_week(guild.lottery_week() + 1);
        guild.set_rival_tickets(0);
    }
}

// Whoever holds the winning number gets the pool; a member before a rival. If nobody does, it stays.
void GuildLottery::Draw(Guild& guild) const {
    const int number = Fate{guild.number(), guild.lottery_week()}.Below(TICKETS);
    // Padded to three digits, as it is compared with the members' tickets as text: 7 becomes 007.
    guild.set_last_winning_ticket(fmt::format("{:03}", number));
    Member* winner = nullptr;
    // Goes on after a winner is found, because everybody's tickets have to move to last week's.
    for (GuildMember& guildMember : *guild.mutable_members()) {
        const auto& tickets = guildMember.tickets();
        if (!winner &&
            std::find(tickets.begin(), tickets.end(), guild.last_winning_ticket()) != tickets.end())
            winner = m_common.members.FindByShortId(guildMember.short_id());
        guildMember.mutable_last_tickets()->Swap(guildMember.mutable_tickets());
        guildMember.clear_tickets();
    }
    bool isWon = winner != nullptr;
    // The index and the extra 1 give each rival ticket its own number. A rival who wins gets no
    // letter; the pool is just emptied.
    for (int i = 0; i < guild.rival_tickets() && !isWon; ++i)
        isWon = Fate{guild.number(), guild.lottery_week(), i, 1}.Below(TICKETS) == number;
    if (winner)
        m_common.mailbox.Post(*winner, "guild_lottery", {guild.name(), guild.last_winning_ticket()},
                              std::vector<Reward>(guild.prizes().begin(), guild.prizes().end()));
    // Only after the letter, which takes its rewards from the pool.
    if (isWon) guild.clear_prizes();
}

}  // namespace server
