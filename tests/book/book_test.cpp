#include "book/book_badges.h"
#include "book/book_controller.h"
#include "book/book_quests.h"
#include "pets/pet_model.h"
#include "proto/book_config.pb.h"
#include "proto/server_records.pb.h"
#include "storage/config_access.h"
#include "tests/heroes/heroes_fixture.h"
#include "tests/run_and_kill.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Torvane::Game::PBBookQuestConfig;

// Rows of id, type, quest before, next, condition, A, B, currencies and their amounts.
constexpr const char* QUESTS =
    "BookQuestID,QuestTypeID,PreQuestID,NextQuestID,QuestConditionType,QuestParameterA,QuestParameterB,"
    "QuestRewardCurrencyIDs,QuestRewardCurrencyNum\n";

class BookTest : public HeroesFixture {
  protected:
    BookTest() {
        tables.Write("PBBookQuestConfig", std::string(QUESTS) +
                                              "1,10,0,2,1,13,0,34|1|34,100|5|50\n"
                                              "2,10,1,3,2,13,3,34,100\n"
                                              "3,10,2,0,2,13,4,34,100\n"
                                              "11,11,0,0,6,0,2,34,10\n"
                                              "31,31,0,0,11,0,1,36,300\n");
        tables.Write("PBHeroBookConfig", "HeroID,BookQuestID\n13,1\n14,1\n");
        tables.Write("PBGearBookConfig",
                     "GearBookID,IsGearSet,GearSetID,SameNameGearID\n"
                     "11000103,0,0,11000103|11000203\n11010401,1,1,11010401\n21010401,1,1,21010401\n");
        tables.Write(
            "PBCollectionConfig",
            "CollectionID,CollectionType,PrivilegeIDs,BookPoint,RewardCurrencyIDs,RewardCurrencyNum\n"
            "103,1,5,600,1,9\n102,1,6|5|7,300,1,9\n101,1,5,100,1|4,9|70\n301,3,8,300,,\n");
        tables.Write("PBPrivilegeConfig",
                     "PrivilegeID,PrivilegeTypeID,PrivilegeParameterA\n5,12,2\n6,12,3\n7,13,4\n8,32,1\n");
        SignIn();
    }
    static BookController& book() { return player<BookController>(); }
    static BookQuests& quests() { return player<BookQuests>(); }
    std::vector<int32_t> ListShown() {
        std::vector<int32_t> ids;
        for (const BookQuestModel& quest : quests().GetBookQuestModelList(BookQuests::GetHeroQuests(13)))
            ids.push_back(quest.Claimed ? -quest.ID() : quest.ID());
        return ids;
    }
};

TEST_F(BookTest, AClaimPaysOnceAndBringsTheNextQuest) {
    EXPECT_THAT(ListShown(), ElementsAre(1));
    EXPECT_TRUE(player<BookBadges>().CanClaimHeroBookRewards(13));
    EXPECT_FALSE(player<BookBadges>().CanClaimHeroBookRewards(14)) << "he hasn't met that one";
    const double gems = Has(CurrencyType::GEM);
    server.Refuse();
    quests().ClaimQuest(1);
    EXPECT_EQ(Has(CurrencyType::GEM), gems);
    server.Allow();
    server.holdsAnswers = true;
    int answers = 0;
    quests().ClaimQuest(1, [&] { ++answers; });
    quests().ClaimQuest(1, [&] { ++answers; });
    quests().ClaimQuest(2);  // not done yet
    server.Answer();
    EXPECT_EQ(answers, 1);
    EXPECT_THAT(server.calls, ElementsAre("book/claimReward", "book/claimReward", "book/claimReward"));
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 5);
    EXPECT_THAT(ListShown(), ElementsAre(-1, 2));
    EXPECT_FALSE(player<BookBadges>().CanClaimHeroBookRewards(13));

    SignIn();
    EXPECT_EQ(Has(CurrencyType::HERO_COLLECT_POINT), 150);
    EXPECT_THAT(ListShown(), ElementsAre(-1, 2));
    const auto backup = ToProtoGameData(model());
    UserModel otherPhone(PLAYER, "short");
    ASSERT_TRUE(ConvertGameData(backup, otherPhone));
    EXPECT_THAT(otherPhone.CompleteBookQuests, ElementsAre(1));
}

TEST_F(BookTest, PointsRaiseTheLevelAndOnlyItsPrivilegesCount) {
    const auto earn = [](double points) {
        player<Wallet>().EarnCurrency(CurrencyType::HERO_COLLECT_POINT, points, true);
    };
    const auto level = [] { return book().GetCurrentCollectionId(BookCollectionType::HERO); };
    EXPECT_EQ(level(), 0);
    EXPECT_THAT(book().FindPrivilege(PrivilegeType::HERO_LEVEL), IsEmpty());
    EXPECT_EQ(book().GetCollectionIconName(0, BookCollectionType::HERO), "badge_hero_01_gray");
    earn(299);
    EXPECT_EQ(level(), 101);
    EXPECT_EQ(book().GetSumOfPrivileges(PrivilegeType::HERO_LEVEL), 2);
    earn(1);
    EXPECT_EQ(level(), 102);
    EXPECT_EQ(book().GetSumOfPrivileges(PrivilegeType::HERO_LEVEL), 5);
    EXPECT_EQ(book().GetSumOfPrivileges(PrivilegeType::GEAR_LEVEL), 0) << "another collection's";
    earn(300);
    EXPECT_EQ(book().GetSumOfPrivileges(PrivilegeType::HERO_LEVEL), 2) << "what a level doesn't list is over";
    EXPECT_EQ(book().GetCollectionIconName(103, BookCollectionType::HERO), "badge_hero_02");
    EXPECT_EQ(book().GetCollectionIconName(305, BookCollectionType::GEAR), "badge_equip_03_gray");
    EXPECT_EQ(BookController::GetNextCollectionConfig(101, BookCollectionType::HERO)->collectionid(), 102);
    EXPECT_EQ(BookController::GetNextCollectionConfig(103, BookCollectionType::HERO), nullptr);
}

TEST_F(BookTest, EachLevelPaysOnce) {
    quests().ClaimCollection(101);
    EXPECT_THAT(server.calls, IsEmpty()) << "it isn't reached yet";
    player<Wallet>().EarnCurrency(CurrencyType::HERO_COLLECT_POINT, 300, true);
    EXPECT_TRUE(player<BookBadges>().CanClaimPrivilegeRewards(BookCollectionType::HERO));
    const double gems = Has(CurrencyType::GEM);
    for (const int32_t level : {102, 102, 103, 101}) quests().ClaimCollection(level);
    SignIn();
    for (const int32_t level : {102, 101}) quests().ClaimCollection(level);
    EXPECT_EQ(Has(CurrencyType::GEM), gems + 18);
    EXPECT_EQ(Has(CurrencyType::COIN), 70);
    EXPECT_FALSE(player<BookBadges>().CanClaimPrivilegeRewards(BookCollectionType::HERO));
}

TEST_F(BookTest, NewHeroesAndGearLightTheBadges) {
    EXPECT_FALSE(player<BookBadges>().CanClaimOverviewRewards(0));
    player<HeroController>().ObtainHeroModel(14);
    EXPECT_TRUE(player<BookBadges>().CanClaimHeroBookRewards(14));
    EXPECT_TRUE(player<BookBadges>().CanClaimCollectionRewards(BookCollectionType::HERO)) << "two heroes";
    EXPECT_FALSE(player<BookBadges>().CanClaimCollectionRewards(BookCollectionType::GEAR));
    player<GearController>().ObtainGearModel(11000203);
    EXPECT_THAT(model().OwnedGearBooks, ElementsAre(11000103)) << "the page stands for its sisters, too";
    EXPECT_TRUE(player<BookBadges>().CanClaimCollectionRewards(BookCollectionType::GEAR));
    quests().ClaimQuest(31);
    EXPECT_EQ(server.calls.back(), "book/completeBonusQuest");
    EXPECT_FALSE(player<BookBadges>().CanClaimCollectionRewards(BookCollectionType::GEAR));
    EXPECT_TRUE(player<BookBadges>().CanClaimPrivilegeRewards(BookCollectionType::GEAR)) << "a new level";
    SignIn();
    EXPECT_THAT(model().OwnedGearBooks, ElementsAre(11000103));
}

// What each condition counts, for a player with hero 13 of two kinds of gear and a pet.
TEST_F(BookTest, QuestsCountWhatHeHas) {
    tables.Write("PBPetConfig", "PetID,PetQuality,PetQualityScore,PetStarLevel\n3001,2,50,1\n3002,1,50,2\n");
    tables.Write("PBPetStarLevelCoefficientConfig", "PetStarLevel,PetStarLevelScore\n0,0\n1,7\n");
    tables.Write("PBPetLevelConfig", "PetLevel,PetLevelScore\n0,0\n1,3\n");
    tables.Write("PBPetBandConfig", "PetBand,PetBandNeedPetID\n1,3001\n2,3001|3002\n");
    const auto pet = std::make_shared<PetModel>(3001);
    model().PetModels[3001] = pet;
    model().OwnedGearBooks = {11000103, 31000303, 11010401};
    Keep();
    const HeroModel& hero = Hero();
    struct Case {
        int32_t condition, a, b;
        double value, target;
    };
    const Case cases[] = {{1, 13, 9, 1, 1},   {1, 14, 0, 0, 1},
                          {1, 3001, 0, 1, 1}, {2, 13, 4, double(hero.stars()), 4},
                          {2, 16, 4, 2, 4},  // those that he begins with
                          {2, 3002, 4, 2, 4}, {3, 13, 500, hero.AuthPower(), 500},
                          {4, 13, 3, 1, 3},   {5, 3001, 99, 60, 99},
                          {6, 0, 2, 1, 2},    {6, 2, 2, 0, 2},
                          {7, 1, 2, 1, 2},    {8, 2, 2, 1, 2},
                          {9, 2, 2, 0, 2},    {10, 2, 0, 1, 2},
                          {11, 0, 5, 2, 5},  // gear of sets stands on its own
                          {11, 2, 5, 1, 5},   {12, 1, 1, 0, 1},
                          {99, 1, 1, 0, 1}};
    for (const Case& one : cases) {
        PBBookQuestConfig quest;
        quest.set_questconditiontype(one.condition);
        quest.set_questparametera(one.a);
        quest.set_questparameterb(one.b);
        EXPECT_EQ(double(quests().GetBookQuestCurrentValue(quest)), one.value) << one.condition;
        EXPECT_EQ(double(BookQuests::GetBookQuestTargetValue(quest)), one.target) << one.condition;
    }
    PBBookQuestConfig set;
    set.set_questconditiontype(12);
    set.set_questparametera(1);
    model().OwnedGearBooks.back() = 21010401;
    EXPECT_EQ(quests().GetBookQuestCurrentValue(set), 0) << "its last piece alone is no set";
    model().OwnedGearBooks.push_back(11010401);
    Keep();
    EXPECT_EQ(quests().GetBookQuestCurrentValue(set), 1);
}

TEST_F(BookTest, KilledAtAnyMomentPointsAndMarkAreThereTogether) {
    std::string rows = QUESTS;
    constexpr int COUNT = 400;
    for (int id = 1; id <= COUNT; ++id) rows += fmt::format("{},10,0,0,1,13,0,34,10\n", id);
    tables.Write("PBBookQuestConfig", rows);
    for (int round = 0; round < 8; ++round) {
        DBController::DisposeUserConnection();
        const auto done = int32_t(model().CompleteBookQuests.size());
        RunAndKill(device.GetDice(), [&](int n) { quests().ClaimQuest(done + n + 1); });
        SignIn();
        EXPECT_EQ(Has(CurrencyType::HERO_COLLECT_POINT), 10 * double(model().CompleteBookQuests.size()));
    }
    EXPECT_GT(model().CompleteBookQuests.size(), 0u);
}

}  // namespace
}  // namespace game
