#include "guild/views/guild_people.h"

#include <cmath>

#include "app/app_clock.h"
#include "app/texts.h"
#include "guild/guild_models.h"

namespace game {

std::string TellLastOnlineTime(const GuildSocialMemberModel& member) {
    const TimeSpan away = AppClock::UtcNow() - member.lastOnlineTime;
    const bool isLong = away.TotalDays() > 1;
    const double units = isLong ? away.TotalDays() : away.TotalHours();
    const std::string time =
        GetText(isLong ? "login.status.day" : "login.status.hour", int64_t(std::ceil(units)));
    return GetText("guild.memberList.lastOnlineTime", time);
}

}  // namespace game
