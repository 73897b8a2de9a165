#pragma once
#include "levelmap/stage_models.h"
#include "levelmap/stage_progress.h"
#include "player/currency_type.h"
#include "player/stored_feature.h"
#include "player/wallet.h"
#include "tests/player/player_fixture.h"

namespace game {

// A small world: two lands of two stages, and a second difficulty with a single one. Its first land gathers
// 60 coins an hour.
class StagesFixture : public PlayerFixture {
  protected:
    StagesFixture() {
        device.SetUtcTicks(DateTime(2021, 3, 5, 12, 0, 0).Ticks());
        tables.Write("PBStageDifficultyLevelConfig",
                     "StageDifficultyLevel,StageGroupIDs\n1,101|102\n2,201\n");
        tables.Write(
            "PBStageGroupConfig",
            "StageGroupID,StageDifficultyLevel,StageIDs,StageProduceCurrencyIDs,StageProduceRates,"
            "StageProduceCycles,StageProduceLimits,StageProduceIncrements\n"
            "101,1,10101|10102,4,60,3600,600,100\n102,1,10201|10202,4|6,60|1,3600|3600,600|10,100|1\n"
            "103,1,10109|10110,,,,,\n201,2,20101,,,,,\n");
        tables.Write("PBStageConfig",
                     "StageID,StageGroupID,StageShowOrder,RearStageID,StageExpendCurrencyNum,BattleTimeLimit,"
                     "PlayerEXPRewardNum,StageStarQuestIDs,CurrencyIDs,CurrencyProbabilityValues,"
                     "CurrencyValueMINs,CurrencyValueMAXs\n"
                     "10101,101,1-1,10102,6,5,10,1|2|3,4,10000,100,100\n"
                     "10102,101,1-2,10201,6,5,10,1|2|3,4,10000,100,100\n"
                     "10201,102,2-1,10202,0,3,10,1|2|3,4,10000,100,100\n"
                     "10202,102,2-2,0,6,5,10,1|2|3,4,10000,100,100\n"
                     "20101,201,1-1,0,6,5,10,1|2|3,4,10000,100,100\n"
                     // What the gates ask for.
                     "10109,103,,10110,6,5,0,,,,,\n10110,103,,0,6,5,0,,,,,\n");
    }
    void SetUp() override { SignIn(); }

    // Lets films load and end.
    void RunFrames() {
        for (int frame = 0; frame < 4; ++frame) engine.Frame(0.1);
    }

    static StageProgress& stages() { return player<StageProgress>(); }
    static double Has(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
};

}  // namespace game
