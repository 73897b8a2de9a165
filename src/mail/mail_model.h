#pragma once
#include <string>
#include <vector>

#include "app/date_time.h"
#include "player/rewards.h"
#include "storage/rows/mail_rows.h"

namespace Torvane::Game {
class PBServerMailModel;
}

namespace game {

// A letter, as the player keeps it: with what it brings, or what a guild has to say.
struct MailModel : DBMailModel {
    enum class MailTypeEnum : int32_t { Reward = 0, KickOutGuild = 1, QuitGuild = 2, InviteGuild = 3 };

    explicit MailModel(const DBMailModel& row) : DBMailModel(row) {}
    explicit MailModel(const Torvane::Game::PBServerMailModel& record);
    const DBMailModel& ToDBModel() const { return *this; }

    // Reads the letter again in another language. True when it has changed.
    bool TakeWords(const Torvane::Game::PBServerMailModel& record);

    MailTypeEnum GetType() const;
    // In the player's language of today.
    std::string GetDate() const { return DateTime::FromBinary(dateBinary).ToShortDateString(); }
    std::vector<MailRewardModel> GetRewards() const;
    bool HasRewardsLeft() const { return !collected && !GetRewards().empty(); }
    // Letters are kept for 14 days.
    bool IsOldAt(DateTime moment) const;
};

}  // namespace game
