#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/settings_records.pb.h"
#include "proto/user_record.pb.h"
#include "settings/language_model.h"
#include "settings/setting_model.h"
#include "storage/record_copy.h"

namespace game {
namespace {

using Torvane::Game::PBLanguageModel;
using Torvane::Game::PBUserModel;

const RecordCopy<DBUserLanguageModel, PBLanguageModel> LANGUAGE_RECORD({{"tableID", ""}});

void Begin(UserModel& model) { model.Setting = std::make_shared<SettingModel>(); }

void Save(const UserModel& model) {
    SaveRow(model, *model.Setting);
    if (model.CurrentLanguage) SaveRow(model, *model.CurrentLanguage);
}

void Load(UserModel& model, UserRows& rows) {
    if (const auto row = rows.First<DBSettingModel>()) *model.Setting = SettingModel(*row);
    if (const auto row = rows.First<DBUserLanguageModel>())
        model.CurrentLanguage = std::make_shared<LanguageModel>(*row);
}

void Write(const UserModel& model, PBUserModel& record) {
    *record.mutable_setting_model() = model.Setting->ConvertToProtoBuffer();
    if (model.CurrentLanguage)
        *record.mutable_current_language() = LANGUAGE_RECORD.ToRecord(*model.CurrentLanguage);
}

void Read(const PBUserModel& record, UserModel& model) {
    model.Setting->ParseFromProtoBuffer(record.setting_model());
    if (record.has_current_language())
        model.CurrentLanguage =
            std::make_shared<LanguageModel>(LANGUAGE_RECORD.ToRow(record.current_language()));
}

}  // namespace

const StoredFeature STORED_SETTINGS{&Begin, &Save, &Load, &Write, &Read};

}  // namespace game
