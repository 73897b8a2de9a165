#include "battles/battle_mirror.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "battle/engine/commands/battle_commands.h"

namespace battles {

using namespace game;

namespace {

// Nobody sees less than no health.
double Seen(double health) { return std::max(0.0, health); }

}  // namespace

BattleMirror::BattleMirror(BattleField& battle) : m_battle(battle) {
    for (const ActorMap* side : {&battle.UserFormations(), &battle.EnemyFormations()})
        for (const BaseActorModel* actor : *side) m_health[actor->GetID()] = Seen(actor->GetCurrentHP());
}

void BattleMirror::Watch(const CommandPackage& package) {
    for (const auto& command : package.commands) {
        if (!command->GetExecutor()) continue;
        const int32_t id = command->GetExecutor()->GetID();
        const auto standing = m_health.find(id);
        if (standing == m_health.end()) continue;
        if (command->GetCommandID() == CommandID::Die)
            m_health.erase(standing);
        else if (const auto* health = dynamic_cast<const HealthCommand*>(command.get()))
            standing->second = Seen(health->CurrentHP);
        else if (const auto* shield = dynamic_cast<const ShieldDamageCommand*>(command.get()))
            standing->second = Seen(shield->CurrentHP);
    }
}

std::string BattleMirror::Compare() {
    size_t count = 0;
    for (const ActorMap* side : {&m_battle.UserFormations(), &m_battle.EnemyFormations()}) {
        for (const BaseActorModel* actor : *side) {
            ++count;
            const auto seen = m_health.find(actor->GetID());
            if (seen == m_health.end()) return fmt::format("{} stands, but was seen to fall", actor->GetID());
            if (!std::isfinite(actor->GetCurrentHP()))
                return fmt::format("the health of {} is no number", actor->GetID());
            if (seen->second != Seen(actor->GetCurrentHP()))
                return fmt::format("{} has {} health, but {} was seen", actor->GetID(), actor->GetCurrentHP(),
                                   seen->second);
        }
    }
    return count == m_health.size() ? "" : "somebody fell unseen";
}

}  // namespace battles
