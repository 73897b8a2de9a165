/*
 * Gives stored talents and talent groups their behaviour: conversion to and from protobuf records,
 * config lookups, texts and effects. Rows are looked up by id at each call, so a model whose row
 * has gone still works and has no effect. The effects themselves come from TalentEffects, and a
 * group puts its talents together from its config row and the user's list.
 */
#include "talents/talent_models.h"

#include <algorithm>

#include "app/texts.h"
#include "player/user_model.h"
#include "proto/talents_config.pb.h"
#include "proto/talents_records.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "storage/record_copy.h"
#include "talents/talent_effects.h"

namespace game {
namespace {

using namespace Torvane::Game;

const RecordCopy<DBTechModel, PBTechModel> TALENT_RECORD;
const RecordCopy<DBTechGroupModel, PBTechGroupModel> GROUP_RECORD;

std::string Text(const char* key, int32_t id) { return GetText(key + std::to_string(id)); }

}  // namespace

TechModel::TechModel(const PBTechModel& record) : DBTechModel(TALENT_RECORD.ToRow(record)) {}
PBTechModel TechModel::ConvertToProtoBuffer() const { return TALENT_RECORD.ToRecord(*this); }

const PBTechnologyConfig* TechModel::config() const { return GetConfig<PBTechnologyConfig>(id); }
// Without a row a talent counts as complete, so no further level is offered for it.
bool TechModel::isMaxLevel() const { return !config() || level >= config()->technologymaxlevel(); }
std::string TechModel::name() const { return Text("tech_name_", id); }
std::string TechModel::desc() const { return Text("tech_desc_", id); }

double TechModel::currentEffect() const { return TalentEffects::GetEffect(id, level); }
double TechModel::nextEffect() const {
    // At the highest level this equals currentEffect, so the difference between the two is 0.
    return TalentEffects::GetEffect(id, isMaxLevel() ? level : level + 1);
}
std::string TechModel::currentEffectString() const { return TalentEffects::ToText(id, currentEffect()); }
std::string TechModel::nextEffectString() const { return TalentEffects::ToText(id, nextEffect()); }

TechGroupModel::TechGroupModel(const PBTechGroupModel& record)
    : DBTechGroupModel(GROUP_RECORD.ToRow(record)) {}
PBTechGroupModel TechGroupModel::ConvertToProtoBuffer() const { return GROUP_RECORD.ToRecord(*this); }

const PBTechnologyGroupConfig* TechGroupModel::config() const {
    return GetConfig<PBTechnologyGroupConfig>(id);
}

// Learned talents are the user's own shared objects, so changes to them reach the user. The level
// 0 ones are made afresh and aren't put into his list. A group without a row gives an empty list.
std::vector<std::shared_ptr<TechModel>> TechGroupModel::GetTeches(const UserModel& user) const {
    std::vector<std::shared_ptr<TechModel>> talents;
    if (!config()) return talents;
    for (const auto& entry : Column(config()->technologyids())) {
        const auto learned =
            std::ranges::find(user.techs, entry.value(), [](const auto& talent) { return talent->id; });
        talents.push_back(learned != user.techs.end() ? *learned
                                                      : std::make_shared<TechModel>(entry.value(), 0));
    }
    return talents;
}

}  // namespace game
