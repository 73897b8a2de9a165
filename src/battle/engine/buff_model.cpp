/*
 * Counts the rounds of a buff and drains shields. The layer chosen at construction decides which
 * moment counts, and settleCircle keeps a round from being counted twice. The first count switches
 * the buff on; later ones can only end it. A shield adds points to this, and can end before its
 * rounds are over.
 */
#include "battle/engine/buff_model.h"

#include "battle/engine/base_actor_model.h"
#include "proto/battle_config.pb.h"
#include "storage/column.h"

namespace game {
namespace {

SkillLayer LayerOf(int32_t buffSettlement) {
    switch (buffSettlement) {
        case 1:
            return SkillLayer::DisposeAndReceiveDamage;
        case 2:
            return SkillLayer::Dispose;
        case 4:
            return SkillLayer::End;
        default:
            return SkillLayer::Start;
    }
}

}  // namespace

BuffModel::BuffModel(const Torvane::Game::PBBuffConfig& config, BaseActorModel& source)
    : layer(LayerOf(config.buffsettlement())),
      sourceActor(&source),
      buffConfig(&config),
      secondType(config.buffsecondtypeid()),
      attribute(config.buffattributeid()),
      attributeValue(config.buffattributevalue()) {}

void BuffModel::ReuseExitBuff(BaseActorModel& source) {
    // Back to -1, so that the next count switches an ended buff on again. One still acting keeps
    // its round, which is not counted twice.
    if (!isValid) settleCircle = -1;
    sourceActor = &source;
    currentDuration = 0;
    isEnable = true;
    parameter = 0;
}

void BuffModel::EstimateData(SkillLayer moment, int32_t currentCircle) {
    if (moment != layer || currentCircle == settleCircle) return;
    const bool isFirst = !isValid && settleCircle < 0;
    settleCircle = currentCircle;
    ++currentDuration;
    // With a duration of 2, the first count starts the buff, the second leaves it acting and the
    // third ends it.
    if (isFirst)
        isValid = true;
    else if (buffConfig->buffduration() < currentDuration)
        isValid = false;
}

void BuffModel::RefreshEnableState() {
    // With a duration of 2 this turns false after the second count, while the buff still acts.
    isEnable = !isValid || buffConfig->buffduration() >= currentDuration + 1;
}

ShieldBuffModel::ShieldBuffModel(const Torvane::Game::PBBuffConfig& config, BaseActorModel& source)
    : BuffModel(config, source) {
    Fill();
}

void ShieldBuffModel::Fill() {
    const Column attributes(buffConfig->buffparametera());
    shieldPoint = attributes.IsEmpty() ? 0
                                       : sourceActor->GetAtrribteTableValue(attributes.Get(0), false) *
                                             buffConfig->buffparameterb();
}

void ShieldBuffModel::ReuseExitBuff(BaseActorModel& source) {
    BuffModel::ReuseExitBuff(source);
    // Must follow the base call, which sets the giver whose attribute is read.
    Fill();
}

double ShieldBuffModel::ReceiveDamage(double damage) {
    shieldPoint -= damage;
    // Damage equal to the points is held too, and leaves an empty shield. With 30 points, a damage
    // of 50 returns 20.
    if (shieldPoint >= 0) return HELD;
    const double overflow = -shieldPoint;
    shieldPoint = 0;
    isEnable = false;
    isValid = false;
    return overflow;
}

}  // namespace game
