#include "battles/senseless_battle.h"

#include <google/protobuf/message.h>

#include <array>
#include <limits>

#include "battle/engine/attribte_table_type.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"

namespace battles {
namespace {

using namespace game;
using namespace Torvane::Game;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

constexpr int32_t BUFFS = 40;
constexpr int32_t SKILLS = 12;

// Mostly small numbers, which mean something in most columns.
int32_t SomeInt(engine::Dice& dice) {
    constexpr std::array ODD = {
        0, -1, -7, 1000000, std::numeric_limits<int32_t>::max(), std::numeric_limits<int32_t>::min()};
    switch (dice.Int(0, 10)) {
        case 0:
            return ODD[size_t(dice.Int(0, int32_t(ODD.size())))];
        case 1:
        case 2:
            return dice.Int(100, 270);  // an attribute
        default:
            return dice.Int(0, 14);
    }
}

double SomeDouble(engine::Dice& dice) {
    constexpr std::array ODD = {0.0, -1.0, -0.4, 10000.0, -2500.0, 1e9};
    switch (dice.Int(0, 6)) {
        case 0:
            return ODD[size_t(dice.Int(0, int32_t(ODD.size())))];
        case 1:
        case 2:
            return double(dice.Real(0, 10000));  // a chance
        default:
            return double(dice.Real(-1, 2));  // a share
    }
}

void Fill(Message& row, engine::Dice& dice) {
    const auto& reflection = *row.GetReflection();
    for (int i = 0; i < row.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = row.GetDescriptor()->field(i);
        if (field->is_repeated()) {
            const int32_t count = dice.Int(0, 4);
            for (int32_t place = 0; place < count; ++place) {
                Message* entry = reflection.AddMessage(&row, field);
                Fill(*entry, dice);
                if (dice.Int(0, 10) > 0)
                    entry->GetReflection()->SetInt32(entry, entry->GetDescriptor()->FindFieldByName("key"),
                                                     place);
            }
        } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT32) {
            reflection.SetInt32(&row, field, SomeInt(dice));
        } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_DOUBLE) {
            reflection.SetDouble(&row, field, SomeDouble(dice));
        }
    }
}

template <class Row>
std::shared_ptr<Row> SomeRow(engine::Dice& dice) {
    auto row = std::make_shared<Row>();
    Fill(*row, dice);
    return row;
}

}  // namespace

SenselessBattle::SenselessBattle(uint64_t seed) : m_dice(seed) {
    auto tables = std::make_shared<BattleTables>();
    for (int32_t id = 101; id < 270; ++id) {
        if (m_dice.Int(0, 5) == 0) continue;
        auto row = SomeRow<PBAttributeMapConfig>(m_dice);
        row->set_attributeid(id);
        if (row->buffattributeparameter_size() > 0) row->mutable_buffattributeparameter(0)->set_value(id);
        tables->Add(*row);
    }
    for (int32_t id = 0; id < 14; ++id) {
        auto row = SomeRow<PBBuffTypeConfig>(m_dice);
        row->set_bufffirsttypeid(id);
        tables->Add(*row);
    }
    for (int32_t id = 0; id < BUFFS; ++id) {
        auto row = SomeRow<PBBuffConfig>(m_dice);
        row->set_buffid(id);
        row->set_buffsecondtypeid(m_dice.Int(0, 33));
        m_buffs.push_back(row);
    }
    for (int32_t id = 0; id < SKILLS; ++id) {
        auto row = SomeRow<PBActiveSkillConfig>(m_dice);
        row->set_activeskillid(id);
        row->set_activeskillcasttype(m_dice.Int(0, 5));
        row->set_triggerconditiontype(m_dice.Int(0, 6));
        row->set_activeskilltype(m_dice.Int(0, 12));
        row->set_allyorenemy(m_dice.Int(0, 4));
        for (auto* buffs : {row->mutable_targetbuffid(), row->mutable_skillparametere()})
            for (auto& entry : *buffs) entry.set_value(m_dice.Int(-1, BUFFS + 2));
        m_skills.push_back(row);
    }
    m_level = SomeRow<PBHeroLevelConfig>(m_dice);

    m_battle = std::make_unique<BattleField>(std::move(tables), m_dice);
    m_battle->isAuto = true;
    for (const ActorGroup group : {ActorGroup::User, ActorGroup::Enemy}) {
        const int32_t count = m_dice.Int(1, 7);
        for (int32_t i = 0; i < count; ++i) m_battle->AddActor(MakeFighter(group));
    }
}

ActorData SenselessBattle::MakeFighter(ActorGroup group) {
    ActorData fighter;
    fighter.group = group;
    fighter.level = SomeInt(m_dice);
    fighter.position = m_dice.Int(0, 20) == 0 ? SomeInt(m_dice) : m_dice.Int(1, 7);
    fighter.type = ActorType(m_dice.Int(0, 2));
    fighter.levelConfig = m_dice.Int(0, 10) == 0 ? nullptr : m_level.get();
    for (int32_t type = AttribteTableType::MaxHealValue; type < 270; ++type) {
        const bool isAmount = type < AttribteTableType::MaxHealRating;
        if (m_dice.Int(0, 8) > 0)
            fighter.attributes[type] = isAmount ? double(m_dice.Real(-20, 400)) : SomeDouble(m_dice);
    }
    // Most have enough health to see something happen.
    if (m_dice.Int(0, 10) > 0)
        fighter.attributes[AttribteTableType::MaxHealValue] = double(m_dice.Real(500, 100000));
    fighter.isMonster = group == ActorGroup::Enemy && m_dice.Int(0, 2) == 0;
    fighter.hitTargets = {SomeInt(m_dice), SomeInt(m_dice)};
    for (int32_t skill = m_dice.Int(0, 5); skill > 0; --skill)
        fighter.skills.push_back(m_skills[size_t(m_dice.Int(0, SKILLS))]);
    for (int32_t id = 0; id < BUFFS; ++id)
        if (m_dice.Int(0, 6) > 0) fighter.buffs[id] = m_buffs[size_t(id)];
    for (int32_t buff = m_dice.Int(0, 3); buff > 0; --buff)
        fighter.initialBuffs.push_back(m_buffs[size_t(m_dice.Int(0, BUFFS))].get());
    return fighter;
}

}  // namespace battles
