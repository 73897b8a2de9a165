#include "tests/battle/field_fixture.h"

namespace game {
namespace {

class TurnOrder : public FieldTest {
  protected:
    std::vector<int32_t> Order() {
        std::vector<int32_t> ids;
        for (const BaseActorModel* actor : battle->SortedActor()) ids.push_back(actor->GetID());
        return ids;
    }
    static std::function<void(ActorData&)> Speed(double speed) {
        return [speed](ActorData& data) { data.attributes[Type::SpeedValue] = speed; };
    }
};

TEST_F(TurnOrder, IsBySpeedThenBySideThenByArrival) {
    AddUser(1, Speed(100));
    AddUser(2, Speed(100));
    AddEnemy(1, Speed(120));
    AddEnemy(2, Speed(100));
    EXPECT_EQ(battle->InitBattleStepList(), StepType::CircleBegin);
    EXPECT_THAT(Order(), ElementsAre(3, 1, 2, 4));
}

TEST_F(TurnOrder, GoesOnWhoeverFalls) {
    for (const double speed : {140, 130, 120, 110}) AddUser(1, Speed(speed));
    const auto actorsFrom = [&](int32_t fallen) {
        battle->InitBattleStepList();
        std::vector<int32_t> acted;
        for (StepType step = battle->OnMoveNextStep(); step == StepType::ActorDispose;
             step = battle->OnMoveNextStep()) {
            acted.push_back(battle->GetCurrentActiveActor()->GetID());
            if (acted.size() == 2) battle->RemoveActorFromSortList(*battle->UserFormations().Find(fallen));
        }
        return acted;
    };
    EXPECT_THAT(actorsFrom(1), ElementsAre(1, 2, 3, 4)) << "somebody who had his turn";
    EXPECT_THAT(actorsFrom(2), ElementsAre(1, 2, 3, 4)) << "in his own turn";
    EXPECT_THAT(actorsFrom(3), ElementsAre(1, 2, 4)) << "before his turn";

    EXPECT_EQ(battle->stepIndex, 4) << "one step less than before";
    battle->OnMoveNextStep();
    EXPECT_EQ(battle->circleIndex, 1);
    EXPECT_EQ(battle->stepIndex, 0);
}

TEST_F(TurnOrder, ARoundTellsWhatHappensInIt) {
    AddUser(1);
    AddEnemy(1);
    battle->enemyRound = 4;
    battle->maxRound = 3;
    battle->InitBattleStepList();
    EXPECT_FALSE(battle->RunStep(StepType::CircleBegin)) << "nobody has to wait for it";
    EXPECT_THAT(TakeLines(), ElementsAre("NewRoundUpdate at once: 0, 1 against 3/3",
                                         "NewRound 1 at once:", "NewRound 2 at once:"));
    battle->OnMoveNextStep();
    dice.Give({9999});  // nothing happens to the blow
    EXPECT_TRUE(battle->RunStep(StepType::ActorDispose));
    EXPECT_THAT(TakeLines(),
                ElementsAre("ColddownUpdate at once: 1 in 2147483647 of 0", "MoveTarget 1 at once: 2",
                            "Attack 1: [2]", "ReceiveDamage 2: 100, 900 of 1000 left", "MoveBack 1: 2"));
    EXPECT_FALSE(battle->RunStep(StepType::CircleEnd));
    EXPECT_THAT(TakeLines(), IsEmpty());
}

}  // namespace
}  // namespace game
