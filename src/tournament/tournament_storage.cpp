#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"
#include "storage/rows/adventure_rows.h"
#include "tournament/tournament_model.h"

namespace game {

const StoredFeature STORED_TOURNAMENT{
    .begin = [](UserModel& model) { model.tournamentModel = std::make_shared<TournamentModel>(); },
    .save = [](const UserModel& model) { SaveRow(model, *model.tournamentModel); },
    .load =
        [](UserModel& model, UserRows& rows) {
            if (const auto row = rows.First<DBTournamentModel>())
                model.tournamentModel = std::make_shared<TournamentModel>(*row);
        },
    .write =
        [](const UserModel& model, Torvane::Game::PBUserModel& record) {
            *record.mutable_tournament_model() = model.tournamentModel->ConvertToProtoBuffer();
        },
    .read =
        [](const Torvane::Game::PBUserModel& record, UserModel& model) {
            if (record.has_tournament_model())
                model.tournamentModel = std::make_shared<TournamentModel>(record.tournament_model());
        }};

}  // namespace game
