/*
 * Checks how a plain attack picks its targets, how a roll decides the way it lands, and what the
 * damage formulas yield. Blows scripts the dice, lets the rules act and compares the deeds they
 * report as text, while Formulas calls the formulas directly on one attacker and one defender. The
 * deeds name actors by the order in which they were added, whatever their side or place. Rolls are
 * used up in order, so a test must list them as the rules ask for them.
 */
#include "battle/engine/damage_formulas.h"
#include "tests/battle/field_fixture.h"

namespace game {
namespace {

class Blows : public FieldTest {
  protected:
    // What a blow of the first user on the first enemy leads to.
    std::vector<std::string> Strike(std::initializer_list<double> rolls) {
        // The rolls must be there before the attack asks for them. Without buffs, entry 0 of the
        // result is the attack with its targets and entry 1 tells how it landed.
        dice.Give(rolls);
        Rules().TakeSnapshots();
        Rules().ATTACK_Normal(**battle->UserFormations().begin());
        return TakeDeeds();
    }
};

TEST_F(Blows, AreDodgedParriedOrCriticalByOneRoll) {
    // The ratings lie end to end on a scale of 10000: dodge takes the rolls below 1000, parry
    // those below 3000, critical those below 6000, and the rest hit plainly. A roll on a border
    // belongs to the upper part, so 1000 is a parry.
    AddUser(1, [](ActorData& data) { data.attributes[Type::CritcalRating] = 0.3; });
    BaseActorModel& enemy = AddEnemy(1, [](ActorData& data) {
        data.attributes[Type::MaxHealValue] = 1000000;
        data.attributes[Type::DodgeRating] = 0.1;
        data.attributes[Type::ParryRating] = 0.2;
    });
    const struct {
        double roll;
        const char* result;
    } cases[] = {
        {0, "DodgeDamage 2"},           {999.9, "DodgeDamage 2"},         {1000, "ParryDamage 2: 50, "},
        {2999, "ParryDamage 2: 50, "},  {3000, "CritcalDamage 2: 160.5"}, {5999, "CritcalDamage 2: 160.5"},
        {6000, "ReceiveDamage 2: 100"}, {10000, "ReceiveDamage 2: 100"}};
    for (const auto& [roll, result] : cases) {
        enemy.ResetCurrentHp();
        EXPECT_THAT(Strike({roll}).at(1), testing::StartsWith(result)) << roll;
    }
}

TEST_F(Blows, AreHarderToDodgeForTheStronger) {
    AddUser(1, [](ActorData& data) { data.level = 40; });
    const auto dodgesAt = [&](int32_t enemyLevel, double roll) {
        // The previous enemy has to go, or the blow could fall on him instead of the one whose
        // level is being tried.
        battle->ClearSide(ActorGroup::Enemy);
        AddEnemy(1, [&](ActorData& data) {
            data.level = enemyLevel;
            data.attributes[Type::DodgeRating] = 0.4;
        });
        return Strike({roll}).at(1).starts_with("DodgeDamage");
    };
    EXPECT_TRUE(dodgesAt(50, 3999)) << "a higher level doesn't help";
    // Ten levels less cost 0.15 of the rating: 0.4 becomes 0.25, which puts the limit at 2500. At
    // level 1 the gap is 39 but counts as 20, so 0.4 - 0.3 leaves 0.1 and a limit of 1000.
    EXPECT_TRUE(dodgesAt(30, 2499));
    EXPECT_FALSE(dodgesAt(30, 2501));
    EXPECT_TRUE(dodgesAt(1, 999)) << "twenty levels at most";
    EXPECT_FALSE(dodgesAt(1, 1001));
}

TEST_F(Blows, AimAtWhoeverDrawsThem) {
    AddUser(1);
    AddEnemy(1);
    // He stands at place 4 but is actor 3, the third to be added.
    Hold(AddEnemy(4), "BuffID: 1 BuffSecondTypeID: 10");
    EXPECT_THAT(Strike({9999}), ElementsAre("BuffTakeAim 3 at once", "Attack 1: [3]", testing::_));
    Hold(AddEnemy(5), "BuffID: 2 BuffSecondTypeID: 9");
    EXPECT_THAT(Strike({9999}),
                ElementsAre("BuffTaunt 4 at once", "BuffTakeAim 3 at once", "Attack 1: [4]", testing::_))
        << "both are seen, a taunt counts";
}

TEST_F(Blows, StrikeMoreThanOnceWithACombo) {
    BaseActorModel& user = AddUser(1, [](ActorData& data) { data.type = ActorType::LongDistance; });
    AddEnemy(1, [](ActorData& data) { data.attributes[Type::MaxHealValue] = 150; });
    // BuffAttributeID holds the number of strikes here, and a first roll up to BuffParameterB sets
    // the combo off, so 2000 is just enough. The other two rolls belong to one strike each. Of 150
    // health the first strike leaves 50; the second deals more than that, which is shown as -1.
    Hold(user, "BuffID: 1 BuffSecondTypeID: 24 BuffParameterB: 2000 BuffAttributeID: 3");
    EXPECT_THAT(Strike({2000, 9999, 9999}),
                ElementsAre("BuffComboHit 1", "Attack 1 at once: [2]", "ReceiveDamage 2: 100, 50 of 150 left",
                            "Attack 1 at once: [2]", "ReceiveDamage 2: 100, -1 of 150 left", "Die 2"))
        << "the third finds nobody any more";
    EXPECT_EQ(packages.size(), 2u) << "each strike is shown by itself";
}

TEST_F(Blows, OfTheConfusedHitTheirOwnSide) {
    BaseActorModel& confused = AddUser(1);
    AddEnemy(1);
    Hold(confused, "BuffID: 1 BuffSecondTypeID: 17 BuffDuration: 9 BuffSettlement: 2");
    const auto turn = [&](std::initializer_list<double> rolls) {
        dice.Give(rolls);
        Rules().STEP_ActorDispose(confused);
        return TakeDeeds();
    };
    EXPECT_THAT(turn({}), ElementsAre("BuffConfusion 1 at once")) << "there is nobody else";
    BaseActorModel& ally = AddUser(2);
    // The first roll picks the victim, who is now the ally, and the second makes the blow a plain
    // one.
    EXPECT_THAT(turn({0, 9999}), ElementsAre("BuffConfusion 1 at once", "Attack 1: [3]", testing::_));
    // The confused one now steps in for his ally, so the blow would come back to himself. It is
    // dropped before any roll is needed.
    Hold(ally, "BuffID: 2 BuffSecondTypeID: 11", &confused);
    EXPECT_THAT(turn({}), ElementsAre("BuffConfusion 1 at once")) << "he protects the other";
}

TEST_F(Blows, OfMonstersFollowTheirOwnRule) {
    for (const int32_t place : {1, 2, 3}) AddUser(place);
    const auto strike = [&](HitTargets targets, std::initializer_list<double> rolls) {
        // Each call puts a new monster in place of the last, and the numbering goes on after users
        // 1 to 3, so the monsters are actors 4, 5 and 6.
        battle->ClearSide(ActorGroup::Enemy);
        BaseActorModel& monster = AddEnemy(1, [&](ActorData& data) {
            data.isMonster = true;
            data.hitTargets = targets;
        });
        dice.Give(rolls);
        Rules().TakeSnapshots();
        Rules().ATTACK_Normal(monster);
        return TakeDeeds();
    };
    EXPECT_THAT(strike({1, 1}, {}), IsEmpty()) << "he would hit himself, so there is no blow";
    // Nobody is drawn twice: roll 2 takes the third of [1, 2, 3], then roll 0 takes the first of
    // [1, 2]. After that each target has a roll of his own.
    EXPECT_THAT(strike({8, 2}, {2, 0, 9999, 9999}).at(0), "Attack 5: [3, 1]");
    Hold(**battle->UserFormations().begin(), "BuffID: 1 BuffSecondTypeID: 9");
    // The taunter takes one of the two places without a roll, and 1 then picks actor 3 from [2,
    // 3]. The taunt is reported first, which moves the attack to index 1.
    EXPECT_THAT(strike({8, 2}, {1, 9999, 9999}).at(1), "Attack 6: [3, 1]") << "the taunter is among them";
}

class Formulas : public FieldTest {
  protected:
    // An attacker whose level weighs as much as said, and a defender.
    void Fighters(double levelField, AttributeTable attack, AttributeTable defense) {
        battle->ClearSide(ActorGroup::User);
        battle->ClearSide(ActorGroup::Enemy);
        // With the first parameter at zero, levelField alone is the weight that stands against the
        // defence.
        level->mutable_defparameter(0)->set_value(0);
        level->mutable_defparameter(1)->set_value(levelField);
        level->mutable_mdefparameter(0)->set_value(0);
        level->mutable_mdefparameter(1)->set_value(levelField);
        attacker = &AddUser(1, [&](ActorData& data) { data.attributes = attack; });
        defender = &AddEnemy(1, [&](ActorData& data) { data.attributes = defense; });
    }

    BaseActorModel* attacker = nullptr;
    BaseActorModel* defender = nullptr;
};

TEST_F(Formulas, WeighAttackAgainstDefenceAndLevel) {
    // The share that gets through is levelField / (levelField + defence), so the first row gives
    // 1000 * 1500 / 2000 = 750. It doesn't fall below a quarter, hence 250 and not 100 in the
    // second row. Where both are 0 the whole attack passes.
    const struct {
        double levelField, attack, defense, damage;
    } cases[] = {{1500, 1000, 500, 750},
                 {1000, 1000, 9000, 250},
                 {0, 1000, 0, 1000},
                 {0, 1000, 500, 250},
                 {350, 0, 500, 0}};
    for (const auto& [levelField, attack, defense, damage] : cases) {
        Fighters(levelField, {{Type::PhysicAttackValue, attack}}, {{Type::PhysicDefenseValue, defense}});
        EXPECT_DOUBLE_EQ(DamageFormulas::GetBasicAttackDamage(*attacker, *defender, {}), damage) << attack;
        Fighters(levelField, {{Type::MagicAttackValue, attack}}, {{Type::MagicDefenseValue, defense}});
        EXPECT_DOUBLE_EQ(DamageFormulas::GetBasicAttackDamage(*attacker, *defender, {}), damage) << attack;
    }
    // The buff turns a defence of 100 into -50, beside a level weight of 0.
    Fighters(0, {}, {{Type::PhysicDefenseValue, 100}});
    Hold(*defender, "BuffID: 1 BuffSecondTypeID: 3 BuffAttributeID: 105 BuffAttributeValue: -150");
    EXPECT_EQ(DamageFormulas::GetPhysicalDefenseRating(*attacker, *defender, {}), 0)
        << "nothing is left to divide by";
}

TEST_F(Formulas, HoldOffEachElementByItsOwnDefence) {
    Fighters(100,
             {{Type::FireElementAttackValue, 100},
              {Type::WaterElementAttackValue, 20},
              {Type::HolyAttackValue, 5}},
             {{Type::FireElementDefenseValue, 30}, {Type::WaterElementDefenseValue, 30}});
    // Elements subtract instead of dividing: fire leaves 100 - 30 = 70, water stops at 0 rather
    // than -10, and holy adds its 5. The extra -10 in the second call takes holy to 0 as well.
    EXPECT_EQ(DamageFormulas::GetElementDamage(*attacker, *defender, {}), 75);
    EXPECT_EQ(
        DamageFormulas::GetElementDamage(*attacker, *defender, {.attack = {{Type::HolyAttackValue, -10}}}),
        70);
}

TEST_F(Formulas, GiveSkillsTheirNumbersTwice) {
    Fighters(350, {{Type::PhysicAttackValue, 1000}},
             {{Type::PhysicDefenseValue, 87.5}, {Type::MagicDefenseValue, 350}, {Type::MaxHealValue, 1000}});
    const ActiveSkillRow hit = Skill(
        "ActiveSkillParameterAttributeValue {key: 0 value: 1.5} ActiveSkillParameterAttributeValue {key: 1 "
        "value: 100}");
    // The flat 100 counts against both defences. The physical part is (1.5 * 1000 + 100) * 350 /
    // 437.5 = 1280, the magic part 100 * 350 / 700 = 50, together 1330.
    EXPECT_DOUBLE_EQ(DamageFormulas::GetActiveSkillAttackDamage(*attacker, *defender, *hit), 1330);

    const ActiveSkillRow heal = Skill(
        "ActiveSkillParameterAttributeValue {key: 0 value: 0.2} ActiveSkillParameterAttributeValue {key: 1 "
        "value: 0.1}");
    defender->ReceiveDamage(400);
    // The two shares add up to 0.3 of 1000 health, and he lacks 400, so all 300 count. Negative
    // damage then heals him to 900, which leaves room for only 100.
    EXPECT_DOUBLE_EQ(DamageFormulas::GetActiveSkillHealCount(*defender, *heal), 300);
    defender->ReceiveDamage(-300);
    EXPECT_DOUBLE_EQ(DamageFormulas::GetActiveSkillHealCount(*defender, *heal), 100)
        << "no more than he lacks";
}

TEST_F(Formulas, OfDamageOverTimeLeaveBuffsOut) {
    Fighters(350, {{Type::PhysicAttackValue, 1000}},
             {{Type::PhysicDefenseValue, 350}, {Type::MaxHealValue, 2000}});
    Hold(*attacker, "BuffID: 1 BuffSecondTypeID: 1 BuffAttributeID: 104 BuffAttributeValue: 500");
    Hold(*defender, "BuffID: 2 BuffSecondTypeID: 1 BuffAttributeID: 101 BuffAttributeValue: 500");
    const auto damage = [&](const char* row) {
        return DamageFormulas::GetBuffDamage(*attacker, *defender, *Buff(row));
    };
    // The bare attack gives 1000 * 350 / 700 = 500, where the buffed one would give 750. Likewise
    // 0.05 is taken of 2000 health and not of 2500.
    EXPECT_DOUBLE_EQ(damage("BuffSecondTypeID: 5"), 500);
    EXPECT_DOUBLE_EQ(damage("BuffSecondTypeID: 27 BuffAttributeValue: 0.05"), 100);
    EXPECT_DOUBLE_EQ(damage("BuffSecondTypeID: 4 BuffAttributeValue: 0.05"), 0);
}

}  // namespace
}  // namespace game
