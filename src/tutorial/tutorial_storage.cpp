#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"
#include "tutorial/tutorial_model.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

void Begin(UserModel& model) { model.tutorialModel = std::make_shared<TutorialModel>(); }
void Save(const UserModel& model) { SaveRow(model, *model.tutorialModel); }
void Load(UserModel& model, UserRows& rows) {
    if (const auto row = rows.First<DBTutorialModel>()) *model.tutorialModel = TutorialModel(*row);
}
void Write(const UserModel& model, PBUserModel& record) {
    *record.mutable_tutorial_model() = model.tutorialModel->ConvertToProtoBuffer();
}
void Read(const PBUserModel& record, UserModel& model) {
    if (record.has_tutorial_model()) *model.tutorialModel = TutorialModel(record.tutorial_model());
}

}  // namespace

const StoredFeature STORED_TUTORIAL{&Begin, &Save, &Load, &Write, &Read};

}  // namespace game
