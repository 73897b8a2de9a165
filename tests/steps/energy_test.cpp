#include "steps/energy.h"

#include "steps/player_buffs.h"
#include "talents/talent_effects.h"
#include "talents/talent_models.h"
#include "tests/heard.h"
#include "tests/steps/steps_fixture.h"

namespace game {
namespace {

class EnergyTest : public StepsFixture {
  protected:
    void SetUp() override {
        tables.Write("PBTechnologyConfig",
                     "TechnologyID,TechnologyTypeID,TechnologyParameterA,TechnologyParameterB\n"
                     "1,2,1800|1800|30000,\n"
                     "2,8,,2000|3000\n"
                     "3,9,,0.5\n"
                     "4,10,,0.01|0.01\n"
                     "5,5,1|2|1,10|20|30\n"
                     "6,3,,0.5|0.5|1\n"
                     "7,13,101,\n"
                     "8,14,101|102|101,0.1|0.2|0.3\n");
        tables.Write(
            "PBPlayerBuffConfig",
            "PlayerBuffID,PlayerBuffMaxSteps,PlayerBuffParameterA\n101,5000,0.1\n102,0,0\n103,5000,0.2\n");
        StepsFixture::SetUp();
    }
    void Learn(int32_t id, int32_t level) { model().techs.push_back(std::make_shared<TechModel>(id, level)); }
};

TEST_F(EnergyTest, WithoutTalentsEverythingIsPlain) {
    const Energy& energy = player<Energy>();
    EXPECT_DOUBLE_EQ(energy.GetEnergyFromSteps(1000), 100);
    EXPECT_DOUBLE_EQ(energy.GetEnergyLimit(), 30000);
    EXPECT_DOUBLE_EQ(energy.GetRefreshSecondsForStepConvert(), 28800);
    EXPECT_FALSE(player<PlayerBuffs>().IsPlayerBuffActive(101));
    EXPECT_TRUE(player<PlayerBuffs>().IsPlayerBuffActive(104));
    EXPECT_FALSE(player<PlayerBuffs>().IsPlayerBuffActive(105));
}

TEST_F(EnergyTest, TalentsAddWhatTheirLevelsSay) {
    for (const auto& [id, level] : {std::pair(1, 2), {2, 2}, {3, 5}, {4, 2}, {5, 3}, {6, 3}, {7, 1}, {8, 3}})
        Learn(id, level);
    Today();
    const Energy& energy = player<Energy>();
    const TalentEffects& talents = player<TalentEffects>();
    EXPECT_DOUBLE_EQ(energy.GetRefreshSecondsForStepConvert(), 25200);
    EXPECT_DOUBLE_EQ(energy.GetEnergyLimit(), 52500);
    EXPECT_NEAR(energy.GetEnergyFromSteps(1000), 120, 1e-9);
    EXPECT_EQ(talents.GetRewardedConvertValueByTech(1, TalentType::ConvertBonus), 40);
    EXPECT_EQ(talents.GetRewardedConvertValueByTech(2, TalentType::ConvertBonus), 20);
    EXPECT_EQ(talents.GetHeroStarDeltaLevelByTech(), 1) << "two halves make no star";
    EXPECT_NEAR(player<PlayerBuffs>().GetPlayerBuffForStep(101, false), 0.5, 1e-9);
    model().techs[0]->level = 3;
    Keep();
    EXPECT_DOUBLE_EQ(energy.GetRefreshSecondsForStepConvert(), 300) << "never sooner";
}

TEST_F(EnergyTest, ABuffCoversTheFirstStepsOfADay) {
    StepActivity& day = AddDay("2021-03-04", 8000, 3000);
    EXPECT_NEAR(player<StepController>().GetStepEnergy(day), 500 + 0.2 * 200, 1e-9);
    day.usedSteps = 5000;
    Keep();
    EXPECT_NEAR(player<StepController>().GetStepEnergy(day), 300, 1e-9);
}

TEST_F(EnergyTest, OnlyEarlierDaysCallForConversion) {
    AddDay("2021-03-05", 5000);
    AddDay("2021-02-18", 5000);
    EXPECT_FALSE(player<Energy>().HasActivityStepConvertEnergy());
    AddDay("2021-03-03", 5000, 5000);
    AddDay("2021-03-04", 8);
    EXPECT_FALSE(player<Energy>().HasActivityStepConvertEnergy()) << "less than one energy";
    AddDay("2021-03-02", 10);
    EXPECT_TRUE(player<Energy>().HasActivityStepConvertEnergy());
}

TEST_F(EnergyTest, StaminaComesBackUpToItsLimit) {
    Wallet& wallet = player<Wallet>();
    model().staminaLimit = 45;
    wallet.SpendCurrency(CurrencyType::STAMINA, Have(CurrencyType::STAMINA) - 44.5, true);
    const Heard heard{MessageType::UpdateBadge};
    EXPECT_DOUBLE_EQ(player<Energy>().GetNeedSecondsToFillStamina(), 240);
    player<Energy>().HandleStaminaBusinessLogic(600);
    EXPECT_DOUBLE_EQ(Have(CurrencyType::STAMINA), 45);
    EXPECT_EQ(heard.Count(MessageType::UpdateBadge), 1);
    wallet.EarnCurrency(CurrencyType::STAMINA, 5, true);
    player<Energy>().HandleStaminaBusinessLogic(600);
    EXPECT_DOUBLE_EQ(Have(CurrencyType::STAMINA), 50) << "what was bought stays";
    EXPECT_EQ(heard.Count(MessageType::UpdateBadge), 1);
}

}  // namespace
}  // namespace game
