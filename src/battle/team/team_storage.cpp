/*
 * Carries the hero teams between the model and two outside forms: database rows through Save and
 * Load, the backup record through Write and Read. Empty slots are left out on the way out, so the
 * way in starts from empty teams and fills in what it finds. Both ways in share the functions that
 * put a hero on his place, which take slots counted from 0 and log one that no team has.
 * STORED_TEAMS bundles the four functions for callers such as the team editors.
 */
#include "app/fixed_rules.h"
#include "engine/base/log.h"
#include "player/stored_feature.h"
#include "player/stored_rows.h"
#include "proto/user_record.pb.h"
#include "storage/rows/hero_rows.h"

// The teams of stages and of the tournament. The database counts their slots from 1, the backup from 0; both
// put the second stage team behind the first one.
namespace game {
namespace {

using Torvane::Game::PBUserModel;
using Team = Formation<std::string>;

// Also the distance between the two stage teams in stored numbers, so another value would move
// heroes that are already stored to other places.
constexpr int SLOTS = 6;

// The second team's slot 2 becomes row 7 + 2 = 9. A team that isn't set adds nothing.
template <class Row>
void AddRows(const std::optional<Team>& team, int firstOrder, std::vector<Row>& rows) {
    for (int slot = 0; team && slot < team->Capacity(); ++slot)
        if (!(*team)[slot].empty()) rows.push_back({firstOrder + slot, (*team)[slot]});
}

// Here the second team's slot 2 becomes 6 + 2 = 8.
template <class Records>
void AddRecords(const std::optional<Team>& team, int firstOrder, Records* records) {
    for (int slot = 0; team && slot < team->Capacity(); ++slot) {
        if ((*team)[slot].empty()) continue;
        auto* record = records->Add();
        record->set_slot_order(firstOrder + slot);
        record->set_hero_id((*team)[slot]);
    }
}

// Puts a hero where the first team, and then the second, has this slot; counted from 0.
void PutIntoStageTeams(UserModel& model, int slot, const std::string& heroId) {
    // Heroes of the second team are dropped without a word until its difficulty is unlocked, so
    // unlockedMaxDifficulty must be in the model before the teams are read.
    if (slot >= SLOTS && model.unlockedMaxDifficulty < FixedRules::SECOND_TEAM_DIFFICULTY) return;
    // Both optionals are dereferenced, so the caller must have created the teams first, as Load
    // and Read do.
    const bool isPlaced = slot < SLOTS ? model.heroFormation->Set(heroId, slot)
                                       : model.heroFormation2->Set(heroId, slot - SLOTS);
    if (!isPlaced) engine::LogWarning("no stage team has a slot " + std::to_string(slot));
}

void PutIntoTournamentTeam(UserModel& model, int slot, const std::string& heroId) {
    if (!model.tournamentHeroFormation->Set(heroId, slot))
        engine::LogWarning("the tournament team has no slot " + std::to_string(slot));
}

void Save(const UserModel& model) {
    std::vector<DBHeroFormation> stageRows;
    AddRows(model.heroFormation, 1, stageRows);
    AddRows(model.heroFormation2, 1 + SLOTS, stageRows);
    // The two stage teams share one table and are replaced together, on the condition that the
    // first is set.
    if (model.heroFormation) ReplaceRows(model, stageRows);
    std::vector<DBTournamentHeroFormation> tournamentRows;
    AddRows(model.tournamentHeroFormation, 1, tournamentRows);
    if (model.tournamentHeroFormation) ReplaceRows(model, tournamentRows);
}

void Load(UserModel& model, UserRows& rows) {
    // Without rows the teams stay as they were, which lets an unset team remain unset and get its
    // defaults elsewhere.
    if (const auto stageRows = rows.All<DBHeroFormation>(); !stageRows.empty()) {
        // Both are created even if the rows belong to one of them, since PutIntoStageTeams may
        // reach for either.
        model.heroFormation = model.heroFormation2 = Team(SLOTS);
        // Row 7 becomes slot 6 here, which is slot 0 of the second team.
        for (const auto& row : stageRows) PutIntoStageTeams(model, row.slotOrder - 1, row.heroId);
    }
    if (const auto tournamentRows = rows.All<DBTournamentHeroFormation>(); !tournamentRows.empty()) {
        model.tournamentHeroFormation = Team(SLOTS);
        for (const auto& row : tournamentRows) PutIntoTournamentTeam(model, row.slotOrder - 1, row.heroId);
    }
}

void Write(const UserModel& model, PBUserModel& record) {
    AddRecords(model.heroFormation, 0, record.mutable_hero_formation());
    AddRecords(model.heroFormation2, SLOTS, record.mutable_hero_formation());
    AddRecords(model.tournamentHeroFormation, 0, record.mutable_tournament_hero_formation());
}

void Read(const PBUserModel& record, UserModel& model) {
    // Unlike Load, this replaces all three teams even when the record holds no heroes.
    model.heroFormation = model.heroFormation2 = model.tournamentHeroFormation = Team(SLOTS);
    for (const auto& slot : record.hero_formation())
        PutIntoStageTeams(model, slot.slot_order(), slot.hero_id());
    for (const auto& slot : record.tournament_hero_formation())
        PutIntoTournamentTeam(model, slot.slot_order(), slot.hero_id());
}

}  // namespace

const StoredFeature STORED_TEAMS{.save = &Save, .load = &Load, .write = &Write, .read = &Read};

}  // namespace game
