/*
 * Carries the runes and mines of a player between the model, the rows of the local storage and the
 * user record. Both ways in, Load and Read, gather the runes into one list and leave it to SortIn
 * to split them, so belongHero decides where a rune goes and not the list it came from. Save and
 * Write put out the unknown runes too, so that they aren't lost.
 */
#include <fmt/format.h>

#include "engine/base/log.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/runes_records.pb.h"
#include "proto/user_record.pb.h"
#include "runes/rune_model.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;
using Runes = UserModel::List<RuneModel>;

// On heroes, in the bag, or apart, when this version doesn't know them.
void SortIn(UserModel& model, Runes runes) {
    SetUnknownApart(runes, model.UnknownRunes);
    for (const auto& rune : model.UnknownRunes)
        engine::LogWarning(fmt::format("rune {} of kind {} is left out", rune->id, rune->configId));
    model.equipingRuneModels.clear();
    model.otherRuneModels.clear();
    for (const auto& rune : runes)
        (rune->belongHero ? model.equipingRuneModels : model.otherRuneModels).push_back(rune);
}

void Save(const UserModel& model) {
    SaveRows(model, model.equipingRuneModels);
    SaveRows(model, model.otherRuneModels);
    SaveRows(model, model.UnknownRunes);
    SaveRows(model, model.miningModels);
}

void Load(UserModel& model, UserRows& rows) {
    Runes runes;
    LoadList<DBRuneModel>(runes, rows);
    SortIn(model, runes);
    LoadList<DBMiningModel>(model.miningModels, rows);
}

void Write(const UserModel& model, PBUserModel& record) {
    WriteRecords(model.equipingRuneModels, record.mutable_equiping_rune_models());
    WriteRecords(model.otherRuneModels, record.mutable_other_rune_models());
    // Unknown runes share the list of those in the bag; Read finds them there and SortIn sets them
    // apart again.
    WriteRecords(model.UnknownRunes, record.mutable_other_rune_models());
    WriteRecords(model.miningModels, record.mutable_mining_models());
}

void Read(const PBUserModel& record, UserModel& model) {
    Runes worn, runes;
    ReadRecords(record.equiping_rune_models(), worn);
    ReadRecords(record.other_rune_models(), runes);
    // Worn runes go in front, and SortIn keeps this order within its lists.
    runes.insert(runes.begin(), worn.begin(), worn.end());
    SortIn(model, runes);
    ReadRecords(record.mining_models(), model.miningModels);
}

}  // namespace

const StoredFeature STORED_RUNES{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
