#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "player/user_model.h"
#include "storage/db_controller.h"

namespace game {

// The rows of one player's file, for loading his model. An error doesn't interrupt whoever reads: it ends the
// whole load, which asks for it at the end.
class UserRows {
  public:
    explicit UserRows(std::string userId) : m_userId(std::move(userId)) {}

    template <class Row>
    std::vector<Row> All(const std::string& clause = "") {
        auto rows = DBController::Query<Row>(m_userId, clause);
        if (rows) return *std::move(rows);
        if (m_outcome) m_outcome = rows.GetError();
        return {};
    }
    template <class Row>
    std::optional<Row> First() {
        std::vector<Row> rows = All<Row>("LIMIT 1");
        return rows.empty() ? std::optional<Row>() : std::optional<Row>(std::move(rows.front()));
    }

    const engine::Result<void>& GetOutcome() const { return m_outcome; }

  private:
    std::string m_userId;
    engine::Result<void> m_outcome;
};

// Makes the feature's models from its stored rows, in their order.
template <class Row, class Model>
void LoadList(UserModel::List<Model>& models, UserRows& rows) {
    models.clear();
    for (const Row& row : rows.All<Row>()) models.push_back(std::make_shared<Model>(row));
}

// Sets those models apart that this version's tables don't know: they are kept, but take no part in the game.
template <class Model>
void SetUnknownApart(UserModel::List<Model>& models, UserModel::List<Model>& unknown) {
    const auto rest =
        std::ranges::stable_partition(models, [](const auto& model) { return model->IsKnown(); });
    unknown.assign(rest.begin(), rest.end());
    models.erase(rest.begin(), rest.end());
}

// --- Saving. Models have ToDBModel(), which gives their row. A save that fails is told in the log, and the
// next one writes everything (see storage/save_scope.h).
template <class Model>
void SaveRow(const UserModel& user, const Model& model) {
    (void)DBController::UpdateOrInsert(user.Id, model.ToDBModel());
}
template <class Model>
void DeleteRow(const UserModel& user, const Model& model) {
    (void)DBController::Delete(user.Id, model.ToDBModel());
}
// All of a list. Rows of what has left the list stay until they are deleted.
template <class Model>
void SaveRows(const UserModel& user, const UserModel::List<Model>& models) {
    std::vector<std::remove_cvref_t<decltype(std::declval<Model>().ToDBModel())>> rows;
    rows.reserve(models.size());
    for (const auto& model : models) rows.push_back(model->ToDBModel());
    (void)DBController::UpdateOrInsertAll(user.Id, rows);
}
template <class Key, class Model>
void SaveRows(const UserModel& user, const OrderedMap<Key, std::shared_ptr<Model>>& models) {
    UserModel::List<Model> list;
    for (const auto& [key, model] : models) list.push_back(model);
    SaveRows(user, list);
}
// Writes these rows in place of all that the table held.
template <class Row>
void ReplaceRows(const UserModel& user, const std::vector<Row>& rows) {
    const SaveScope scope(user.Id);
    (void)DBController::DeleteAll<Row>(user.Id);
    (void)DBController::UpdateOrInsertAll(user.Id, rows);
}

// --- The backup's lists. Models have ConvertToProtoBuffer(), and can be made from its record.
template <class Model, class Records>
void WriteRecords(const UserModel::List<Model>& models, Records* records) {
    for (const auto& model : models) *records->Add() = model->ConvertToProtoBuffer();
}
template <class Model, class Records>
void ReadRecords(const Records& records, UserModel::List<Model>& models) {
    models.clear();
    for (const auto& record : records) models.push_back(std::make_shared<Model>(record));
}

}  // namespace game
