#include "settings/setting_model.h"

#include <nlohmann/json.hpp>

#include "app/enum_extension.h"
#include "engine/base/log.h"
#include "engine/base/text_values.h"
#include "proto/health_config.pb.h"
#include "proto/settings_records.pb.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using Torvane::Game::PBHealthAwardConfig;
using Torvane::Game::PBSettingModel;
using Switches = OrderedMap<int32_t, bool>;

const RecordCopy<DBSettingModel, PBSettingModel> SETTING_RECORD(
    {{"ID", ""}, {"isEnableDailyHealthNotificationsJsonString", "is_enable_daily_health_json_string"}});

std::string WriteSwitches(const Switches& switches) {
    nlohmann::ordered_json object = nlohmann::ordered_json::object();
    for (const auto& [quest, isOn] : switches) object[std::to_string(quest)] = isOn;
    return object.dump();
}

// Nothing when the text was written before there were such reminders, or is damaged.
std::optional<Switches> ReadSwitches(const std::string& text) {
    const auto object = nlohmann::ordered_json::parse(text, nullptr, false);
    if (!object.is_object()) return {};
    Switches switches;
    for (const auto& [name, isOn] : object.items()) {
        const auto quest = engine::ReadNumber<int>(name);
        if (!quest || !isOn.is_boolean()) {
            engine::LogWarning("the reminders of daily health can't be read");
            return {};
        }
        switches[*quest] = isOn.get<bool>();
    }
    return switches;
}

}  // namespace

SettingModel::SettingModel() {
    isEnableShopRefreshNotification = true;
    isEnableTechnologyRefreshNotification = true;
    isEnableStepRefreshNotification = true;
    isEnablePowerFullNotification = true;
    EnergyTipsTimeNotification = STEP_REMINDER_HOUR;
    MergeNewNotificationSystem();
}

void SettingModel::MergeNewNotificationSystem() {
    isEnableMapRewardNotification = true;
    isEnableDailyQuestNotification = true;
    isEnableDailyHealthNotifications.clear();
    for (const PBHealthAwardConfig& quest : GetAllConfigs<PBHealthAwardConfig>())
        isEnableDailyHealthNotifications[quest.healthawardid()] = true;
}

DBSettingModel SettingModel::ToDBModel() const {
    DBSettingModel row = *this;
    row.BGM = EnumExtension::ToNameString(audio.BGM);
    row.BGMType = int32_t(audio.BGMType);
    row.SoundType = int32_t(audio.SoundType);
    row.isEnableDailyHealthNotificationsJsonString = WriteSwitches(isEnableDailyHealthNotifications);
    return row;
}

void SettingModel::Read(const DBSettingModel& row) {
    static_cast<DBSettingModel&>(*this) = row;
    audio = {EnumExtension::ToEnum(row.BGM, AudioType::RestInTheForst), VolumeType(row.BGMType),
             VolumeType(row.SoundType)};
    if (auto switches = ReadSwitches(row.isEnableDailyHealthNotificationsJsonString))
        isEnableDailyHealthNotifications = *std::move(switches);
    else
        MergeNewNotificationSystem();
}

PBSettingModel SettingModel::ConvertToProtoBuffer() const { return SETTING_RECORD.ToRecord(ToDBModel()); }

void SettingModel::ParseFromProtoBuffer(const PBSettingModel& record) { Read(SETTING_RECORD.ToRow(record)); }

}  // namespace game
