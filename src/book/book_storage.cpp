/*
 * Carries two id lists of the player, owned gear books and completed book quests, between the user
 * model and its two stores: database rows and the protobuf record. Save and Load are the pair for
 * the rows, Write and Read the pair for the record, and STORED_BOOK hands out all four as one
 * feature. Load and Read both replace what the model held.
 */
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"
#include "storage/rows/quest_rows.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;
using Ids = std::vector<int32_t>;

template <class Row>
void SaveIds(const UserModel& model, const Ids& ids) {
    std::vector<Row> rows;
    for (const int32_t id : ids) rows.push_back(Row::ConvertToDBModel(id));
    (void)DBController::UpdateOrInsertAll(model.Id, rows);
}

void Save(const UserModel& model) {
    SaveIds<DBGearBookModel>(model, model.OwnedGearBooks);
    SaveIds<DBBookQuestModel>(model, model.CompleteBookQuests);
}

void Load(UserModel& model, UserRows& rows) {
    model.OwnedGearBooks.clear();
    model.CompleteBookQuests.clear();
    for (const auto& row : rows.All<DBGearBookModel>()) model.OwnedGearBooks.push_back(row.BookId);
    for (const auto& row : rows.All<DBBookQuestModel>()) model.CompleteBookQuests.push_back(row.QuestId);
}

void Write(const UserModel& model, PBUserModel& record) {
    // Add appends, so ids that already stand in the record stay there, and a second call would
    // double them.
    record.mutable_gearbookids()->Add(model.OwnedGearBooks.begin(), model.OwnedGearBooks.end());
    record.mutable_bookquestids()->Add(model.CompleteBookQuests.begin(), model.CompleteBookQuests.end());
}

void Read(const PBUserModel& record, UserModel& model) {
    model.OwnedGearBooks.assign(record.gearbookids().begin(), record.gearbookids().end());
    model.CompleteBookQuests.assign(record.bookquestids().begin(), record.bookquestids().end());
}

}  // namespace

// The levels that were claimed stand in the player's own row.
const StoredFeature STORED_BOOK{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
