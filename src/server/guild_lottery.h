#pragma once
#include <cstdint>

#include "server/common.h"
#include "server/rewards.h"
#include "server/world.h"

namespace marchlit::server {
class Guild;
}

namespace server {

// Each guild's lottery. A ticket draws a prize into the pool, and every Sunday night a number is drawn:
// whoever holds it gets the whole pool. The rivals buy tickets, too; how many, is worked out when somebody
// asks.
class GuildLottery {
  public:
    static constexpr int FROM_GUILD_LEVEL = 3;
    static constexpr int TICKETS = 1000;  // as many as three digits allow

    explicit GuildLottery(const Common& common) : m_common(common) {}

    // Draws a prize into the guild's pool.
    Reward AddPrize(marchlit::server::Guild& guild, uint64_t chance) const;
    // Works out what has happened until now.
    void WorkOut(marchlit::server::Guild& guild) const;

    int GetWeek() const;
    Time GetWeekEnd() const;

  private:
    // Ends a week. If nobody holds the winning number, the pool stays.
    void Draw(marchlit::server::Guild& guild) const;

    const Common& m_common;
};

}  // namespace server
