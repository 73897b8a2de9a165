#include "analytics/analytics_flags.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"
#include "storage/rows/player_rows.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

void Save(const UserModel& model) {
    std::vector<DBAnalyticsModel> rows;
    for (const auto& [event, isTold] : model.analyticsFlags)
        rows.push_back({.Id = uint32_t(rows.size()), .flagType = event, .flagValue = isTold});
    (void)DBController::UpdateOrInsertAll(model.Id, rows);
}

void Load(UserModel& model, UserRows& rows) {
    model.analyticsFlags.clear();
    for (const auto& row : rows.All<DBAnalyticsModel>()) model.analyticsFlags[row.flagType] = row.flagValue;
}

// Backups have the names of the events.
void Write(const UserModel& model, PBUserModel& record) {
    for (const auto& [event, isTold] : model.analyticsFlags) {
        auto& mark = *record.mutable_analytics_model()->add_flags();
        mark.set_tag(std::string(EnumExtension::ToNameString(AnalyticsFlags(event))));
        mark.set_flag(isTold);
    }
}

void Read(const PBUserModel& record, UserModel& model) {
    model.analyticsFlags.clear();
    for (const auto& mark : record.analytics_model().flags()) {
        AnalyticsFlags event{};
        if (EnumExtension::TryParse(mark.tag(), event)) model.analyticsFlags[int32_t(event)] = mark.flag();
    }
}

}  // namespace

const StoredFeature STORED_ANALYTICS{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
