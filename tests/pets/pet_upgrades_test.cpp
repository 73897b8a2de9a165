#include "pets/pet_upgrades.h"

#include "player/currency_type.h"
#include "player/wallet.h"
#include "tests/pets/pet_tables.h"
#include "tests/run_and_kill.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

using State = PetCheckUpgradeState;
using testing::ElementsAre;

class PetUpgradesTest : public PetFixture {
  protected:
    static PetUpgrades& upgrades() { return player<PetUpgrades>(); }
    static CustomDouble Count(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
    static void Give(int32_t currency, double amount) {
        player<Wallet>().EarnCurrency(currency, amount, true);
    }
    // The pet book grants these privileges.
    void Grant(const char* privileges, const char* ids) {
        tables.Write("PBPrivilegeConfig",
                     std::string("PrivilegeID,PrivilegeTypeID,PrivilegeParameterA,PrivilegeParameterB\n") +
                         privileges);
        tables.Write(
            "PBCollectionConfig",
            std::string("CollectionID,CollectionType,BookPoint,PrivilegeIDs\n") + "1,2,0," + ids + "\n");
    }
    static std::vector<int32_t> Gifts(const PetModel& pet) {
        std::vector<int32_t> ids;
        for (const auto& slot : pet.variationModel) ids.push_back(slot.attritebuteId);
        ids.resize(3);
        return ids;
    }
};

TEST_F(PetUpgradesTest, LevelsCostCoinsAndEndWithTheStar) {
    PetModel& pet = Pet(3001);
    EXPECT_EQ(upgrades().UpgradePetLevelEnable(pet), State::NOT_ENOUGHT_CURRENCY);
    upgrades().UpgradePetLevel(pet);
    EXPECT_EQ(pet.PetLevel(), 1);
    Give(CurrencyType::COIN, 10'000);
    for (int i = 0; i < 5; ++i) upgrades().UpgradePetLevel(pet);
    EXPECT_EQ(pet.PetLevel(), 4);
    EXPECT_EQ(Count(CurrencyType::COIN), 10'000 - 100 - 200 - 300);
    EXPECT_EQ(upgrades().UpgradePetLevelEnable(pet), State::SRAR_LEVEL_LIMITED);
    pet.growLevel = 5;
    EXPECT_EQ(upgrades().UpgradePetLevelEnable(pet), State::MAX_LEVEL_LIMITED);
    SignIn();
    EXPECT_EQ(Pet(3001).PetLevel(), 4);
    EXPECT_EQ(Count(CurrencyType::COIN), 9'400);
}

TEST_F(PetUpgradesTest, AStarTakesLuck) {
    PetModel& pet = Pet(3001);  // 50 fragments are left
    pet.growLevel = 3;
    ScriptedDice dice(device, {0.6});
    EXPECT_EQ(upgrades().UpgradePetStarLevel(pet), 0);
    EXPECT_EQ(pet.PetStar(), 1);
    EXPECT_EQ(pet.PetLevel(), 1);
    EXPECT_EQ(pets().GetFrameCount(3001), 40);
    EXPECT_DOUBLE_EQ(upgrades().GetStarupSuccessRate(pet), 0.52);
    // The new star opens two slots: the groups 302 and then 301, whose second gift is drawn.
    dice.Give({0.52, 11, 0, 0, 11});
    EXPECT_EQ(upgrades().UpgradePetStarLevel(pet), 1);
    EXPECT_EQ(pet.PetStar(), 2);
    EXPECT_EQ(pet.upgradeFailedTime, 0);
    EXPECT_DOUBLE_EQ(upgrades().GetStarupSuccessRate(pet), 0.2) << "the next one is harder";
    EXPECT_THAT(Gifts(pet), ElementsAre(32, 34, -1));
    EXPECT_EQ(upgrades().UpgradePetStarEnable(pet), State::PLAYER_LEVEL_LIMITED);
    model().SetLevel(3);
    Keep();
    EXPECT_EQ(upgrades().UpgradePetStarEnable(pet), State::UPGRADEABLE) << "30 fragments";
    EXPECT_EQ(player<PetController>().GetFrameCount(3001), 30);
}

TEST_F(PetUpgradesTest, PastTheEndOfItsPricesThereIsNoStar) {
    PetModel& pet = Pet(3001);
    pet.UpgradeStar(2, 5);
    Keep();
    pets().ObtainFragment(3001, 1000, false);
    EXPECT_EQ(PetUpgrades::GetFragmentUpgradePetStar(3, 1, 3001), 0);
    EXPECT_EQ(upgrades().UpgradePetStarEnable(pet), State::MAX_STAR_LEVEL_LIMITED);
    EXPECT_EQ(upgrades().UpgradePetStarLevel(pet), -1);
    EXPECT_EQ(pet.PetLevel(), 6);
}

TEST_F(PetUpgradesTest, ThePetBookLetsPetsRiseSooner) {
    tables.Write(
        "PBPetStarLevelCoefficientConfig",
        "PetStarLevel,PetStarLimitPetLevel,PetUpStarNeedPlayerLevel\n0,1,1\n1,4,10\n2,5,20\n3,6,30\n");
    EXPECT_EQ(upgrades().GetPetStarUpgradeNeedLevel(2), 20);
    EXPECT_EQ(upgrades().GetPetStarLeveLimit(2), 5);
    Grant("1,21,1,\n2,22,7,\n", "1|2");
    EXPECT_EQ(upgrades().GetPetStarUpgradeNeedLevel(2), 10);
    EXPECT_EQ(upgrades().GetPetStarLeveLimit(2), 12);
}

TEST_F(PetUpgradesTest, ThePetBookSoftensAFailure) {
    Grant("1,23,10000,5000\n2,25,10000,2000\n3,26,500,\n4,24,100,\n", "1|2|3|4");
    PetModel& pet = Pet(3001);
    pet.growLevel = 8;
    ScriptedDice dice(device, {0.9, 0, 0});
    EXPECT_EQ(upgrades().UpgradePetStarLevel(pet), 0);
    EXPECT_EQ(pet.PetLevel(), 5) << "half of 9, rounded up";
    EXPECT_EQ(pets().GetFrameCount(3001), 50 - 10 + 3) << "a quarter of 10, rounded up";
    double before = 0, after = 0;
    upgrades().GetPetUpgradeSuccessPercentInterval(pet, before, after);
    EXPECT_DOUBLE_EQ(after, 0.53);
    EXPECT_DOUBLE_EQ(before, 0.51);
    dice.Give({0.525, 0, 0, 0, 0});
    EXPECT_EQ(upgrades().UpgradePetStarLevel(pet), 1) << "and it makes the next try likelier";
}

TEST_F(PetUpgradesTest, NewVariationsCostGemsAndSpareLockedOnes) {
    PetModel& pet = Pet(3001);
    EXPECT_FALSE(upgrades().RefreshVariation(pet)) << "nothing is open";
    {
        const ScriptedDice dice(device, {0, 0, 0, 0, 0, 0});
        pet.UpgradeStar(2, -1);
    }
    EXPECT_THAT(Gifts(pet), ElementsAre(31, 32, 33));
    EXPECT_EQ(PetController::GetScore(pet), 100 + 30 + 1 + 5 + 7 + 9);
    pet.UpgradeLevel(2);
    EXPECT_EQ(PetController::GetScore(pet), 100 + 30 + 3 * 3 + 5 + 7 + 9);
    EXPECT_TRUE(pet.variationModel.SetLockState(1, true));
    EXPECT_FALSE(pet.variationModel.SetLockState(5, true));
    EXPECT_EQ(PetUpgrades::GetRefreshVariationPrice(pet)[CurrencyType::GEM], 70);
    Give(CurrencyType::GEM, 100);
    const CustomDouble gems = Count(CurrencyType::GEM);
    const ScriptedDice dice(device, {0, 30 - 1, 0, 0});  // what is drawn first isn't drawn again
    EXPECT_TRUE(upgrades().RefreshVariation(pet));
    EXPECT_THAT(Gifts(pet), ElementsAre(34, 32, 33));
    EXPECT_EQ(Count(CurrencyType::GEM), gems - 70);
    for (int slot : {0, 2}) pet.variationModel.SetLockState(slot, true);
    Keep();
    EXPECT_TRUE(PetUpgrades::GetRefreshVariationPrice(pet).enabledCurrencyTypes().empty());
    EXPECT_FALSE(upgrades().RefreshVariation(pet));
}

// A table with fewer groups than slots costs nobody his gems or his gifts.
TEST_F(PetUpgradesTest, WithoutAFreeGroupNothingIsLost) {
    PetModel& pet = Pet(3001);
    pet.UpgradeStar(2, -1);
    const auto gifts = Gifts(pet);
    for (int slot : {0, 1}) pet.variationModel.SetLockState(slot, true);
    Keep();
    tables.Write("PBPetRandomAttributeConfig",
                 "PetRandomAttributeID,PetAttributeID,PetRandomAttributeWeight\n");
    Give(CurrencyType::GEM, 1000);
    const CustomDouble gems = Count(CurrencyType::GEM);
    EXPECT_FALSE(upgrades().RefreshVariation(pet));
    EXPECT_EQ(Count(CurrencyType::GEM), gems);
    EXPECT_EQ(Gifts(pet), gifts);
    EXPECT_EQ(PetModel(3001).variationModel.GetVariationOpenCount(), 0);
}

// Whenever the phone dies, each level has its coins, and each try for a star its fragments.
TEST_F(PetUpgradesTest, KilledAtAnyMomentNothingIsLostOrDoubled) {
    constexpr double PLENTY = 1e8;
    std::string levels = "PetLevel,Gold\n";
    for (int level = 0; level < 3000; ++level) levels += std::to_string(level) + ",10\n";
    tables.Write("PBPetLevelConfig", levels);
    tables.Write(
        "PBPetStarLevelCoefficientConfig",
        "PetStarLevel,PetStarLimitPetLevel,PetUpStarNeedPlayerLevel\n0,1,1\n1,3000,1\n2,3000,1\n3,3000,1\n");
    // One that only grows, and one that never gets its star.
    tables.Write(
        "PBPetConfig",
        "PetID,PetStarLevel,PetBornExpendCurrencyNum,PetUpStarExpendCurrencyNum,PetUpStarBaseSuccessRate\n"
        "3001,1,0,10,-1000\n3002,1,0,10,1\n");
    pets().ObtainFragment({{3001, PLENTY}, {3002, 0}}, false);
    Give(CurrencyType::COIN, PLENTY - double(Count(CurrencyType::COIN)));
    for (int round = 0; round < 6; ++round) {
        SignOut();
        DBController::DisposeUserConnection();
        RunAndKill(device.GetDice(), [&](int n) {
            if (n == 0) SignIn();
            upgrades().UpgradePetLevel(Pet(3002));
            upgrades().UpgradePetStarLevel(Pet(3001));
        });
        SignIn();
        EXPECT_EQ(Count(CurrencyType::COIN), PLENTY - 10 * Pet(3002).growLevel);
        EXPECT_EQ(pets().GetFrameCount(3001), PLENTY - 10 * Pet(3001).upgradeFailedTime);
    }
    EXPECT_GT(Pet(3002).growLevel, 0) << "hardly anything was done";
}

}  // namespace
}  // namespace game
