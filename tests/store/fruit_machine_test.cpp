#include "gear/gear_controller.h"
#include "player/currency_type.h"
#include "proto/store_records.pb.h"
#include "proto/user_record.pb.h"
#include "store/fruit_machine_controller.h"
#include "store/fruit_machine_models.h"
#include "tests/filled.h"
#include "tests/run_and_kill.h"
#include "tests/store/store_fixture.h"

namespace game {
namespace {

// A machine with coins, gems and gear. A new one always holds the vouchers.
class FruitMachineTest : public StoreFixture {
  protected:
    FruitMachineTest() {
        std::string items =
            "RandomItemID,RandomItemWeight,NeedStageID,LimitPlayerLevelMin,LimitPlayerLevelMax,ItemType,"
            "ItemID,ItemNum\n"
            "1,1,10101,1,99,1,18,5\n2,1,10101,1,99,2,11000203,3\n9,1,10999,1,99,1,1,999\n";
        for (int id = 10; id < 22; ++id) items += std::to_string(id) + ",1,10101,1,99,1,4,100\n";
        battles::UseTables(
            "content/tables",
            {{"PBFruitMachineConfig",
              "FruitMachineID,ActivateNeedPlayerLevel,RefreshNeedRandomTermNum,DrawNeedCurrencyIDs,"
              "DrawNeedCurrencyNums,defaultRandomItemIDs,RandomItemIDs,GuaranteeAwardCondition,"
              "GuaranteeAwardType,GuaranteeAwardID,GuaranteeAwardNum\n"
              "1,11,3,1|1|1,0|10|20,1|9|10|11|12,2|10|11|12|13|14|15|16|17|18|19|20,2|3,1|2,4|11000203,"
              "1000|1\n"
              "2,50,3,1,0,1|10,1|10,5,1,4,1\n"},
             {"PBFruitMachineItemConfig", items}});
        SignIn();
        model().SetLevel(11);
        Keep();
        MessageCenter::SendMessage(TypableMessage(MessageType::Model_User_LevelUp));
        Give(CurrencyType::GEM, 1000 - double(Has(CurrencyType::GEM)));
    }
    FruitMachineController& machines() { return player<FruitMachineController>(); }
    std::vector<int32_t> Items() {
        std::vector<int32_t> ids;
        for (const auto& slot : model().MachineItems[1]) ids.push_back(slot->randomItemId);
        return ids;
    }
    int CountDrawn() {
        return int(std::ranges::count_if(model().MachineItems[1],
                                         [](const auto& slot) { return slot->collectedRandom; }));
    }
};

TEST_F(FruitMachineTest, ItComesWithItsLevelAndHoldsItsFirstThing) {
    ASSERT_EQ(model().FruitMachineModels.size(), 1u) << "the other one comes later";
    EXPECT_EQ(Items().size(), 3u);
    EXPECT_EQ(std::ranges::count(Items(), 1), 1);
    EXPECT_TRUE(machines().HasNews());
    EXPECT_TRUE(FruitMachineController::IsMachineCollectFree(*machines().FindMachine(1)));
}

TEST_F(FruitMachineTest, DrawsCostMoreAndMoreAndBeginAnewEachDay) {
    // One of three is drawn, and two are too few to go on with.
    machines().Draw(1);
    EXPECT_EQ(Items().size(), 9u);
    EXPECT_EQ(Has(CurrencyType::GEM), 1000);
    for (int draw = 0; draw < 4; ++draw) machines().Draw(1);
    EXPECT_EQ(Has(CurrencyType::GEM), 1000 - 10 - 3 * 20);
    EXPECT_EQ(CountDrawn(), 4);
    SignIn();
    EXPECT_EQ(CountDrawn(), 4);
    machines().Draw(1);
    machines().Draw(1);
    EXPECT_EQ(CountDrawn(), 0) << "three are left, so it is filled";
    EXPECT_EQ(machines().FindMachine(1)->rewardPoints, 3) << "the dearest award needs no more";

    Play(86400);
    EXPECT_TRUE(FruitMachineController::IsMachineCollectFree(*machines().FindMachine(1)));
    server.Refuse();
    machines().Draw(1);
    EXPECT_EQ(machines().FindMachine(1)->purchaseTime, 0);
}

TEST_F(FruitMachineTest, PointsBringACertainAward) {
    const CustomDouble coins = Has(CurrencyType::COIN);
    machines().CollecGuanteeAward(1);
    EXPECT_EQ(dialogs.tips.size(), 1u);
    const auto machine = machines().FindMachine(1);
    machine->rewardPoints = 1;
    machines().CollecGuanteeAward(1);
    EXPECT_EQ(Has(CurrencyType::COIN), coins) << "a point is missing";
    machine->rewardPoints = 3;
    machines().CollecGuanteeAward(1);
    EXPECT_EQ(Has(CurrencyType::COIN), coins + 1000);
    EXPECT_EQ(machine->rewardPoints, 0);
    for (int award = 0; award < 2; ++award) {
        machine->rewardPoints = 3;
        machines().CollecGuanteeAward(1);
    }
    EXPECT_EQ(model().MachineBagModels.size(), 2u) << "the last one comes again";
}

TEST_F(FruitMachineTest, TheBasketIsEmptiedAsFarAsThereIsRoom) {
    const auto win = [&](int count) {
        for (int i = 0; i < count; ++i) {
            machines().FindMachine(1)->guaranteeTime = 1;
            machines().FindMachine(1)->rewardPoints = 3;
            machines().CollecGuanteeAward(1);
        }
    };
    win(3);
    while (player<GearController>().LeftGearPackageCapacity() > 2)
        player<GearController>().ObtainGearModel(11000003);
    machines().CollectBagItems();
    EXPECT_EQ(model().MachineBagModels.size(), 1u);
    EXPECT_EQ(dialogs.tips.size(), 1u);
    win(2);
    SignIn();
    EXPECT_EQ(model().MachineBagModels.size(), 3u) << "each has a key of its own";
    EXPECT_EQ(player<GearController>().FindGearNumByConfigId(11000203), 2);

    win(97);
    const CustomDouble gems = Has(CurrencyType::GEM);
    machines().Draw(1);
    EXPECT_EQ(Has(CurrencyType::GEM), gems);
    EXPECT_EQ(machines().FindMachine(1)->purchaseTime, 0) << "there is no room for what may come";
}

TEST_F(FruitMachineTest, RowsAndRecordsHoldTheSame) {
    DBFruitMachineModel row = FillRow<DBFruitMachineModel>();
    row.lastAsyncTime = "2021-03-05T14:07:09.123";
    EXPECT_EQ(FruitMachineModel(FruitMachineModel(row).ConvertToProtoBuffer()).ToDBModel(), row);
    DBFruitMachineItemModel slot = FillRow<DBFruitMachineItemModel>();
    slot.machineItemId = 309;
    EXPECT_EQ(FruitMachineItemModel(slot).SlotId(), 9);
    EXPECT_EQ(FruitMachineItemModel(FruitMachineItemModel(slot).ConvertToProtoBuffer()).ToDBModel(), slot);
    const auto entry = FillRow<DBFruitMachineBagModel>();
    EXPECT_EQ(FruitMachineBagModel(FruitMachineBagModel(entry).ConvertToProtoBuffer()).ToDBModel(), entry);

    UserModel copy("copy", "");
    ASSERT_TRUE(ConvertGameData(ToProtoGameData(model()), copy));
    EXPECT_EQ(copy.MachineItems[1].size(), Items().size());
}

// Whenever the phone dies, each draw has its price, its point and its coins.
TEST_F(FruitMachineTest, KilledAtAnyMomentEachDrawIsWhole) {
    battles::UseTables(
        "content/tables",
        {{"PBFruitMachineConfig",
          "FruitMachineID,RefreshNeedRandomTermNum,DrawNeedCurrencyIDs,DrawNeedCurrencyNums,"
          "RandomItemIDs,GuaranteeAwardCondition\n1,3,1,10,1|2|3|4|5|6|7|8|9,1000000\n"},
         {"PBFruitMachineItemConfig",
          "RandomItemID,RandomItemWeight,NeedStageID,LimitPlayerLevelMax,ItemType,ItemID,ItemNum\n"
          "1,1,10101,99,1,18,5\n2,1,10101,99,1,18,5\n3,1,10101,99,1,18,5\n4,1,10101,99,1,18,5\n"
          "5,1,10101,99,1,18,5\n6,1,10101,99,1,18,5\n7,1,10101,99,1,18,5\n8,1,10101,99,1,18,5\n"
          "9,1,10101,99,1,18,5\n"}});
    machines().FindMachine(1)->poolState = int32_t(FruitMachinePoolState::Normal);
    Give(CurrencyType::GEM, 1e8);
    (void)SaveDB(model());
    double draws = 0;
    for (int round = 0; round < 8; ++round) {
        SignOut();
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int n) {
            if (n == 0) SignIn();
            machines().Draw(1);
        });
        SignIn();
        draws = Has(CurrencyType::SkinVoucher) / 5;
        EXPECT_EQ(machines().FindMachine(1)->rewardPoints, draws);
        EXPECT_EQ(model().currencyProperty[CurrencyType::GEM].Spent, 10 * draws);
        EXPECT_EQ(CountDrawn(), int(draws) % 6) << "the sixth draw fills it anew";
    }
    EXPECT_GT(draws, 0) << "hardly anything was done";
}

}  // namespace
}  // namespace game
