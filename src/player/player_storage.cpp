#include "account/social_accounts.h"
#include "player/flag_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "player/timer_record_model.h"
#include "proto/player_records.pb.h"
#include "proto/user_record.pb.h"
#include "storage/record_copy.h"
#include "storage/rows/player_rows.h"
#include "storage/rows/settings_rows.h"

// What the player has of no feature: his wallet, his timers, his flags, and who he is.
namespace game {
namespace {

using Torvane::Game::PBTimerRecordModel;
using Torvane::Game::PBUserModel;

const RecordCopy<DBTimerRecordModel, PBTimerRecordModel> TIMER_RECORD;

}  // namespace

const StoredFeature STORED_WALLET{
    .save =
        [](const UserModel& model) {
            std::vector<DBCurrencyQuantity> rows;
            for (const int32_t type : model.currencyProperty.types())
                rows.push_back(model.currencyProperty.Find(type)->ToDBModel());
            (void)DBController::UpdateOrInsertAll(model.Id, rows);
        },
    .load =
        [](UserModel& model, UserRows& rows) {
            for (const auto& row : rows.All<DBCurrencyQuantity>())
                model.currencyProperty.Set(row.currencyId, CurrencyQuantity(row));
        },
    .write =
        [](const UserModel& model, PBUserModel& record) {
            *record.mutable_currency_property() = model.currencyProperty.ConvertToProtoBuffer();
        },
    .read =
        [](const PBUserModel& record, UserModel& model) {
            model.currencyProperty.ParseFromProtoBuffer(record.currency_property());
        }};

const StoredFeature STORED_TIMERS{
    .save = [](const UserModel& model) { SaveRows(model, model.timerRecords); },
    .load =
        [](UserModel& model, UserRows& rows) {
            for (const auto& row : rows.All<DBTimerRecordModel>())
                model.timerRecords[row.type] = std::make_shared<TimerRecordModel>(row);
        },
    .write =
        [](const UserModel& model, PBUserModel& record) {
            for (const auto& [type, timer] : model.timerRecords) {
                auto* entry = record.add_timer_recoards();
                entry->set_key(type);
                *entry->mutable_value() = TIMER_RECORD.ToRecord(*timer);
            }
        },
    .read =
        [](const PBUserModel& record, UserModel& model) {
            model.timerRecords.clear();
            for (const auto& entry : record.timer_recoards())
                model.timerRecords[entry.key()] =
                    std::make_shared<TimerRecordModel>(TIMER_RECORD.ToRow(entry.value()));
        }};

const StoredFeature STORED_FLAGS{
    .save = [](const UserModel& model) { SaveRow(model, model.flagModel); },
    .load =
        [](UserModel& model, UserRows& rows) {
            if (const auto row = rows.First<DBFlagModel>()) model.flagModel = FlagModel(*row);
        },
    .write =
        [](const UserModel& model, PBUserModel& record) {
            *record.mutable_flag_model() = model.flagModel.ConvertToProtoBuffer();
        },
    .read = [](const PBUserModel& record,
               UserModel& model) { model.flagModel.ParseFromProtoBuffer(record.flag_model()); }};

// His avatars and his accounts of other networks.
const StoredFeature STORED_PROFILE{
    .save =
        [](const UserModel& model) {
            std::vector<DBPlayerAvataModel> avatars;
            for (const int32_t id : model.PlayerOwnedAvatas)
                avatars.push_back(DBPlayerAvataModel::ConvertToDBModel(int32_t(avatars.size()), id));
            (void)DBController::UpdateOrInsertAll(model.Id, avatars);
            SaveRows(model, model.SocialProfiles);
        },
    .load =
        [](UserModel& model, UserRows& rows) {
            for (const auto& row : rows.All<DBPlayerAvataModel>())
                model.PlayerOwnedAvatas.push_back(row.AvataId);
            LoadList<DBUserSocialProfileModel>(model.SocialProfiles, rows);
        },
    .write =
        [](const UserModel& model, PBUserModel& record) {
            record.mutable_playeravataids()->Assign(model.PlayerOwnedAvatas.begin(),
                                                    model.PlayerOwnedAvatas.end());
            WriteRecords(model.SocialProfiles, record.mutable_user_social_profiles());
            WriteRecords(model.BindedSNSUsers, record.mutable_bind_sns_users());
            for (const SNSPlatform platform : model.BindedSNSPlantforms)
                record.add_bind_platform(int32_t(platform));
        },
    .read =
        [](const PBUserModel& record, UserModel& model) {
            model.PlayerOwnedAvatas.assign(record.playeravataids().begin(), record.playeravataids().end());
            ReadRecords(record.user_social_profiles(), model.SocialProfiles);
            ReadRecords(record.bind_sns_users(), model.BindedSNSUsers);
            model.BindedSNSPlantforms.clear();
            for (const int32_t platform : record.bind_platform())
                model.BindedSNSPlantforms.push_back(SNSPlatform(platform));
        }};

}  // namespace game
