/*
 * Moves a player's quests, newcomer gifts and season pass between memory and two stored forms:
 * rows, through Save and Load, and a protobuf record, through Write and Read. STORED_QUESTS hands
 * the four functions out as one feature. Both ways in empty the quest dictionary and refill it
 * through Hold, so a player looks the same in memory whichever form he came from.
 */
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"
#include "quests/newcomer_rewards.h"
#include "quests/pass_model.h"
#include "quests/quest_model.h"
#include "storage/rows/quest_rows.h"

namespace game {
namespace {

using Torvane::Game::PBUserModel;

// A quest that the tables no longer know stands under 0.
void Hold(UserModel& model, const std::shared_ptr<QuestModel>& quest) {
    // Filed by condition first and by id second; a later quest with the same pair replaces the
    // earlier one.
    model.QuestDictionary[quest->GetCondition()][quest->ID()] = quest;
}

void Save(const UserModel& model) {
    const SaveScope scope(model.Id);
    for (const auto& [condition, quests] : model.QuestDictionary) SaveRows(model, quests);
    SaveRows(model, model.newbeeRewards);
    // A pass whose SeasonId is 0 gets no row.
    const bool hasSeason = model.passModel && model.passModel->SeasonId > 0;
    if (hasSeason) SaveRow(model, *model.passModel);
}

void Load(UserModel& model, UserRows& rows) {
    model.QuestDictionary.clear();
    for (const DBQuestModel& row : rows.All<DBQuestModel>()) Hold(model, std::make_shared<QuestModel>(row));
    LoadList<DBNewbeeRewardModel>(model.newbeeRewards, rows);
    // Without a row, the model keeps the pass that it had.
    if (const auto pass = rows.First<DBPassModel>()) model.passModel = std::make_shared<PassModel>(*pass);
}

void Write(const UserModel& model, PBUserModel& record) {
    for (const auto& [condition, quests] : model.QuestDictionary) {
        for (const auto& [id, quest] : quests) {
            auto* entry = record.add_quest_dictionary();
            // The condition isn't written, since Hold asks the quest for it again on reading.
            entry->set_key(id);
            *entry->mutable_value() = quest->ConvertToProtoBuffer();
        }
    }
    WriteRecords(model.newbeeRewards, record.mutable_newbee_rewards());
    if (model.passModel) *record.mutable_pass_model() = model.passModel->ConvertToProtoBuffer();
}

void Read(const PBUserModel& record, UserModel& model) {
    model.QuestDictionary.clear();
    for (const auto& entry : record.quest_dictionary())
        Hold(model, std::make_shared<QuestModel>(entry.value()));
    ReadRecords(record.newbee_rewards(), model.newbeeRewards);
    if (record.has_pass_model()) model.passModel = std::make_shared<PassModel>(record.pass_model());
}

}  // namespace

const StoredFeature STORED_QUESTS{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
