#include "tournament/season_models.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "player/reward.h"
#include "proto/tournament_records.pb.h"
#include "proto/wallet_records.pb.h"

namespace game {

using namespace Torvane::Game;

TournamentBracketConfigModel::TournamentBracketConfigModel(const PBServerSeasonBracketConfigModel& record)
    : bracketID(record.bracketid()), startPower(record.startpower()), endPower(record.endpower()) {}

TournamentSeasonConfigModel::TournamentSeasonConfigModel(const PBServerSeasonConfigModel& record)
    : seasonID(record.seasonid()),
      serverID(record.serverid()),
      startTime(DateTime::ParseOrMin(record.starttime())),
      endTime(DateTime::ParseOrMin(record.endtime())),
      bracketList(record.brackets().begin(), record.brackets().end()) {}

TournamentRecordModel::TournamentRecordModel(const PBServerSeasonRecordModel& record)
    : attacker(record.attacker()),
      defender(record.defender()),
      attackScoreChange(record.attackscorechange()),
      defenseScoreChange(record.defenderscorechange()),
      date(DateTime::ParseOrMin(record.date())),
      serverID(record.serverid()) {}

TournamentRewardModel::TournamentRewardModel(const PBServerSeasonRewardModel& record)
    : startRank(record.startrank()), endRank(record.endrank()) {
    constexpr double MOST_PIECES = 100;  // each is shown on its own
    for (const PBServerRewardModel& reward : record.rewards()) {
        const auto id = engine::ReadNumber<int32_t>(reward.itemid());
        const auto quantity = engine::ReadNumber<double>(reward.quantity());
        if (!id || !quantity) {
            engine::LogWarning("a reward of the tournament can't be read");
            continue;
        }
        const auto addPieces = [&](std::vector<int32_t>& ids) {
            ids.insert(ids.end(), size_t(std::ceil(std::clamp(*quantity, 0.0, MOST_PIECES))), *id);
        };
        if (reward.type() == RewardTypeIdentifies::CURRENCY_TYPE) currencys[*id] += *quantity;
        if (reward.type() == RewardTypeIdentifies::GEAR_TYPE) addPieces(gears);
        if (reward.type() == RewardTypeIdentifies::HERO_TYPE) addPieces(heros);
        if (reward.type() == RewardTypeIdentifies::SKIN_TYPE) addPieces(skins);
    }
}

}  // namespace game
