#include "tests/battle/field_fixture.h"

namespace game {
namespace {

class Skills : public FieldTest {
  protected:
    void Learn(BaseActorModel& actor, const std::string& row, std::initializer_list<BuffRow> buffs = {}) {
        std::map<int32_t, BuffRow> byId;
        for (const BuffRow& buff : buffs) byId[buff->buffid()] = buff;
        actor.AddSkill(Skill(row), byId, dice);
    }
    std::vector<std::string> Turn(BaseActorModel& actor, std::initializer_list<double> rolls) {
        dice.Give(rolls);
        Rules().STEP_ActorDispose(actor);
        return TakeDeeds();
    }

    BaseActorModel& hero = AddUser(1);
    BaseActorModel& enemy = AddEnemy(1);
};

constexpr const char* HEAL =
    "ActiveSkillID: 1 ActiveSkillCastType: 1 ActiveSkillType: 2 AllyOrEnemy: 1 TargetSelectionRule: 1 "
    "CastCooldownTime: 3 ActiveSkillParameterAttributeValue {key: 0 value: 0.1}";

TEST_F(Skills, InALoopRestBetweenCasts) {
    dice.Give({2});
    Learn(hero, std::string(HEAL) + " RandomCastMinRound: 2 RandomCastMaxRound: 4");
    std::vector<bool> casts;
    for (battle->circleIndex = 0; battle->circleIndex < 6; ++battle->circleIndex) {
        const bool isReady = battle->circleIndex == 1 || battle->circleIndex == 4;
        casts.push_back(Turn(hero, {isReady ? 0.0 : 9999.0}).front().starts_with("ActiveSkill 1"));
    }
    EXPECT_THAT(casts, ElementsAre(false, true, false, false, true, false));
}

TEST_F(Skills, ThatWaitForSomethingGoFirst) {
    Learn(hero, HEAL);
    Learn(hero,
          "ActiveSkillID: 2 ActiveSkillCastType: 2 TriggerConditionType: 2 TriggerConditionParameterB: 0.5 "
          "CastTimeLimit: 1 ActiveSkillType: 1 AllyOrEnemy: 2");
    Hold(hero, "BuffID: 1 BuffSecondTypeID: 18 BuffDuration: 9");
    EXPECT_THAT(Turn(hero, {9999}).front(), "Attack 1: [2]") << "silenced, and not weak enough";
    hero.ReceiveDamage(500);
    EXPECT_THAT(Turn(hero, {0}).front(), "ActiveSkill 1 at once: skill 2 on [2]")
        << "silence doesn't stop it";
    EXPECT_THAT(Turn(hero, {9999}).front(), "Attack 1: [2]") << "once in a battle";
    hero.RemoveBuffs([](const BuffModel&) { return true; });
    EXPECT_THAT(Turn(hero, {0}).front(), "ActiveSkill 1 at once: skill 1 on [1]");
}

TEST_F(Skills, CountTheFallen) {
    for (const int32_t place : {2, 3, 4}) AddUser(place);
    Learn(hero,
          "ActiveSkillID: 3 ActiveSkillCastType: 2 TriggerConditionType: 3 TriggerConditionParameterA: 2 "
          "ActiveSkillType: 2 AllyOrEnemy: 1 TargetSelectionRule: 1");
    const auto fall = [&](size_t who) {
        battle->InitialUserFormation[who]->ReceiveDamage(1000);
        Rules().DIE_Trigger(*battle->InitialUserFormation[who]);
        TakeLines();
    };
    fall(1);
    EXPECT_THAT(Turn(hero, {9999}).front(), testing::StartsWith("Attack")) << "one isn't enough";
    fall(2);
    fall(3);
    EXPECT_THAT(Turn(hero, {0}), testing::SizeIs(2)) << "three are enough for one cast";
    EXPECT_THAT(Turn(hero, {9999}).front(), testing::StartsWith("Attack")) << "they count once";
}

TEST_F(Skills, CountTheFallenOfEveryWaveAnew) {
    Learn(hero,
          "ActiveSkillID: 3 ActiveSkillCastType: 2 TriggerConditionType: 4 TriggerConditionParameterA: 1 "
          "ActiveSkillType: 2 AllyOrEnemy: 1 TargetSelectionRule: 1");
    for (const char* wave : {"first", "second"}) {
        AddEnemy(2);
        BaseActorModel& fallen = AddEnemy(3);
        fallen.ReceiveDamage(1000);
        Rules().DIE_Trigger(fallen);
        TakeLines();
        EXPECT_THAT(Turn(hero, {0}).front(), testing::StartsWith("ActiveSkill")) << wave;
        battle->ClearSide(ActorGroup::Enemy);
    }
}

TEST_F(Skills, AnswerALastBlowOnceInAChain) {
    const std::string strike =
        "ActiveSkillCastType: 2 TriggerConditionType: 1 ActiveSkillType: 1 AllyOrEnemy: 2 ActionID: 99 "
        "ActiveSkillParameterAttributeValue {key: 0 value: 100}";
    Learn(hero, "ActiveSkillID: 1 " + strike);
    Learn(enemy, "ActiveSkillID: 2 " + strike);
    Rules().TakeSnapshots();
    EXPECT_EQ(Rules().SKILL_DAMAGE_Handle(hero, 999), -1) << "he would live";
    dice.Give({0, 0});
    Rules().DAMAGE_AtiveSkill(enemy, hero, nullptr, *Skill(strike));
    EXPECT_THAT(TakeDeeds(),
                ElementsAre("ActiveSkillDamage 1: 10000, -1 of 1000 left", "Die 1",
                            "ActiveSkillDamage 2: 10000, -1 of 1000 left", "ActiveSkillEffect 2: 99, unknown",
                            "Die 2", "ActiveSkillDamage 1: 10000, -1 of 1000 left",
                            "ActiveSkillEffect 1: 99, unknown"));
}

TEST_F(Skills, WaitForThePlayersChoice) {
    battle->isAuto = false;
    AddEnemy(2);
    Learn(hero,
          "ActiveSkillID: 4 ActiveSkillCastType: 1 ManualCastSkill: 1 CastCooldownTime: 2 ActiveSkillType: 8 "
          "AllyOrEnemy: 2 TargetSelectionRule: 4 TargetSelectionParameter: 1");
    EXPECT_THAT(Turn(hero, {0}),
                ElementsAre("ActiveSKillSelector at once: 1 with skill 4 on one of [2, 3]",
                            "ActorChangeLayer 1 at once", "ActorChangeLayer 2 at once, arrow, fade",
                            "ActorChangeLayer 3 at once, arrow, fade"));
    EXPECT_TRUE(battle->isPause);

    const ActiveSkillRow row = hero.GetActiveLoopSkillModels().front().config;
    dice.Give({9999});
    Rules().SKILL_NotAutoSelectComplete(1, 0, {2, 3}, *row);
    EXPECT_THAT(TakeDeeds(), ElementsAre("ActorRestoreLayer 1 at once", "ActorRestoreLayer 2 at once",
                                         "ActorRestoreLayer 3 at once", "Attack 1: [2]", testing::_))
        << "a simple blow instead; the skill stays ready";
    EXPECT_EQ(hero.GetActiveLoopSkillModels().front().currentColdRound, 0);

    Rules().SKILL_NotAutoSelectComplete(1, 3, {2, 3}, *row);
    EXPECT_THAT(TakeDeeds(), testing::Contains("ActiveSkill 1 at once: skill 4 on [3]"));
    EXPECT_EQ(hero.GetActiveLoopSkillModels().front().currentColdRound, 2);
    Rules().SKILL_NotAutoSelectComplete(1, 99, {2, 3}, *row);
    EXPECT_THAT(TakeDeeds(), testing::SizeIs(3)) << "nobody there: the turn is lost";
}

// One skill of each kind on enemy 2, who holds a shield, a taunt and a stun.
TEST_F(Skills, DoWhatTheirKindSays) {
    AddEnemy(2);
    const BuffRow gift = Buff("BuffID: 30 BuffSecondTypeID: 7 BuffParameterA {key: 0 value: 9}");
    Learn(hero,
          "ActiveSkillCastType: 1 ManualCastSkill: 1 CastCooldownTime: 5 TargetBuffID {key: 0 value: 30}",
          {gift});
    const auto effect = [&](int32_t type, std::initializer_list<double> rolls) {
        dice.Give(rolls);
        enemy.RemoveBuffs([](const BuffModel&) { return true; });
        hero.RemoveBuffs([](const BuffModel&) { return true; });
        enemy.ResetCurrentHp();
        enemy.ReceiveDamage(500);
        for (const int32_t id : {9, 9, 16}) Hold(enemy, fmt::format("BuffID: {0} BuffSecondTypeID: {0}", id));
        Rules().TakeSnapshots();
        TakeLines();
        Rules().SKILL_TakeEffect(
            hero,
            *Skill(fmt::format(
                "ActiveSkillType: {} TargetBuffID {{key: 0 value: 0}} TargetBuffID {{key: 1 value: 30}} "
                "TargetBuffID {{key: 2 value: 31}} TargetBuffChance: 5000 SkillParameterC: 0.2 "
                "SkillParameterE {{key: 0 value: 30}} "
                "ActiveSkillParameterAttributeID {{key: 0 value: 9}} "
                "ActiveSkillParameterAttributeValue {{key: 0 value: 0.1}}",
                type)),
            {enemy.GetID()}, Rules().SnapshotOf(ActorGroup::Enemy));
        return TakeLines();
    };
    const std::string damage = "ActiveSkillDamage 2: 10, 490 of 1000 left";
    const std::string heal = "ActiveSkillHeal 2: 100, 600 of 1000 left";
    const std::string given = "ActiveSkillBuff 2: 30 from 1, now: 9 9 16 30";
    EXPECT_THAT(effect(1, {}), ElementsAre(damage));
    EXPECT_THAT(effect(2, {}), ElementsAre(heal));
    EXPECT_THAT(effect(3, {5000, 0}), ElementsAre(given, given + " 30")) << "one by chance, one for sure";
    EXPECT_THAT(effect(4, {5001, 0}), ElementsAre(damage)) << "the chance fails; nobody has buff 31 to give";
    EXPECT_THAT(effect(5, {0, 0}), ElementsAre(heal, given));
    EXPECT_THAT(effect(6, {0, 0}),
                ElementsAre("BuffUpdate 2: 16", "ActiveSkillBuff 2: 30 from 1, now: 16 30"));
    EXPECT_THAT(effect(7, {0, 0}), ElementsAre("BuffUpdate 2: 16", "ActiveSkillBuff 1: 30 from 1, now: 30"));
    EXPECT_THAT(effect(8, {0, 0}), ElementsAre("ColddownUpdate at once: 2 in 2147483647 of 0", given));
    EXPECT_THAT(effect(9, {0, 0}), ElementsAre("ActiveSkillDamage 1: 200, 800 of 1000 left", given));
    EXPECT_THAT(effect(10, {0, 0, 0, 0}),
                ElementsAre("ActiveSkillBuff 1: 30 from 1, now: 30",
                            "ActiveSkillBuff 1: 30 from 1, now: 30 30", "BuffUpdate 2 at once: 16"))
        << "a chance for each that he ate";
    EXPECT_THAT(effect(11, {}), IsEmpty());
}

TEST_F(Skills, BeforeTheBattleLeaveEverybodyInFullHealth) {
    const BuffRow bigger = Buff("BuffID: 40 BuffSecondTypeID: 9");
    Learn(hero,
          "ActiveSkillCastType: 3 ActiveSkillType: 3 AllyOrEnemy: 1 TargetSelectionRule: 1 SkillParameterE "
          "{key: 0 value: 40}",
          {bigger});
    hero.ReceiveDamage(300);
    Rules().STEP_AllForamtionInitComplete(battle->UserFormations());
    EXPECT_THAT(TakeDeeds(), ElementsAre("ActiveSkillBuff 1 at once: 40 from 1, now: 40"));
    EXPECT_EQ(hero.GetCurrentHP(), 1000);
}

}  // namespace
}  // namespace game
