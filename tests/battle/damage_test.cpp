/*
 * Follows a blow from the moment it has landed until its last consequence: changes to the damage,
 * shields, protectors, linked victims, beheading, answers, and death at once or later. The fixture
 * passes over the roll that decides between dodge, parry and critical by calling the damage rules
 * directly, so the rolls given here serve only the buffs. Attacker, defender and friend are added
 * in this order and appear as actors 1, 2 and 3. Health and buffs carry over between the strikes
 * of a test, so each expected number rests on the ones before.
 */
#include "tests/battle/field_fixture.h"

namespace game {
namespace {

// A user strikes an enemy for 100; whatever stands in the way is held as a buff.
class Damage : public FieldTest {
  protected:
    std::vector<std::string> Strike(std::initializer_list<double> rolls = {}) {
        dice.Give(rolls);
        Rules().TakeSnapshots();
        // The shield is looked up before the damage is dealt and handed over, so it is the one of
        // whoever was aimed at, even if another takes the blow.
        Rules().DAMAGE_Normal(attacker, defender, Rules().BUFF_ShieldDetermine(defender), DAMAGE_TYPE_NORMAL);
        return TakeDeeds();
    }
    std::vector<std::string> Dodge(std::initializer_list<double> rolls = {}) {
        dice.Give(rolls);
        Rules().TakeSnapshots();
        Rules().DAMAGE_Dodge(attacker, defender, Rules().BUFF_ShieldDetermine(defender));
        return TakeDeeds();
    }

    BaseActorModel& attacker = AddUser(1);
    BaseActorModel& defender = AddEnemy(1);
    BaseActorModel& friendOfDefender = AddEnemy(2);
};

TEST_F(Damage, IsChangedByWhatTheDefenderHolds) {
    Hold(defender, "BuffID: 1 BuffSecondTypeID: 28 BuffAttributeValue: 0.5");
    EXPECT_THAT(Strike(), ElementsAre("ReceiveDamage 2: 150, 850 of 1000 left"));
    // BuffParameterB is the share of health up to which it works, and BuffParameterC the cut. He
    // has 850 of 1000, exactly 0.85, which is enough: 150 * 0.6 = 90.
    Hold(defender,
         "BuffID: 2 BuffSecondTypeID: 14 BuffParameterA {key: 0 value: 2} BuffParameterB: 0.85 "
         "BuffParameterC: 0.4");
    EXPECT_THAT(Strike(), ElementsAre("ReceiveDamage 2: 90, 760 of 1000 left")) << "only while he is weak";
    // The two cuts add up to 1.6, more than the whole, and the damage stops at 0.01. Were they
    // multiplied, 90 * 0.2 * 0.2 = 3.6 would land.
    Hold(defender, "BuffID: 3 BuffSecondTypeID: 30 BuffAttributeValue: 0.8");
    Hold(defender, "BuffID: 4 BuffSecondTypeID: 30 BuffAttributeValue: 0.8");
    EXPECT_THAT(Strike(), ElementsAre("ReceiveDamage 2: 0.01, 759.99 of 1000 left"))
        << "something always lands";
}

TEST_F(Damage, OfAnElementIsTheSameHoweverTheBlowFalls) {
    BaseActorModel& burning =
        AddUser(2, [](ActorData& data) { data.attributes[Type::FireElementAttackValue] = 40; });
    Rules().TakeSnapshots();
    // Only the plain part of 100 changes with the kind of blow, to 50 for a parry and 160.5 for a
    // critical one. The 40 of fire is added afterwards, without being halved or raised.
    Rules().DAMAGE_Normal(burning, defender, nullptr, DAMAGE_TYPE_NORMAL);
    Rules().DAMAGE_Parry(burning, defender, nullptr);
    Rules().DAMAGE_Critcal(burning, defender, nullptr);
    EXPECT_THAT(TakeDeeds(),
                ElementsAre("ReceiveDamage 2: 140, 860 of 1000 left", "ParryDamage 2: 90, 770 of 1000 left",
                            "CritcalDamage 2: 200.5, 569.5 of 1000 left"));
}

TEST_F(Damage, MeetsTheShieldFirst) {
    // The shield is worth 100 * 1.3 = 130. The first blow leaves 30 of it and nothing goes
    // through, which is written as -1; the second uses up the 30 and lets 70 pass. The minus after
    // the 1 marks the buff as spent.
    Hold(defender, "BuffID: 1 BuffSecondTypeID: 2 BuffParameterA {key: 0 value: 104} BuffParameterB: 1.3");
    EXPECT_THAT(Strike(),
                ElementsAre("ShieldDamage 2: 100, through -1, 1000 of 1000 left", "BuffUpdate 2: 1"));
    EXPECT_THAT(Strike(),
                ElementsAre("ShieldDamage 2: 100, through 70, 930 of 1000 left", "BuffUpdate 2: 1-"));
    EXPECT_THAT(Strike(), ElementsAre("ReceiveDamage 2: 100, 830 of 1000 left"))
        << "a broken shield holds nothing";

    // HELD is a mark and not an amount, so it must not be subtracted: the shield took all 300.
    // With 180 let through it took 300 - 180 = 120.
    const ShieldDamageCommand held(defender, 300, ShieldBuffModel::HELD, false);
    EXPECT_EQ(held.AbsortDamageCount(), 300);
    EXPECT_FALSE(held.HasReceiveDamage());
    const ShieldDamageCommand broken(defender, 300, 180, false);
    EXPECT_EQ(broken.AbsortDamageCount(), 120);
    EXPECT_TRUE(broken.HasReceiveDamage());
}

TEST_F(Damage, IsTakenByWhoeverIntervenes) {
    Hold(defender, "BuffID: 1 BuffSecondTypeID: 11", &friendOfDefender);
    EXPECT_THAT(Strike(),
                ElementsAre("InterveneByOther 2: 3", "InterveneDamage 3: 100, 900 of 1000 left, type 1"));
    EXPECT_THAT(Dodge(),
                ElementsAre("InterveneByOther 2: 3", "InterveneDamage 3: 0, 900 of 1000 left, type 2"));

    // This leaves him 50, so the next blow is more than he can bear.
    friendOfDefender.ReceiveDamage(850);
    Strike();
    EXPECT_TRUE(Rules().DIE_CheckFormationState(friendOfDefender)) << "he stays until the end of the step";
    // He still stands in for the defender after his fatal blow, and the later blows of the step go
    // to him, too.
    EXPECT_THAT(Strike(),
                ElementsAre("InterveneByOther 2: 3", "InterveneDamage 3: 100, -1 of 1000 left, type 1"));
    // Here the death is carried out: the defender loses the protection first, then the protector
    // falls.
    Rules().BUFF_Intervene_DeadHandle(battle->EnemyFormations());
    EXPECT_THAT(TakeDeeds(), ElementsAre("BuffUpdate 2 at once:", "Die 3"));
}

TEST_F(Damage, IsSharedByThoseWhoAreLinked) {
    Hold(defender, "BuffID: 1 BuffSecondTypeID: 20");
    Hold(friendOfDefender, "BuffID: 1 BuffSecondTypeID: 20");
    // The 100 are split evenly between the two. A dodge goes the same way with shares of 0, and
    // the dodge itself is reported last.
    EXPECT_THAT(Strike(), ElementsAre("BuffDamageLink 2: [2, 3]", "ReceiveDamage 2: 50, 950 of 1000 left",
                                      "ReceiveDamage 3: 50, 950 of 1000 left"));
    EXPECT_THAT(Dodge(), ElementsAre("BuffDamageLink 2: [2, 3]", "ReceiveDamage 2: 0, 950 of 1000 left",
                                     "ReceiveDamage 3: 0, 950 of 1000 left", "DodgeDamage 2"));

    // Each has his own shield before his share.
    Hold(friendOfDefender,
         "BuffID: 2 BuffSecondTypeID: 2 BuffParameterA {key: 0 value: 104} BuffParameterB: 0.7");
    // The friend's shield of 70 swallows his share of 50 and keeps 20. The next share therefore
    // gets through with 30, which takes him from 950 to 920.
    EXPECT_THAT(Strike(),
                ElementsAre("BuffDamageLink 2: [2, 3]", "ReceiveDamage 2: 50, 900 of 1000 left",
                            "ShieldDamage 3: 50, through -1, 950 of 1000 left", "BuffUpdate 3: 1 2"));
    EXPECT_THAT(Strike(), testing::Contains("ShieldDamage 3: 50, through 30, 920 of 1000 left"));
    Hold(defender, "BuffID: 3 BuffSecondTypeID: 2 BuffParameterA {key: 0 value: 104} BuffParameterB: 9");
    EXPECT_THAT(Strike(), testing::Contains("ReceiveDamage 3: 50, 870 of 1000 left"))
        << "the shield of whoever was struck protects nobody else";
}

TEST_F(Damage, CanBeheadTheWeak) {
    // BuffParameterB is the share of health at which the axe may fall, BuffParameterC the highest
    // roll that lets it.
    BuffModel& axe =
        Hold(attacker,
             "BuffID: 1 BuffSecondTypeID: 8 BuffParameterA {key: 0 value: 2} BuffParameterB: 0.3 "
             "BuffParameterC: 5000 BuffSettlement: 3");
    // He has 310, just above 0.3 of 1000, so no roll is given. Ten less makes it exactly 300,
    // which counts as weak enough.
    defender.ReceiveDamage(690);
    Hold(defender, "BuffID: 2 BuffSecondTypeID: 2 BuffParameterA {key: 0 value: 104} BuffParameterB: 9");
    EXPECT_THAT(Strike(), testing::Contains(testing::StartsWith("ShieldDamage"))) << "he has more than that";
    defender.ReceiveDamage(10);
    EXPECT_THAT(Strike({5001}), testing::Contains(testing::StartsWith("ShieldDamage"))) << "the roll fails";
    // The damage is all the health he has left, not the attacker's 100, and his shield is taken
    // away before it.
    EXPECT_THAT(Dodge({5000}), ElementsAre("BuffBeheadedKill 1 at once", "BuffUpdate 2 at once:",
                                           "BeheadedKillDamage 2: 300, 0 of 1000 left", "Die 2"))
        << "no shield and no dodge helps";
    EXPECT_EQ(axe.parameter, 1);
    EXPECT_THAT(Dodge(), ElementsAre("DodgeDamage 2")) << "nobody loses his head twice";

    friendOfDefender.ReceiveDamage(900);
    Hold(friendOfDefender, "BuffID: 3 BuffSecondTypeID: 26");
    dice.Give({0});
    Rules().DAMAGE_Dodge(attacker, friendOfDefender, nullptr);
    // Buff 26 of the friend holds even against the axe: of his 100 health one point stays.
    EXPECT_THAT(TakeDeeds(), testing::Contains("BeheadedKillDamage 3: 99, 1 of 1000 left"));
}

TEST_F(Damage, IsAnsweredByTheDefender) {
    Hold(defender, "BuffID: 1 BuffSecondTypeID: 22 BuffParameterB: 5000 BuffParameterC: 0.4");
    Hold(defender, "BuffID: 2 BuffSecondTypeID: 23 BuffParameterB: 5000");
    Hold(attacker, "BuffID: 3 BuffSecondTypeID: 21 BuffParameterB: 5000 BuffParameterC: 0.5");
    attacker.ReceiveDamage(200);
    // The rolls belong to sucking blood, bouncing, countering and the choice between the answers,
    // in this order. Sucking returns half of 100, so 800 becomes 850, and the bounce costs 0.4 of
    // 100. The counter fails at 5001.
    EXPECT_THAT(Strike({5000, 5000, 5001, 0}),
                ElementsAre("ReceiveDamage 2: 100, 900 of 1000 left", "BuffSuckBlood 1",
                            "SuckBlood 1: 50, 850 of 1000 left", "BuffBounceHit 2",
                            "ReceiveDamage 1: 40, 810 of 1000 left"));
    // Now both answers pass their rolls, and the last roll, 1, picks the second of them. The
    // attacker sucks no blood, as 5001 is too high.
    EXPECT_THAT(Strike({5001, 5000, 5000, 1}),
                ElementsAre("ReceiveDamage 2: 100, 800 of 1000 left", "BuffCounterHit 2",
                            "ReceiveDamage 1: 100, 710 of 1000 left"))
        << "one answer of two, and none to the answer";
    EXPECT_THAT(Dodge(), ElementsAre("DodgeDamage 2")) << "nothing to answer";
}

TEST_F(Damage, LeavesOneHealthOnce) {
    Hold(defender, "BuffID: 1 BuffSecondTypeID: 26");
    defender.ReceiveDamage(950);
    // He has 50, so the blow is cut to 49. The buff does this once, and the same blow then kills
    // him.
    EXPECT_THAT(Strike(), ElementsAre("ReceiveDamage 2: 49, 1 of 1000 left"));
    EXPECT_THAT(Strike(), ElementsAre("ReceiveDamage 2: 100, -1 of 1000 left", "Die 2"));
    Hold(defender, "BuffID: 2 BuffSecondTypeID: 26");
    EXPECT_THAT(Strike(), ElementsAre("ReceiveDamage 2: 100, -1 of 1000 left"))
        << "the fallen aren't saved, and fall once";
}

TEST_F(Damage, OverTimeCanWakeASkillThatTakesItsBuffsAway) {
    defender.AddSkill(Skill("ActiveSkillID: 5 ActiveSkillCastType: 2 TriggerConditionType: 1 AllyOrEnemy: 1 "
                            "ActiveSkillType: 6 TargetSelectionRule: 1 ActionID: 77 "
                            "ActiveSkillParameterAttributeID {key: 0 value: 27}"),
                      {}, dice);
    // Each buff takes 0.6 of 1000 health, so the two together are fatal while one alone is not.
    for (const char* buff : {"BuffID: 1", "BuffID: 2"})
        Hold(defender, fmt::format("{} BuffSecondTypeID: 27 BuffAttributeValue: 0.6", buff), &attacker);
    Rules().TakeSnapshots();
    dice.Give({0});
    EXPECT_TRUE(Rules().BUFF_DecreaseHealPoint_Determine(battle->EnemyFormations()));
    // The skill wakes after the first damage and empties his list, as the update shows, yet the
    // second damage still lands. Whatever walks through his buffs must bear that the list changes
    // on the way.
    EXPECT_THAT(TakeDeeds(), ElementsAre("BuffDamage 2 at once: 600, 400 of 1000 left",
                                         "BuffUpdate 2:", "BuffDamage 2 at once: 600, -1 of 1000 left",
                                         "ActiveSkillEffect 2: 77", "Die 2"));
}

TEST_F(Damage, WaitsForADelayedDeath) {
    BuffModel& delay = Hold(defender, "BuffID: 1 BuffSecondTypeID: 25 BuffSettlement: 4 BuffDuration: 1");
    delay.settleCircle = -1;
    defender.ReceiveDamage(950);
    EXPECT_THAT(Strike(), ElementsAre("ReceiveDamage 2: 100, -1 of 1000 left"));
    // His health is gone but he still counts as standing while the buff delays his death.
    EXPECT_TRUE(Rules().DIE_CheckFormationState(defender));
    Rules().HEAL_Buff(defender, *Buff("BuffAttributeValue: 0.5"));
    TakeLines();

    // The first end of a round leaves the delay running, and only the one after the next circle
    // has begun lets him die.
    EXPECT_FALSE(Rules().STEP_RoundEnd());
    EXPECT_TRUE(delay.isValid);
    ++battle->circleIndex;
    EXPECT_TRUE(Rules().STEP_RoundEnd());
    EXPECT_THAT(TakeLines(), ElementsAre("Die 2 at once")) << "no healing saves him";
}

}  // namespace
}  // namespace game
