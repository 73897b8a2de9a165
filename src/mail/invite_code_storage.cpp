#include "mail/invite_code_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/invitations_records.pb.h"
#include "proto/user_record.pb.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

void Begin(UserModel& model) { model.inviteCodeModel = std::make_shared<InviteCodeModel>(); }

void Save(const UserModel& model) { SaveRow(model, *model.inviteCodeModel); }

void Load(UserModel& model, UserRows& rows) {
    if (const auto row = rows.First<DBInviteCodeModel>()) *model.inviteCodeModel = InviteCodeModel(*row);
}

void Write(const UserModel& model, PBUserModel& record) {
    *record.mutable_invitecodemodel() = model.inviteCodeModel->ConvertToProtoBuffer();
}

void Read(const PBUserModel& record, UserModel& model) {
    if (record.has_invitecodemodel()) *model.inviteCodeModel = InviteCodeModel(record.invitecodemodel());
}

}  // namespace

const StoredFeature STORED_INVITE_CODES{&Begin, &Save, &Load, &Write, &Read};

}  // namespace game
