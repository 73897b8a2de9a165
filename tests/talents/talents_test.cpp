#include "talents/talents.h"

#include "app/badge_rule.h"
#include "player/currency_type.h"
#include "player/wallet.h"
#include "steps/step_days.h"
#include "steps/step_models.h"
#include "talents/talent_effects.h"
#include "talents/talent_models.h"
#include "tests/heard.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Two ordinary groups before the seniors' door, one behind it, and two senior ones.
class TalentsTest : public PlayerFixture {
  protected:
    TalentsTest() {
        tables.Write("PBTechnologyConfig",
                     "TechnologyID,OrdinaryOrSenior,TechnologyGroupID,TechnologyTypeID,TechnologyMaxLevel,"
                     "UpgradeCurrencyNum,TechnologyParameterA,TechnologyParameterB\n"
                     "10201,1,102,10,2,5|8,,0.01|0.02\n"
                     "10301,1,103,8,1,10,,5000\n"
                     "10302,1,103,9,1,10,,0.5\n"
                     "10401,1,104,4,1,10,,2\n"
                     "50101,2,501,5,3,1|1|1,1|2|1,10|20|30\n"
                     "50201,2,502,6,1,1,1,0.5\n");
        tables.Write("PBTechnologyGroupConfig",
                     "TechnologyGroupID,PreTechnologyGroupID,OrdinaryOrSenior,TechnologyIDs\n"
                     "102,0,1,10201\n103,102,1,10301|10302\n104,103,1,10401\n501,0,2,50101\n"
                     "502,501,2,50201\n");
        SignIn();
    }
    static Talents& talents() { return player<Talents>(); }
    static TalentEffects& effects() { return player<TalentEffects>(); }
    static void Give(int32_t currency, double amount) {
        player<Wallet>().EarnCurrency(currency, amount, true);
    }
    // The open group of each tier, the ordinary one first.
    std::vector<int32_t> OpenGroups() {
        std::vector<int32_t> ids;
        for (const auto& [tier, group] : model().currentTechGroup) ids.push_back(group->id);
        return ids;
    }
};

TEST_F(TalentsTest, AFinishedGroupOpensTheNextAndLaterTheSeniors) {
    model().SetLevel(8);
    SaveUserModelOnly(model());
    EXPECT_THAT(OpenGroups(), ElementsAre(102));
    talents().EarnTech(10201, 1);
    EXPECT_THAT(OpenGroups(), ElementsAre(102));
    talents().EarnTech(10201, 1);
    EXPECT_THAT(OpenGroups(), ElementsAre(103));
    talents().EarnTech(10301, 1);
    talents().EarnTech(10302, 1);
    EXPECT_THAT(OpenGroups(), ElementsAre(104, 501));
    talents().EarnTech(10401, 1);
    EXPECT_THAT(OpenGroups(), ElementsAre(104, 501)) << "the last group is followed by itself";
    talents().EarnTech(50101, 3);
    EXPECT_THAT(OpenGroups(), ElementsAre(104, 502));
    SignIn();
    EXPECT_THAT(OpenGroups(), ElementsAre(104, 502)) << "as the file has it";
    EXPECT_EQ(talents().GetTech(50101)->level, 3);
}

TEST_F(TalentsTest, BelowLevelEightTheSeniorsWait) {
    model().SetLevel(7);
    for (const int32_t id : {10201, 10201, 10301, 10302}) talents().EarnTech(id, 1);
    EXPECT_THAT(OpenGroups(), ElementsAre(104));
    model().SetLevel(8);
    Keep();
    talents().EarnTech(10401, 1);
    EXPECT_THAT(OpenGroups(), ElementsAre(104, 501));
}

TEST_F(TalentsTest, AStartFollowsChangedTables) {
    talents().EarnTech(10201, 1);
    talents().EarnTech(777, 2);  // a later version took it away
    tables.Write("PBTechnologyGroupConfig",
                 "TechnologyGroupID,PreTechnologyGroupID,OrdinaryOrSenior,TechnologyIDs\n"
                 "101,0,1,10301\n102,101,1,10201\n104,102,1,10401\n");
    SignIn();
    EXPECT_THAT(OpenGroups(), ElementsAre(102));
    EXPECT_EQ(talents().GetTech(777)->level, 2) << "it may come back";
    talents().EarnTech(10201, 1);
    EXPECT_THAT(OpenGroups(), ElementsAre(104));
}

TEST_F(TalentsTest, ALevelIsBoughtOrNothingHappens) {
    EXPECT_FALSE(BadgeRule::IsShown(BadgeType::Player_Tab_Tech));
    talents().UpgradeTechModel(10201);
    EXPECT_FALSE(talents().HasTech(10201));
    Give(CurrencyType::ORDINARY_TECH, 13);
    const StepActivity& today = player<StepDays>().GetTodayActivity();
    EXPECT_EQ(today.energyRate, 0);
    EXPECT_TRUE(BadgeRule::IsShown(BadgeType::Player_Tab_Tech));
    EXPECT_FALSE(BadgeRule::IsShown(BadgeType::Health_BasicSet_Talent)) << "talents open with a later stage";
    const Heard heard{MessageType::UpdateTech, MessageType::Model_CurrencyChanged,
                      MessageType::Model_Health_UpgradeTalent_Success, MessageType::UpdateBadge,
                      MessageType::View_UpdateBadge};
    talents().UpgradeTechModel(10201);
    EXPECT_THAT(heard.GetNames(),
                ElementsAre("UpdateTech", "Model_CurrencyChanged", "Model_Health_UpgradeTalent_Success",
                            "UpdateBadge", "View_UpdateBadge", "View_UpdateBadge"));
    EXPECT_DOUBLE_EQ(today.energyRate, 0.01) << "today's steps are worth more at once";
    talents().UpgradeTechModel(10201);
    talents().UpgradeTechModel(10201);
    SignIn();
    EXPECT_EQ(talents().GetTech(10201)->level, 2);
    EXPECT_EQ(player<Wallet>().GetCurrencyCount(CurrencyType::ORDINARY_TECH), 0);
    EXPECT_THAT(dialogs.tips, ElementsAre("rpg.common.error.missing", "health.talent.upgrade.max"));
}

TEST_F(TalentsTest, EffectsAddUpOverTalentsAndLevels) {
    EXPECT_EQ(effects().GetRewardEnergyLimitByTech(), 0);
    for (const int32_t id : {10201, 10301, 10302, 10401, 50201}) talents().EarnTech(id, 1);
    talents().EarnTech(50101, 2);
    EXPECT_EQ(effects().GetRewardEnergyLimitByTech(), 22'500) << "(30000 + 5000) * 1.5 - 30000";
    EXPECT_EQ(effects().GetDeltaEnergyOfStepRateByTech(), 0.01);
    EXPECT_EQ(effects().GetHeroDeltaLevelByTech(), 2);
    EXPECT_FALSE(effects().IsStarLevelUpgradeByTech());
    EXPECT_EQ(effects().GetRewardedConvertValueByTech(1, TalentType::ConvertBonus), 10);
    EXPECT_EQ(effects().GetRewardedConvertValueByTech(2, TalentType::ConvertBonus), 20);
    talents().EarnTech(50101, 5);  // more than there are, perhaps from a damaged save
    EXPECT_EQ(effects().GetRewardedConvertValueByTech(1, TalentType::ConvertBonus), 40);

    const std::tuple<int32_t, int32_t, const char*> lines[] = {
        {2, 0, "00:00:00"}, {3, 0, "22.50K"}, {4, 1, "60"},    {5, 1, "0"},
        {6, 0, "0"},        {7, 0, "2"},      {8, 0, "10.0%"}, {10, 0, ""}};
    for (const auto& [type, convert, text] : lines)
        EXPECT_EQ(effects().GetTechOverviewValueString(type, convert), text) << type;
}

TEST_F(TalentsTest, TheUpgradeShowsWhatALevelBrings) {
    const std::tuple<int32_t, int32_t, const char*, const char*> cases[] = {
        {10201, 0, "0.0%", "10.0%"}, {10201, 1, "10.0%", "30.0%"}, {10201, 2, "30.0%", "30.0%"},
        {10301, 0, "0", "5000"},     {50101, 1, "10", "30"},       {777, 1, "0", "0"}};
    for (const auto& [id, level, now, next] : cases) {
        const TechModel talent(id, level);
        EXPECT_EQ(talent.currentEffectString(), now) << id;
        EXPECT_EQ(talent.nextEffectString(), next) << id;
    }
}

}  // namespace
}  // namespace game
