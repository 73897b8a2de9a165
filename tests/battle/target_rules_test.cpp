#include "battle/engine/battle_selector_rule.h"
#include "tests/battle/field_fixture.h"

namespace game {
namespace {

using Ids = std::vector<int32_t>;

// The caster 1 stands at place 2 of his side; on the other side 2 to 5 stand at the places 1, 2, 5 and 6.
// Health is less the higher the id, but for 5, who has most.
class TargetRules : public FieldTest {
  protected:
    TargetRules() {
        caster = &AddUser(2);
        for (const int32_t place : {1, 2, 5, 6}) AddEnemy(place);
        for (const int32_t id : {2, 3, 4}) enemies().Find(id)->ReceiveDamage(id * 200);
    }
    ActorMap& enemies() { return battle->EnemyFormations(); }

    Ids Automatic(int32_t rule, int32_t count, std::initializer_list<double> rolls = {}) {
        dice.Give(rolls);
        return selector.AUTO_PickTargetListByRule(rule, enemies().All(), *caster, count);
    }
    Ids Taunted(int32_t taunter, int32_t rule, int32_t count, std::initializer_list<double> rolls = {}) {
        dice.Give(rolls);
        return selector.TAUNT_MonsterPickTargetListByRule(*enemies().Find(taunter), rule, enemies().All(),
                                                          *caster, count);
    }
    Ids Completed(int32_t selected, int32_t rule, int32_t count, std::initializer_list<double> rolls = {}) {
        dice.Give(rolls);
        const Ids offered = selector.NotAUTO_PickTargetListByRule(rule, enemies().All(), *caster);
        return selector.NotAUTO_PickTargetListByRuleAfterSelect(rule, *caster, *enemies().Find(selected),
                                                                offered, enemies().All(), count);
    }

    BattleSelectorRule selector{dice};
    BaseActorModel* caster;
};

TEST_F(TargetRules, PickByThemselves) {
    EXPECT_THAT(Automatic(0, 0), ElementsAre(3)) << "who stands opposite";
    EXPECT_THAT(Automatic(1, 1), IsEmpty()) << "the caster is on the other side";
    EXPECT_THAT(Automatic(2, 0), ElementsAre(2, 3, 4, 5));
    EXPECT_THAT(Automatic(3, 2), ElementsAre(4, 3)) << "the weakest first";
    EXPECT_THAT(Automatic(4, 3, {1, 0}), ElementsAre(3, 2)) << "no more than stand in front";
    EXPECT_THAT(Automatic(5, 1, {1}), ElementsAre(5));
    EXPECT_THAT(Automatic(6, 3, {0, 0, 1}), ElementsAre(2, 2, 3));
    EXPECT_THAT(Automatic(8, 2, {3, 0}), ElementsAre(5, 2));
    EXPECT_THAT(Automatic(9, 2, {3, 3}), ElementsAre(5, 5));
    EXPECT_THAT(Automatic(10, 9, {0, 0}), ElementsAre(2, 3)) << "the caster's row, without him";
    EXPECT_THAT(Automatic(11, 2, {0}), ElementsAre(4)) << "behind whoever stands opposite";
    EXPECT_THAT(Automatic(12, 0), ElementsAre(3, 4));
    EXPECT_THAT(Automatic(14, 1), IsEmpty());
    EXPECT_THAT(Automatic(-1, 1), IsEmpty());
    EXPECT_THAT(Automatic(9, -5), IsEmpty());
}

TEST_F(TargetRules, FallBackToTheOtherRow) {
    enemies().Remove(*enemies().Find(2));
    enemies().Remove(*enemies().Find(3));
    EXPECT_THAT(Automatic(0, 0), ElementsAre(4));
    EXPECT_THAT(Automatic(4, 9, {1, 0}), ElementsAre(5, 4));
    enemies().Remove(*enemies().Find(4));
    EXPECT_THAT(Automatic(0, 0, {0}), ElementsAre(5)) << "nobody opposite: any of them";
}

TEST_F(TargetRules, AreBuiltAroundATaunter) {
    EXPECT_THAT(Taunted(5, 0, 1), ElementsAre(5));
    EXPECT_THAT(Taunted(4, 3, 3), ElementsAre(3, 2, 4)) << "he comes last, however weak";
    EXPECT_THAT(Taunted(2, 5, 3, {0}), ElementsAre(2, 3)) << "with others of his row";
    EXPECT_THAT(Taunted(2, 7, 3, {0, 0}), ElementsAre(2, 3, 3));
    EXPECT_THAT(Taunted(2, 8, 2, {2}), ElementsAre(5, 2));
    EXPECT_THAT(Taunted(4, 12, 1), ElementsAre(4, 3));
    EXPECT_THAT(Taunted(4, 2, 1), ElementsAre(2, 3, 4, 5)) << "nothing special for him";
    EXPECT_THAT(Taunted(4, 9, 0), ElementsAre(4));
}

TEST_F(TargetRules, AreBuiltAroundThePlayersChoice) {
    EXPECT_THAT(selector.NotAUTO_PickTargetListByRule(4, enemies().All(), *caster), ElementsAre(2, 3));
    EXPECT_THAT(selector.NotAUTO_PickTargetListByRule(7, enemies().All(), *caster), ElementsAre(4, 5));
    EXPECT_THAT(Completed(5, 0, 1), ElementsAre(5));
    EXPECT_THAT(Completed(5, 2, 1), ElementsAre(2, 3, 4, 5));
    EXPECT_THAT(Completed(5, 3, 3), ElementsAre(5, 4, 3));
    EXPECT_THAT(Completed(3, 4, 3, {0}), ElementsAre(3, 2));
    EXPECT_THAT(Completed(3, 6, 3, {1, 0}), ElementsAre(3, 3, 2));
    EXPECT_THAT(Completed(4, 12, 1), ElementsAre(4, 3));
    EXPECT_THAT(Completed(4, 99, 1), ElementsAre(4));
}

TEST_F(TargetRules, KnowTheCastersOwnPlace) {
    AddUser(5);  // behind him
    AddUser(3);
    const auto& friends = battle->UserFormations().All();
    const auto pick = [&](int32_t rule, int32_t count, std::initializer_list<double> rolls) {
        dice.Give(rolls);
        return selector.AUTO_PickTargetListByRule(rule, friends, *caster, count);
    };
    EXPECT_THAT(pick(1, 1, {}), ElementsAre(1));
    EXPECT_THAT(pick(10, 9, {1, 0}), ElementsAre(7, 1));
    EXPECT_THAT(pick(11, 1, {1}), ElementsAre(6));
    EXPECT_THAT(pick(13, 9, {0, 0}), ElementsAre(6, 7));

    const auto complete = [&](int32_t count, std::initializer_list<double> rolls) {
        dice.Give(rolls);
        return selector.NotAUTO_PickTargetListByRuleAfterSelect(11, *caster, *caster, {1}, friends, count);
    };
    EXPECT_THAT(complete(2, {}), ElementsAre(1, 1));
    EXPECT_THAT(complete(3, {0}), ElementsAre(1, 1, 6));
}

}  // namespace
}  // namespace game
