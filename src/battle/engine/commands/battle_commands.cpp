/*
 * Fills the commands with what they report and writes them out as text. Constructors copy numbers
 * such as health at once, so a command must be made after the change it tells of. ToText writes
 * the part common to all commands, then calls AddDetails, which appends to the same line. Actors
 * are held by pointer and asked for their ids only when the text is made, so they must still exist
 * then.
 */
#include "battle/engine/commands/battle_commands.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <iterator>

#include "app/enum_extension.h"
#include "battle/engine/actor_map.h"
#include "battle/engine/base_actor_model.h"
#include "battle/engine/buff_defines.h"
#include "battle/engine/damage_type.h"
#include "proto/battle_config.pb.h"

namespace game {
namespace {

// Appends to the line instead of building a new string, so the order of calls is the order of the
// text.
template <class... Args>
void Add(std::string& line, fmt::format_string<Args...> format, Args&&... args) {
    fmt::format_to(std::back_inserter(line), format, std::forward<Args>(args)...);
}

std::vector<int32_t> IdsOf(const std::vector<BaseActorModel*>& actors) {
    std::vector<int32_t> ids;
    for (const BaseActorModel* actor : actors) ids.push_back(actor->GetID());
    return ids;
}

}  // namespace

std::string IBaseCommand::ToText() const {
    std::string line(EnumExtension::ToNameString(id));
    // A command for the whole field has no executor, and its line goes on without an id.
    if (executor) Add(line, " {}", executor->GetID());
    if (isActive) line += " at once";
    AddDetails(line);
    return line;
}

// Damage and healing by buffs are shown at once, the other health commands wait. Only a beheading
// raises health below zero to 0; the others report it as it is.
HealthCommand::HealthCommand(CommandID id, const BaseActorModel& actor, double amount, int32_t damageType)
    : IBaseCommand(id, &actor, id == CommandID::BuffDamage || id == CommandID::BuffHeal),
      CurrentHP(id == CommandID::BeheadedKillDamage ? std::max(0.0, actor.GetCurrentHP())
                                                    : actor.GetCurrentHP()),
      MaxHP(actor.GetMaxHP()),
      amount(amount),
      damageType(damageType) {}

// The damage type alone is not enough: any other command with the dodge type still answers false.
bool HealthCommand::WasDodged() const {
    return id == CommandID::InterveneDamage && damageType == DAMAGE_TYPE_DODGE;
}

void HealthCommand::AddDetails(std::string& line) const {
    Add(line, ": {}, {} of {} left", amount, CurrentHP, MaxHP);
    // Type 0, the default, is left out.
    if (damageType) Add(line, ", type {}", damageType);
}

ShieldDamageCommand::ShieldDamageCommand(const BaseActorModel& actor, double damage, double received,
                                         bool isActive)
    : IBaseCommand(CommandID::ShieldDamage, &actor, isActive),
      CurrentHP(actor.GetCurrentHP()),
      MaxHP(actor.GetMaxHP()),
      m_absorbDamageCount(damage),
      m_receiveDamageCount(received) {}

// A hit that the shield held shows as -1 here, the value of HELD, not as 0. Of a damage of 50 with
// 20 through, the shield took 30.
void ShieldDamageCommand::AddDetails(std::string& line) const {
    Add(line, ": {}, through {}, {} of {} left", m_absorbDamageCount, m_receiveDamageCount, CurrentHP, MaxHP);
}

void AttackCommand::AddDetails(std::string& line) const { Add(line, ": {}", targets); }

void MoveCommand::AddDetails(std::string& line) const { Add(line, ": {}", targetID); }

void ActiveSkillCommand::AddDetails(std::string& line) const {
    Add(line, ": skill {} on {}", skill->activeskillid(), targets);
}

// The caster is written here because this command has no executor for ToText to name.
void ActiveSkillSelectCommand::AddDetails(std::string& line) const {
    Add(line, ": {} with skill {} on one of {}", actor->GetID(), skillConfig->activeskillid(), target);
}

void ActiveSkillEffectCommand::AddDetails(std::string& line) const {
    // The id is kept even when no row was found, so the text can still tell which action was asked
    // for.
    Add(line, ": {}{}", actionID, action ? "" : ", unknown");
}

void ColddownUpdateCommand::AddDetails(std::string& line) const {
    Add(line, ": {} in {} of {}", roleID, colddownIndex, colddownMax);
}

void BuffUpdateCommand::AddDetails(std::string& line) const {
    line += ":";
    // A minus marks a buff that is not enabled: 5 enabled and 7 not give ": 5 7-". Without buffs
    // only the colon remains.
    for (const BuffCellViewModel& cell : viewModel.ViewModels)
        Add(line, " {}{}", cell.buffConfig->buffid(), cell.isEnable ? "" : "-");
}

bool ActiveSkillBuffCommand::IsShieldBuff() const {
    return buffConfig->buffsecondtypeid() == BuffDefines::ATTACK_SHIELD;
}

void ActiveSkillBuffCommand::AddDetails(std::string& line) const {
    Add(line, ": {} from {}, now", buffConfig->buffid(), sourceActor->GetID());
    // The base adds the colon and all buffs of the target after "now", for instance ": 5 from 2,
    // now: 5 7-".
    BuffUpdateCommand::AddDetails(line);
}

void BuffDamageLinkCommand::AddDetails(std::string& line) const { Add(line, ": {}", linkIDList); }

void InterveneByOtherCommand::AddDetails(std::string& line) const {
    // The executor, already in the line, is the one protected; this id is the one who steps in.
    Add(line, ": {}", m_interveneActor->GetID());
}

void NewRoundUpdateCommand::AddDetails(std::string& line) const {
    Add(line, ": {}, {} against {}", RoundIndex, UserRoundInfo, EnemyRoundInfo);
}

// The list is taken when the command is made, so later changes to the map do not alter it. Inside
// the parentheses, actors means the parameter, not the member.
NextBracketCommand::NextBracketCommand(const ActorMap& actors, ActorGroup actorGroup)
    : IBaseCommand(CommandID::NextBracket, nullptr, true), actors(actors.All()), actorGroup(actorGroup) {}

void NextBracketCommand::AddDetails(std::string& line) const {
    Add(line, ": {} on side {}", IdsOf(actors), int32_t(actorGroup));
}

NextHeroRoundCommand::NextHeroRoundCommand(const ActorMap& heroes, const ActorMap& enemies)
    : IBaseCommand(CommandID::NextHeroRound, nullptr, true),
      heroList(heroes.All()),
      enemyList(enemies.All()) {}

void NextHeroRoundCommand::AddDetails(std::string& line) const {
    // An empty side still prints, as an empty list, so both sides keep their places.
    Add(line, ": {} against {}", IdsOf(heroList), IdsOf(enemyList));
}

void BattleIntroduceCommand::AddDetails(std::string& line) const {
    Add(line, ": \"{}\", arrow {}", desc, int32_t(arrowType));
}

void ActorChangeLayerCommand::AddDetails(std::string& line) const {
    // With neither flag set the line ends after the common part.
    line += showArrow ? ", arrow" : "";
    line += showFade ? ", fade" : "";
}

}  // namespace game
