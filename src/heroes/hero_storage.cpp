/*
 * Stores and restores a player's heroes in two forms, as rows and as part of a PBUserModel record.
 * Both ways of reading fill OwnedHeros and then sort out what the tables don't know; both ways of
 * writing put out known and unknown heroes.
 */
#include <algorithm>

#include "gear/gear_model.h"
#include "heroes/hero_model.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/heroes_records.pb.h"
#include "proto/user_record.pb.h"
#include "storage/rows/hero_rows.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

// Heroes and worn pieces without a row in the tables wait for better times.
void SortOut(UserModel& model) {
    // Comes first, so that the loop goes only through the heroes who stay.
    SetUnknownApart(model.OwnedHeros, model.UnknownHeros);
    for (const auto& hero : model.OwnedHeros)
        std::ranges::move(hero->Gears.RemoveUnknownGears(), std::back_inserter(model.UnknownGears));
}

void Save(const UserModel& model) {
    SaveRows(model, model.OwnedHeros);
    SaveRows(model, model.UnknownHeros);
}

void Load(UserModel& model, UserRows& rows) {
    LoadList<DBHeroModel>(model.OwnedHeros, rows);
    SortOut(model);
}

void Write(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.OwnedHeros, record.mutable_owned_heros());
    // Goes into the same field as the known heroes, so Read sorts them all afresh.
    WriteRecords(model.UnknownHeros, record.mutable_owned_heros());
}

void Read(const PBUserModel& record, UserModel& model) {
    ReadRecords(record.owned_heros(), model.OwnedHeros);
    SortOut(model);
}

}  // namespace

const StoredFeature STORED_HEROES{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
