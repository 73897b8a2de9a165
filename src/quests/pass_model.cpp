#include "quests/pass_model.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/date_time_util.h"
#include "engine/base/text_values.h"
#include "proto/quests_config.pb.h"
#include "proto/quests_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"
#include "storage/rows/quest_rows.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr int32_t FREE = 1, VIP = 2;

const RecordCopy<DBPassModel, PBPassModel> PASS_RECORD({{"Id", ""}});

DateTime ReadTime(const std::string& text) { return DateTime::ParseOrMin(text).WithKind(DateTimeKind::Utc); }

std::string StringifyRewards(const OrderedMap<int32_t, int32_t>& rewards) {
    std::string text;
    for (const auto& [level, flags] : rewards)
        text += fmt::format("{}{}:{}", text.empty() ? "" : ",", level, flags);
    return text;
}

// Pieces that say something else are skipped.
OrderedMap<int32_t, int32_t> ParseRewards(const std::string& text) {
    OrderedMap<int32_t, int32_t> rewards;
    for (const std::string_view piece : engine::Split(text, ',')) {
        const auto parts = engine::Split(piece, ':');
        if (parts.size() != 2) continue;
        const auto level = engine::ReadNumber<int32_t>(parts[0]),
                   flags = engine::ReadNumber<int32_t>(parts[1]);
        if (level && flags) rewards[*level] = *flags & (FREE | VIP);
    }
    return rewards;
}

int32_t GetGroupIndex(int32_t userLevel) {
    int32_t index = 0;
    for (int32_t i = 0; i < int32_t(std::size(PassDefines::GROUP_LEVEL_LIMIT)); ++i)
        if (userLevel >= PassDefines::GROUP_LEVEL_LIMIT[i]) index = i;
    return index;
}

}  // namespace

PassModel::PassModel(const DBPassModel& row)
    : SeasonId(row.seasonId),
      GroupId(row.groupId),
      StartTime(ReadTime(row.startTime)),
      EndTime(ReadTime(row.endTime)),
      SyncTime(ReadTime(row.syncTime)),
      Point(row.point),
      IsVip(row.isVip),
      Rewards(ParseRewards(row.rewards)) {}
PassModel::PassModel(const PBPassModel& record) : PassModel(PASS_RECORD.ToRow(record)) {}

DBPassModel PassModel::ToDBModel() const {
    return {.seasonId = SeasonId,
            .groupId = GroupId,
            .startTime = AppClock::FormatDateTimeToString(StartTime),
            .endTime = AppClock::FormatDateTimeToString(EndTime),
            .syncTime = AppClock::FormatDateTimeToString(SyncTime),
            .point = Point,
            .isVip = IsVip,
            .rewards = StringifyRewards(Rewards)};
}
PBPassModel PassModel::ConvertToProtoBuffer() const { return PASS_RECORD.ToRecord(ToDBModel()); }

int32_t PassModel::Level() const {
    return std::min(Point / PassDefines::PER_LEVEL_POINT, PassDefines::MAX_LEVEL);
}
int32_t PassModel::Exp() const {
    return Level() >= PassDefines::MAX_LEVEL ? 0 : Point % PassDefines::PER_LEVEL_POINT;
}

bool PassModel::IsValid() const {
    const DateTime now = AppClock::UtcNow();
    return AllowEnter() && StartTime < now && now < EndTime;
}

std::vector<const PBSeasonpassRewardConfig*> PassModel::GetRewardConfigs() const {
    std::vector<const PBSeasonpassRewardConfig*> rows;
    for (const auto& row : GetAllConfigs<PBSeasonpassRewardConfig>())
        if (GroupId > 0 && row.rewardgroupid() == GroupId) rows.push_back(&row);
    std::ranges::sort(rows, {}, [](const auto* row) { return row->rewardid(); });
    return rows;
}

const PBSeasonpassRewardConfig* PassModel::GetRewardConfig(int32_t level) const {
    const auto rows = GetRewardConfigs();
    return level >= 1 && level <= int32_t(rows.size()) ? rows[size_t(level) - 1] : nullptr;
}

bool PassModel::IsRewardClaimed(int32_t level, bool isVip) const {
    const int32_t* flags = Rewards.Find(level);
    return flags && (*flags & (isVip ? VIP : FREE)) != 0;
}
void PassModel::ClaimReward(int32_t level, bool isVip) { Rewards[level] |= isVip ? VIP : FREE; }

void PassModel::ResetPass(const PBSeasonpassConfig& season, int32_t userLevel) {
    *this = {};
    SeasonId = season.seasonpassid();
    GroupId = Column(season.rewardgroupids()).Get(GetGroupIndex(userLevel));
    StartTime = DateTimeUtil::ParseToLocalDate(season.starttime());
    EndTime = DateTimeUtil::ParseToLocalDate(season.endtime());
}

}  // namespace game
