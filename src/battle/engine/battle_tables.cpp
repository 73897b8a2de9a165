/*
 * Each overload keys a row by its own id, so adding the same key again replaces the earlier entry.
 */
#include "battle/engine/battle_tables.h"

#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "storage/column.h"

namespace game {

void BattleTables::Add(const Torvane::Game::PBAttributeMapConfig& row) {
    // The id indexes a fixed array of 300, so a row outside 0 to 299 is skipped.
    if (row.attributeid() < 0 || row.attributeid() >= int32_t(m_buffAttributes.size())) return;
    const Column ids(row.buffattributeparameter());
    m_buffAttributes[size_t(row.attributeid())] = {ids.Get(0), ids.Get(1), true};
}

void BattleTables::Add(const Torvane::Game::PBBuffTypeConfig& row) {
    m_coexistLimits[row.bufffirsttypeid()] = row.coexistnumlimit();
}

void BattleTables::Add(const Torvane::Game::PBActionConfig& row) { m_actions[row.actionid()] = &row; }

}  // namespace game
