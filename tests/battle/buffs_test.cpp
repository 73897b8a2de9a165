/*
 * Checks the life of a buff: how long it acts, what it does to attributes, health and shields, and
 * by which rules it enters or leaves somebody's list. Some tests drive a BuffModel by hand through
 * its rounds, others hang buffs on actors with Hold or send them through the skill rules and read
 * the reported lines. The holder is added while the fixture is built, so he is actor 1 in each
 * test.
 */
#include "tests/battle/field_fixture.h"

namespace game {
namespace {

class Buffs : public FieldTest {
  protected:
    // In which of the rounds a buff acts that arrives in round 4 and is counted once in each round from 5 on.
    std::vector<int32_t> ActsIn(const std::string& row, bool isValidAtOnce) {
        const BuffRow config = Buff(row);
        BuffModel buff(*config, holder);
        buff.isValid = isValidAtOnce;
        std::vector<int32_t> rounds;
        for (int32_t round = 5; round < 10; ++round) {
            // The estimate for the other layer comes first in the round. Of the three for Start
            // that follow only one may count, or a buff of two rounds would be over within round
            // 5.
            buff.EstimateData(SkillLayer::Dispose, round);
            for (int count = 0; count < 3; ++count) buff.EstimateData(SkillLayer::Start, round);
            if (buff.isValid) rounds.push_back(round);
        }
        // Round 9 is far beyond the longest duration tried, so the buff has to be over by then.
        EXPECT_TRUE(buff.IsInvalid());
        return rounds;
    }

    BaseActorModel& holder = AddUser(1);
};

TEST_F(Buffs, LastAsManyRoundsAsTheirRowSays) {
    EXPECT_THAT(ActsIn("BuffSettlement: 3 BuffDuration: 1", false), ElementsAre(5));
    EXPECT_THAT(ActsIn("BuffSettlement: 0 BuffDuration: 2", false), ElementsAre(5, 6)) << "0 counts like 3";
    // Being valid on arrival doesn't shorten a duration of two rounds.
    EXPECT_THAT(ActsIn("BuffSettlement: 3 BuffDuration: 2", true), ElementsAre(5, 6));
    // A duration of 0 still gives one round to a buff that has yet to become valid, while one that
    // is valid at once ends at its first count.
    EXPECT_THAT(ActsIn("BuffSettlement: 3 BuffDuration: 0", false), ElementsAre(5));
    EXPECT_THAT(ActsIn("BuffSettlement: 3 BuffDuration: 0", true), IsEmpty());
}

TEST_F(Buffs, ActAgainWhenTheyComeAgain) {
    const BuffRow config = Buff("BuffSettlement: 3 BuffDuration: 1");
    BuffModel buff(*config, holder);
    // The same object lives twice: it acts in round 5 and has ended in round 6, then ReuseExitBuff
    // starts it afresh for rounds 7 and 8.
    for (const int32_t round : {5, 7}) {
        buff.EstimateData(SkillLayer::Start, round);
        EXPECT_TRUE(buff.isValid) << round;
        buff.EstimateData(SkillLayer::Start, round + 1);
        EXPECT_FALSE(buff.isValid) << "it has ended";
        buff.ReuseExitBuff(holder);
    }
}

TEST_F(Buffs, ChangeAttributesByAmountThenByShare) {
    // Attribute 104 adds an amount and 204 a share of the same attack. The amount comes first:
    // (100 + 50) * 1.2 = 180, while the other order would give 170. The third buff isn't valid and
    // must not count.
    Hold(holder, "BuffID: 1 BuffSecondTypeID: 1 BuffAttributeID: 104 BuffAttributeValue: 50");
    Hold(holder, "BuffID: 2 BuffSecondTypeID: 7 BuffAttributeID: 204 BuffAttributeValue: 0.2");
    Hold(holder, "BuffID: 3 BuffSecondTypeID: 1 BuffAttributeID: 104 BuffAttributeValue: 999").isValid =
        false;
    EXPECT_DOUBLE_EQ(holder.GetAtrribteTableValue(Type::PhysicAttackValue, false), 180);
    // The flag asks for the value without buffs.
    EXPECT_DOUBLE_EQ(holder.GetAtrribteTableValue(Type::PhysicAttackValue, true), 100);
    EXPECT_EQ(holder.GetAtrribteTableValue(Type::HolyAttackValue, false), 0) << "he has none of it";

    Hold(holder, "BuffID: 4 BuffSecondTypeID: 3 BuffAttributeID: 104 BuffAttributeValue: -500");
    Hold(holder, "BuffID: 5 BuffSecondTypeID: 3 BuffAttributeID: 105 BuffAttributeValue: -50");
    EXPECT_EQ(holder.GetAtrribteTableValue(Type::PhysicAttackValue, false), 0)
        << "an attack is never negative";
    // Defence, unlike attack, may drop below zero, so formulas that divide by it must be ready for
    // that.
    EXPECT_EQ(holder.GetAtrribteTableValue(Type::PhysicDefenseValue, false), -50);
}

TEST_F(Buffs, OfHealthLeaveNobodyWorse) {
    BuffModel& bigger =
        Hold(holder, "BuffID: 1 BuffSecondTypeID: 1 BuffAttributeID: 101 BuffAttributeValue: 500");
    // Health is filled to 1500 while the larger maximum holds. When the buff ends, the maximum
    // falls back to 1000 but the health stays, so he has more than his maximum.
    holder.ResetCurrentHp();
    bigger.isValid = false;
    EXPECT_EQ(holder.GetCurrentHP(), 1500);
    holder.ReceiveDamage(-50);
    EXPECT_EQ(holder.GetCurrentHP(), 1500) << "a heal takes nothing away";
    // A share of 0.2 would be 200, but he lacks nothing, so the heal is 0 and must not cut him
    // down to 1000.
    Rules().HEAL_ActiveSkill(holder, *Skill("ActiveSkillParameterAttributeValue {key: 0 value: 0.2}"));
    EXPECT_THAT(TakeLines(), ElementsAre("ActiveSkillHeal 1: 0, 1500 of 1000 left"));
}

TEST_F(Buffs, ShieldsHoldAsMuchAsTheirGiverIsWorth) {
    BaseActorModel& giver =
        AddUser(2, [](ActorData& data) { data.attributes[Type::PhysicAttackValue] = 80; });
    // Attribute 104 of the giver sets the strength: 80 * 1.5 = 120. The cast relies on second type
    // 2 making a ShieldBuffModel.
    auto& shield = static_cast<ShieldBuffModel&>(
        Hold(holder, "BuffID: 1 BuffSecondTypeID: 2 BuffParameterA {key: 0 value: 104} BuffParameterB: 1.5",
             &giver));
    EXPECT_EQ(shield.ReceiveDamage(120), ShieldBuffModel::HELD);
    EXPECT_TRUE(shield.isValid) << "it held, if only just";
    // Nothing is left of the 120, so the whole blow goes through, and only now does the shield
    // end.
    EXPECT_EQ(shield.ReceiveDamage(10), 10);
    EXPECT_FALSE(shield.isValid || shield.isEnable);
    // The strength is worked out anew from the one passed in: the holder's attack of 100 * 1.5 =
    // 150.
    shield.ReuseExitBuff(holder);
    EXPECT_EQ(shield.shieldPoint, 150) << "refreshed by somebody stronger";
}

// What each kind of buff does on its way into somebody's list.
TEST_F(Buffs, AreReceivedByTheRulesOfTheirKind) {
    BaseActorModel& ally = AddUser(2);
    const auto give = [&](BaseActorModel& source, BaseActorModel& target, const std::string& text) {
        const BuffRow row = Buff(text);
        // The rules are handed only the buff's number in SkillParameterE, so the source first gets
        // a skill that brings the row along.
        source.AddSkill(Skill(fmt::format("SkillParameterE {{key: 0 value: {}}}", row->buffid())),
                        {{row->buffid(), row}}, dice);
        Rules().SKILL_BUFFHandle_Parameter(
            source, target, *Skill(fmt::format("SkillParameterE {{key: 0 value: {}}}", row->buffid())),
            false);
        return TakeLines();
    };
    // For second type 7 the entry under key 0 of BuffParameterA is the number of stacks allowed.
    const std::string stacks = "BuffID: 7 BuffSecondTypeID: 7 BuffParameterA {key: 0 value: 2}";
    EXPECT_THAT(give(holder, ally, stacks), ElementsAre("ActiveSkillBuff 2: 7 from 1, now: 7"));
    EXPECT_THAT(give(holder, ally, stacks), ElementsAre("ActiveSkillBuff 2: 7 from 1, now: 7 7"));
    EXPECT_THAT(give(holder, ally, stacks), IsEmpty()) << "two stacks are the limit";

    EXPECT_THAT(give(holder, ally, "BuffID: 8 BuffBaseID: 80 BuffSecondTypeID: 1"),
                ElementsAre("ActiveSkillBuff 2: 8 from 1, now: 7 7 8"));
    // Buffs 8 and 9 share BuffBaseID 80, so no second entry appears: the list still shows 8,
    // though 9 is reported as given.
    EXPECT_THAT(give(holder, ally, "BuffID: 9 BuffBaseID: 80 BuffSecondTypeID: 1"),
                ElementsAre("ActiveSkillBuff 2: 9 from 1, now: 7 7 8"))
        << "the same family begins anew";
    EXPECT_THAT(give(holder, ally, "BuffID: 10 BuffSecondTypeID: 1 BuffFirstTypeID: 2"), IsEmpty())
        << "its group allows none";

    EXPECT_THAT(give(holder, holder, "BuffID: 11 BuffSecondTypeID: 9"),
                ElementsAre("ActiveSkillBuff 1: 11 from 1, now: 11"));
    // The aim on the ally ends the holder's own taunt, which is why an empty list is reported for
    // actor 1 first.
    EXPECT_THAT(give(holder, ally, "BuffID: 12 BuffSecondTypeID: 10"),
                ElementsAre("BuffUpdate 1 at once:", "ActiveSkillBuff 2: 12 from 1, now: 7 7 8 12"))
        << "one on a side draws the blows";
    EXPECT_FALSE(ally.GetBuffModels().back()->isValid) << "aiming takes a moment, taunting doesn't";

    EXPECT_THAT(give(ally, holder, "BuffID: 13 BuffSecondTypeID: 25"),
                ElementsAre("ActiveSkillBuff 1: 13 from 2, now: 13"));
    EXPECT_THAT(give(holder, ally, "BuffID: 14 BuffSecondTypeID: 25"), IsEmpty())
        << "the giver holds one himself";

    // BuffParameterA lists the second types that are refused from now on, here 16 and 9.
    Hold(
        holder,
        "BuffID: 15 BuffSecondTypeID: 19 BuffParameterA {key: 0 value: 16} BuffParameterA {key: 1 value: 9}");
    EXPECT_THAT(give(ally, holder, "BuffID: 16 BuffSecondTypeID: 16"), ElementsAre("BuffImmunteControl 1"));
    // The aim of actor 2 is cleared before the immunity is asked, so buff 12 is missing from his
    // list although no taunt takes its place.
    EXPECT_THAT(give(ally, holder, "BuffID: 17 BuffSecondTypeID: 9"),
                ElementsAre("BuffUpdate 2 at once: 7 7 8", "BuffImmunteControl 1"))
        << "refused, but the aim is gone all the same";
}

TEST_F(Buffs, ProtectOnlyWhileTheirGiverStands) {
    BaseActorModel& protector = AddUser(2);
    BaseActorModel& other = AddUser(3);
    Hold(holder, "BuffID: 1 BuffSecondTypeID: 11", &protector);
    Hold(other, "BuffID: 1 BuffSecondTypeID: 11", &protector);
    EXPECT_EQ(Rules().BUFF_Intervene_Determine(holder)->sourceActor, &protector);
    protector.ReceiveDamage(1000);
    // The death takes the buffs he gave away from both who held them, not just from the one who
    // was asked about. The cooldown number in the lines is the largest int32_t.
    Rules().DIE_Trigger(protector);
    EXPECT_EQ(Rules().BUFF_Intervene_Determine(holder), nullptr);
    EXPECT_THAT(TakeLines(), ElementsAre("BuffUpdate 1 at once:", "BuffUpdate 3 at once:",
                                         "ColddownUpdate at once: 2 in 2147483647 of 0", "Die 2"));
}

}  // namespace
}  // namespace game
