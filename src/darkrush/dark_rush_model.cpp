#include "darkrush/dark_rush_model.h"

#include <algorithm>

#include "app/app_clock.h"
#include "app/fixed_rules.h"
#include "app/guid.h"
#include "battle/team/teams.h"
#include "proto/darkrush_records.pb.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using namespace Torvane::Game;
using Places = std::vector<DBDarkRushHeroFormationModel>;
using Team = Formation<std::string>;

const RecordCopy<DBDarkRushModel, PBDarkRushModel> STAGE_RECORD(
    {{"historyRecoard", "history_record"}, {"currentChallengeTime", "current_challenge_times"}});
const RecordCopy<DBDarkRushHeroFormationModel, PBDarkRushHeroFormationModel> PLACE_RECORD;

Places ReadPlaces(const PBDarkRushModel& record) {
    Places places;
    for (const auto& place : record.formation_models()) {
        places.push_back(PLACE_RECORD.ToRow(place));
        places.back().stageID = record.stage_id();
    }
    return places;
}

}  // namespace

// -------------------------------------------------------------------------------------------------- one team

Team DarkRushGroupFormationModel::GetHeroFormation() const {
    Team team = Teams::AllocDefaultHeroFormation();
    for (const auto& place : formationModels) team.Set(place.heroId, place.slotOrder - 1);
    return team;
}

void DarkRushGroupFormationModel::SetHeroFormation(int32_t stageID, const Team& team) {
    for (int32_t slot = 1; slot <= team.Capacity(); ++slot) {
        auto place = std::ranges::find(formationModels, slot, &DBDarkRushHeroFormationModel::slotOrder);
        if (place == formationModels.end())
            place = formationModels.insert(
                place, {.id = NewGuid(), .stageID = stageID, .groupOrder = groupOrder, .slotOrder = slot});
        place->heroId = team[slot - 1];
    }
}

// ------------------------------------------------------------------------------------------------- the stage

DarkRushModel::DarkRushModel(int32_t aStageID, const Team& firstTeam) {
    stageID = aStageID;
    groupList.push_back({.groupOrder = 0});
    groupList.back().SetHeroFormation(stageID, firstTeam);
}

DarkRushModel::DarkRushModel(const DBDarkRushModel& row, const Places& places)
    : DBDarkRushModel(row), asyncTime(DateTime::ParseOrMin(row.asyncTime).WithKind(DateTimeKind::Utc)) {
    const int32_t mostTeams = int32_t(FixedRules::DARK_RUSH_OPEN_GROUP.size()) + 1;
    for (int32_t order = 0; order < std::clamp(row.openGroupNumber, 1, mostTeams); ++order) {
        DarkRushGroupFormationModel& group = groupList.emplace_back(order);
        std::ranges::copy_if(places, std::back_inserter(group.formationModels), [&](const auto& place) {
            return place.stageID == stageID && place.groupOrder == order && place.slotOrder > 0;
        });
    }
}

DarkRushModel::DarkRushModel(const PBDarkRushModel& record)
    : DarkRushModel(STAGE_RECORD.ToRow(record), ReadPlaces(record)) {}

DBDarkRushModel DarkRushModel::ToDBModel() const {
    DBDarkRushModel row = *this;
    row.asyncTime = AppClock::FormatDateTimeToString(asyncTime);
    row.openGroupNumber = int32_t(groupList.size());
    return row;
}

PBDarkRushModel DarkRushModel::ConvertToProtoBuffer() const {
    PBDarkRushModel record = STAGE_RECORD.ToRecord(ToDBModel());
    for (const auto& group : groupList)
        for (const auto& place : group.formationModels)
            *record.add_formation_models() = PLACE_RECORD.ToRecord(place);
    return record;
}

DarkRushGroupFormationModel* DarkRushModel::GetDarkRushGroupByGroupOrder(int32_t groupOrder) {
    const auto group = std::ranges::find(groupList, groupOrder, &DarkRushGroupFormationModel::groupOrder);
    return group == groupList.end() ? nullptr : &*group;
}

bool DarkRushModel::IsUsedInFormation(const std::string& heroID) const {
    return !heroID.empty() && std::ranges::any_of(groupList, [&](const auto& group) {
        return group.GetHeroFormation().Contains(heroID);
    });
}

int32_t DarkRushModel::GetPriceOfNextTry() const {
    const auto& prices = FixedRules::DARK_RUSH_SPEND_PAYED;
    const auto tries = size_t(std::max(currentChallengeTime, 0));
    return tries < prices.size() ? prices[tries] : -1;
}

void DarkRushModel::RefreshHistoryRecord(int32_t newRecord) {
    historyRecoard = std::max(historyRecoard, newRecord);
    int32_t order = 0;
    for (const int32_t record : FixedRules::DARK_RUSH_OPEN_GROUP) {
        ++order;
        if (historyRecoard < record || GetDarkRushGroupByGroupOrder(order)) continue;
        groupList.push_back({.groupOrder = order});
        groupList.back().SetHeroFormation(stageID, Teams::AllocDefaultHeroFormation());
    }
}

void DarkRushModel::BeginDay(int32_t aBuffID) {
    buffID = aBuffID;
    currentChallengeTime = 0;
    asyncTime = AppClock::UtcNow();
}

}  // namespace game
