#include "player/data_migrate_controller.h"

#include "app/app_model.h"
#include "app/app_models.h"
#include "gear/gear_controller.h"
#include "gear/gear_model.h"
#include "heroes/hero_model.h"
#include "levelmap/stage_models.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "proto/heroes_config.pb.h"
#include "quests/quest_model.h"
#include "steps/step_models.h"
#include "storage/config_access.h"
#include "store/store_item_model.h"
#include "tests/player/player_fixture.h"
#include "tutorial/tutorial_model.h"

namespace game {
namespace {

class DataMigrateControllerTest : public PlayerFixture {
  protected:
    // As an older version has left him.
    UserModel& BeOld(const std::string& version) {
        SignIn();
        model().dataVersion = version;
        model().flagModel = FlagModel();
        return model();
    }
    void Migrate() {
        DataMigrateController::MigrateData(model());
        const FullSaveScope scope(PLAYER);  // as the login does
        EmptyDB(model());
        Keep();
    }
};

TEST_F(DataMigrateControllerTest, RetiredGemsBecomeBlessingGemsOnce) {
    UserModel& user = BeOld("1.0.0");
    user.currencyProperty.Set(CurrencyType::PowerGem, CurrencyQuantity(CurrencyType::PowerGem, 30, 10));
    user.currencyProperty.Set(CurrencyType::BlessingGem, CurrencyQuantity(CurrencyType::BlessingGem, 5, 0));
    Migrate();
    Migrate();
    EXPECT_EQ(user.currencyProperty[CurrencyType::BlessingGem].Possessed(), 25);
    EXPECT_EQ(user.currencyProperty[CurrencyType::PowerGem].Possessed(), 0);
}

TEST_F(DataMigrateControllerTest, WeeklyQuestsComeOnceAndKeepTheirProgress) {
    tables.Write(
        "PBQuestConfig",
        "QuestID,QuestTypeID,MinPlayerLevel,QuestConditionType\n4001,3,1,19\n4002,3,1,19\n4003,3,90,19\n");
    UserModel& user = BeOld("0.9.0");
    ASSERT_TRUE(AppModels::LoadAppModel());
    AppModels::appModel()->row.dataAppVersion = "1.0.0";
    user.QuestDictionary[19][4001] = std::make_shared<QuestModel>(4001);
    user.QuestDictionary[19][4001]->SetCurrentCount(5);
    user.QuestDictionary[19].erase(4002);
    Migrate();
    EXPECT_EQ(user.QuestDictionary[19].size(), 2u);
    EXPECT_EQ(user.QuestDictionary[19][4001]->CurrentCount(), 5);
    user.QuestDictionary[19].erase(4002);
    Migrate();
    EXPECT_EQ(user.QuestDictionary[19].size(), 1u);
}

TEST_F(DataMigrateControllerTest, StepsOfOldDaysCountForHealth) {
    UserModel& user = BeOld("1.0.0");
    user.stepActivities = {std::make_shared<StepActivity>("2021-03-04"),
                           std::make_shared<StepActivity>("2021-03-05")};
    user.stepActivities[0]->totalSteps = user.stepActivities[1]->totalSteps = 1000;
    user.stepActivities[0]->healthValue = 1;
    user.stepActivities[1]->healthValue = 1.01;
    Migrate();
    EXPECT_DOUBLE_EQ(user.stepActivities[0]->healthValue, 30);
    EXPECT_DOUBLE_EQ(user.stepActivities[1]->healthValue, 1.01);
}

TEST_F(DataMigrateControllerTest, WhoeverGetsAnotherClassGetsItsClothes) {
    tables.Write("PBHeroConfig", "HeroID,ClassID,HeroStarLevel\n16,181,3\n");
    tables.Write("PBClassConfig",
                 "ClassID,BodySkinPartIDs,HatSkinPartIDs,WeaponSkinPartIDs,OffHandSkinPartIDs\n"
                 "181,11,12,13,14\n182,21,22,23,24\n");
    tables.Write("PBSkinAttributeConfig",
                 "SkinPartID,SkinPartClassTypeID\n11,3\n12,3\n13,3\n14,3\n21,3\n22,3\n23,3\n24,3\n");
    UserModel& user = BeOld("1.0.0");
    const auto hero = std::make_shared<HeroModel>(*GetConfig<Torvane::Game::PBHeroConfig>(16));
    hero->growthStars = 3;
    user.OwnedHeros = {hero};
    Migrate();
    EXPECT_EQ(hero->classId, 182);
    EXPECT_EQ(hero->ClothesMap[int32_t(HeroClothesPartsOrder::WEAPON)], 23);
    EXPECT_THAT(user.OwnedSkins, testing::IsSupersetOf({21, 22, 23, 24}));
    EXPECT_THAT(user.flagModel.newSkinClassList, testing::ElementsAre(3)) << "he is shown that they are new";
}

// Whoever has stopped in a chapter that is gone goes on from the last one before it.
TEST_F(DataMigrateControllerTest, ToursThatHaveChangedGoOn) {
    UserModel& user = BeOld("");
    TutorialModel& tutorial = *user.tutorialModel;
    tutorial = TutorialModel();
    tutorial.MiragateVersion312 = false;
    tutorial.TutorialFinished = true;
    tutorial.TutorialChapter = 201;
    user.passedStages = {std::make_shared<StageModel>(DBStageModel{.stageId = 10109})};
    Migrate();
    EXPECT_FALSE(tutorial.TutorialFinished);
    EXPECT_EQ(tutorial.TutorialChapter, 109);
    EXPECT_TRUE(tutorial.TutorialLootFinished);

    tutorial.MigrateVersion413 = false;
    user.passedStages = {std::make_shared<StageModel>(DBStageModel{.stageId = 10106})};
    Migrate();
    EXPECT_TRUE(tutorial.TutorialFinished && tutorial.TutorialChangeTeamFinished);
}

TEST_F(DataMigrateControllerTest, ShopsOfferTheSuccessorsOfOldGear) {
    tables.Write("PBGearReplaceConfig", "OldGearID,NewGearID\n1,11\n");
    tables.Write("PBGearConfig", "GearID,GearIconID\n11,new_sword\n");
    UserModel& user = BeOld("1.0.0");
    const auto offer = [](StoreItemType type) {
        const auto item = std::make_shared<StoreItemModel>();
        item->type = int32_t(type);
        item->itemID = 1;
        return item;
    };
    user.StoreGearItems = {offer(StoreItemType::Gear)};
    user.StoreGloryItems = {offer(StoreItemType::Currency_Glory), offer(StoreItemType::Gear_Glory)};
    Migrate();
    EXPECT_EQ(user.StoreGearItems[0]->itemID, 11);
    EXPECT_EQ(user.StoreGearItems[0]->spriteName, "new_sword");
    EXPECT_EQ(user.StoreGloryItems[0]->itemID, 1) << "that is a currency";
    EXPECT_EQ(user.StoreGloryItems[1]->itemID, 11);
}

}  // namespace
}  // namespace game
