// What players really do in the other rooms moves their quests: a message that its sender names a little
// differently would leave one standing still without a word.
#include <map>

#include "ads/ad_controller.h"
#include "battles/road_player.h"
#include "battles/tables.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "gear/gear_upgrades.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "heroes/hero_skills.h"
#include "heroes/hero_stars.h"
#include "player/currency_type.h"
#include "player/user_level_controller.h"
#include "player/wallet.h"
#include "quests/quest_controller.h"
#include "quests/quest_model.h"
#include "runes/rune_mining.h"
#include "runes/rune_model.h"
#include "talents/talents.h"
#include "tests/steps/steps_fixture.h"

namespace game {
namespace {

constexpr int32_t DAILY_QUEST = 100;

class QuestActionsTest : public StepsFixture {
  protected:
    // A quest for each condition, which goes by its number. None of them is done soon.
    static std::string WriteQuests() {
        std::map<int32_t, const char*> parameters{{1, "41,0,0"},     {8, "10101,9,1"}, {9, "0,9,1"},
                                                  {10, "99,2,0"},    {11, "99,2,0"},   {12, "99,1450,0"},
                                                  {19, "99999,0,0"}, {23, "10101,0,1"}};
        std::string rows =
            "QuestID,QuestTypeID,MinPlayerLevel,MaxPlayerLevel,QuestConditionType,QuestParameterA,"
            "QuestParameterB,QuestParameterC\n";
        for (int32_t condition = 1; condition <= 28; ++condition) {
            const auto own = parameters.find(condition);
            rows += fmt::format("{0},1,1,999,{0},{1}\n", condition,
                                own == parameters.end() ? "99999,0,0" : own->second);
        }
        return rows + fmt::format("{},2,1,999,24,1,0,0\n", DAILY_QUEST);
    }

    void SetUp() override {
        battles::UseTables("content/tables", {{"PBQuestConfig", WriteQuests()}});
        StepsFixture::SetUp();
        model().SetLevel(40);
        for (int32_t currency = CurrencyType::GEM; currency <= CurrencyType::ENERGY_ESSENCE; ++currency)
            if (currency != CurrencyType::EXP && currency != CurrencyType::PASS_POINT)
                player<Wallet>().EarnCurrency(currency, 1e7, true);
        Keep();
    }

    template <class Action>
    void ExpectToMove(std::initializer_list<int32_t> conditions, Action act) {
        std::map<int32_t, double> before;
        const auto count = [](int32_t id) {
            return double(player<QuestController>().GetQuestModel(id)->CurrentCount());
        };
        for (const int32_t id : conditions) before[id] = count(id);
        act();
        for (const int32_t id : conditions) EXPECT_GT(count(id), before[id]) << "condition " << id;
    }
    static HeroModel& Hero() { return *player<HeroController>().GetHeroModelByConfigID(13); }
};

TEST_F(QuestActionsTest, EachConditionIsMovedByWhatItNames) {
    battles::RoadPlayer road;
    ExpectToMove({8, 9, 23, 24, 26}, [&] { EXPECT_TRUE(road.Fight(10101)); });
    ExpectToMove({2, 11, 12}, [] {
        for (int level = 0; level < 10; ++level) player<HeroController>().UpgradeHeroLevel(Hero(), true);
    });
    ExpectToMove({3, 10}, [] { player<HeroStars>().UpdateHeroStars(Hero().id); });
    ExpectToMove({4}, [] { player<HeroSkills>().UpdateSkill(Hero().id, 0, false); });
    ExpectToMove({5}, [] { player<HeroSkills>().UpdateSkill(Hero().id, 0, true); });
    ExpectToMove({17}, [] { player<Talents>().UpgradeTechModel(10101); });
    const auto sword = player<GearController>().FindGearModelWithEquipped(
        player<GearController>().ObtainGearModel_Guid(11000103));
    ExpectToMove({20, 25}, [&] {
        while (player<GearUpgrades>().CanGearLevelUp(*sword))
            player<GearUpgrades>().UpdateGearLevel(sword, true);
    });
    ExpectToMove({21}, [&] { player<GearUpgrades>().UpdateGearStarLevel(*sword); });
    ExpectToMove({28}, [] { player<RuneMining>().MineRune(MiningModel::FIRST_PLACE, false); });
    ExpectToMove({18}, [this] {
        (void)AdController::Instance().HasAd();
        AdController::Instance().ShowAd(AdVideoType::Gem);
        RunSeconds(1);
    });
    ExpectToMove({19}, [this] {
        StartCounting();
        Walk(500);
    });
    ExpectToMove({22}, [] {
        MessageCenter::SendMessage(
            TypableMessage(MessageType::View_Quest_OnClickSubmit).Add("QuestID", DAILY_QUEST));
    });
    ExpectToMove({1}, [] { player<UserLevelController>().AddActiveExp(1e9, true); });
    // The pages of these battles tell how they ended.
    ExpectToMove({16}, [] { MessageCenter::SendMessage(TypableMessage(MessageType::Battle_PVP_ResultWin)); });
    ExpectToMove({27},
                 [] { MessageCenter::SendMessage(TypableMessage(MessageType::Battle_DarkRush_ResultWin)); });
}

}  // namespace
}  // namespace game
