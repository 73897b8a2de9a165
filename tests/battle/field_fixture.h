#pragma once
#include <fmt/format.h>
#include <google/protobuf/text_format.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/engine/attribte_table_type.h"
#include "battle/engine/battle_field.h"
#include "battle/engine/buff_defines.h"
#include "battle/engine/commands/battle_commands.h"
#include "battle/engine/rules/battle_field_ai_controller.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "tests/scripted_dice.h"

namespace game {

using Type = AttribteTableType;
using testing::ElementsAre;
using testing::IsEmpty;

// A battle of plain fighters on an empty field, with dice that fall as the test says. Each fighter has 1000
// health and 100 physical attack; nothing defends him. Buffs of group 1 can be held five at a time.
class FieldTest : public testing::Test {
  protected:
    FieldTest() {
        for (int32_t type = Type::MaxHealValue; type <= Type::ParryRating; ++type)
            AddRow<Torvane::Game::PBAttributeMapConfig>(
                fmt::format("AttributeID: {0} BUFFAttributeParameter {{key: 0 value: {0}}} "
                            "BUFFAttributeParameter {{key: 1 "
                            "value: {1}}}",
                            type, type + 100));
        AddRow<Torvane::Game::PBBuffTypeConfig>("BuffFirstTypeID: 1 CoexistNumLimit: 5");
        AddRow<Torvane::Game::PBActionConfig>("ActionID: 77");
        level = Row<Torvane::Game::PBHeroLevelConfig>(
            "DEFParameter {key: 0 value: 10} DEFParameter {key: 1 value: 50} "
            "MDEFParameter {key: 0 value: 10} MDEFParameter {key: 1 value: 50}");
        battle = std::make_unique<BattleField>(tables, dice);
        battle->isAuto = true;
        battle->Commands().SetReceiver([this](const std::shared_ptr<const CommandPackage>& package) {
            packages.push_back(package);
            for (const auto& command : package->commands) lines.push_back(command->ToText());
        });
    }

    template <class Config>
    std::shared_ptr<Config> Row(const std::string& text) {
        auto row = std::make_shared<Config>();
        EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, row.get())) << text;
        return row;
    }
    template <class Config>
    void AddRow(const std::string& text) {
        rows.push_back(Row<Config>(text));
        tables->Add(static_cast<const Config&>(*std::static_pointer_cast<Config>(rows.back())));
    }
    BuffRow Buff(const std::string& text) {
        auto row = Row<Torvane::Game::PBBuffConfig>(text);
        if (row->bufffirsttypeid() == 0) row->set_bufffirsttypeid(1);
        if (row->buffbaseid() == 0) row->set_buffbaseid(row->buffid());
        rows.push_back(row);
        return row;
    }
    ActiveSkillRow Skill(const std::string& text) { return Row<Torvane::Game::PBActiveSkillConfig>(text); }

    ActorData MakeFighter(ActorGroup group, int32_t position) const {
        ActorData data;
        data.group = group;
        data.position = position;
        data.level = 30;
        data.levelConfig = level.get();
        data.attributes = {{Type::MaxHealValue, 1000},     {Type::SpeedValue, 100},
                           {Type::PhysicAttackValue, 100}, {Type::MagicAttackValue, 0},
                           {Type::CritcalRating, 0},       {Type::PhysicDefenseValue, 0},
                           {Type::CritcalDamage, 0.5}};
        return data;
    }
    // Ids count from 1. `more` changes what the fighter is made of.
    BaseActorModel& Add(ActorGroup group, int32_t position,
                        const std::function<void(ActorData&)>& more = {}) {
        ActorData data = MakeFighter(group, position);
        if (more) more(data);
        dice.Give({1});  // the speed is what the table says
        return battle->AddActor(std::move(data));
    }
    BaseActorModel& AddUser(int32_t position, const std::function<void(ActorData&)>& more = {}) {
        return Add(ActorGroup::User, position, more);
    }
    BaseActorModel& AddEnemy(int32_t position, const std::function<void(ActorData&)>& more = {}) {
        return Add(ActorGroup::Enemy, position, more);
    }
    // A buff that acts already and has been counted in this round.
    BuffModel& Hold(BaseActorModel& holder, const std::string& text, BaseActorModel* source = nullptr) {
        const BuffRow row = Buff(text);
        const bool isShield = row->buffsecondtypeid() == BuffDefines::ATTACK_SHIELD;
        BaseActorModel& giver = source ? *source : holder;
        auto buff = isShield ? std::make_unique<ShieldBuffModel>(*row, giver)
                             : std::make_unique<BuffModel>(*row, giver);
        buff->isValid = true;
        buff->settleCircle = battle->circleIndex;
        holder.AddBuff(std::move(buff));
        return *holder.GetBuffModels().back();
    }

    BattleFieldAIController& Rules() { return battle->Rules(); }
    // What has been sent since the last time, after sending what was packed.
    std::vector<std::string> TakeLines() {
        battle->Commands().SendCurrentPackMessage();
        return std::exchange(lines, {});
    }
    // Without the lines that only tell about cooldowns and movement.
    std::vector<std::string> TakeDeeds() {
        std::vector<std::string> deeds = TakeLines();
        std::erase_if(deeds, [](const std::string& line) {
            return line.starts_with("ColddownUpdate") || line.starts_with("Move");
        });
        return deeds;
    }

    engine::VirtualDevice device;
    ScriptedDice dice{device};
    std::vector<std::shared_ptr<google::protobuf::Message>> rows;
    std::shared_ptr<BattleTables> tables = std::make_shared<BattleTables>();
    std::shared_ptr<Torvane::Game::PBHeroLevelConfig> level;
    std::vector<std::string> lines;
    std::vector<std::shared_ptr<const CommandPackage>> packages;
    std::unique_ptr<BattleField> battle;
};

}  // namespace game
