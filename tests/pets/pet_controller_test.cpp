#include "pets/pet_controller.h"

#include "battle/battle_type.h"
#include "heroes/hero_model.h"
#include "pets/page_paths.h"
#include "pets/pet_get_new_page_model.h"
#include "player/currency_type.h"
#include "player/flag_model.h"
#include "player/wallet.h"
#include "proto/battle_config.pb.h"
#include "proto/heroes_config.pb.h"
#include "proto/pets_records.pb.h"
#include "proto/server_records.pb.h"
#include "proto/user_record.pb.h"
#include "tests/filled.h"
#include "tests/pets/pet_tables.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class PetControllerTest : public PetFixture {};

TEST_F(PetControllerTest, FragmentsHatchPetsOnce) {
    pets().ObtainFragment(3001, 25, true);
    EXPECT_THAT(model().PetModels, IsEmpty());
    EXPECT_EQ(pets().GetPerformPetId(), 0);
    pets().ObtainFragment({{3001, 30}, {999, 5}}, true);
    const auto pet = pets().GetPetModelByConfigID(3001);
    ASSERT_TRUE(pet);
    EXPECT_EQ(pets().GetFrameCount(3001), 5);
    EXPECT_FALSE(model().FragmentModels.contains(999)) << "there is no such pet";
    EXPECT_TRUE(pet->isNew);
    EXPECT_TRUE(model().flagModel.badge.IsSet(BadgeID::HomeButton_Pet_NEW));
    EXPECT_EQ(std::ranges::count(model().PlayerOwnedAvatas, 3001), 1);
    EXPECT_EQ((*model().petFormation_PVE)[0]->petId, pet->uuid) << "the first one takes its place";

    pet->isNew = false;
    pets().ObtainFragment({{3001, 100}}, true);
    EXPECT_EQ(pets().GetFrameCount(3001), 105);
    EXPECT_TRUE(pet->isNew);
    EXPECT_EQ(model().PetModels.size(), 1u);

    model().PlayerOwnedAvatas.push_back(3002);
    Keep();
    EXPECT_EQ(Pet(3002).configId, 3002);
    EXPECT_EQ(std::ranges::count(model().PlayerOwnedAvatas, 3002), 1) << "he had its picture already";
}

TEST_F(PetControllerTest, NewPetsAreWelcomedOneAfterTheOther) {
    pets().ObtainFragment({{3001, 50}, {3002, 20}}, true);
    pets().ObtainFragment(3003, 80, true);
    ASSERT_EQ(dialogs.pages.size(), 1u);
    EXPECT_EQ(dialogs.pages[0].path, PagePaths::PetGetNew);
    const auto shown = dialogs.pages[0].parameters.Get<PetGetNewPageModel>("PetGetnewParam");
    EXPECT_EQ(shown.petId, 3001);
    EXPECT_EQ(shown.petStar, 1);
    EXPECT_EQ(dialogs.queue.size(), 2u);
}

TEST_F(PetControllerTest, ThePetThatShowsIsOneOfHis) {
    Pet(3002), Pet(3001);
    EXPECT_EQ(pets().GetPerformPetId(), 3002);
    pets().SetPerformPet(3001);
    EXPECT_EQ(pets().GetPerformPetId(), 3001);
    pets().SetPerformPet(3003);
    EXPECT_EQ(pets().GetPerformPetId(), 3002) << "that one isn't his";
}

TEST_F(PetControllerTest, PlacesAreBoughtOnce) {
    player<Wallet>().EarnCurrency(CurrencyType::GEM, 1000, true);
    const CustomDouble gems = player<Wallet>().GetCurrencyCount(CurrencyType::GEM);
    dialogs.answers = false;
    pets().PurchasePetSlot(1, BattleType::PVP);
    pets().PurchasePetSlot(1, BattleType::PVP);
    ASSERT_EQ(dialogs.questions.size(), 2u);
    for (const auto& question : dialogs.questions) question.yes();
    EXPECT_EQ(player<Wallet>().GetCurrencyCount(CurrencyType::GEM), gems - 200);
    EXPECT_TRUE((*model().petFormation_PVP)[1]->purchasedState);
    EXPECT_FALSE((*model().petFormation_PVE)[1]->purchasedState);
    EXPECT_EQ(pets().GetBattleEnableSlotCount(model().petFormation_PVP), 2) << "the third is locked";
    EXPECT_EQ(pets().GetBattleEnableSlotCount(model().petFormation_PVE), 1) << "and here the second, too";
    pets().PurchasePetSlot(1, BattleType::Swap);
    pets().PurchasePetSlot(7, BattleType::PVE);
    EXPECT_EQ(dialogs.questions.size(), 2u);
    (*model().petFormation_PVE)[2]->SetPetId("somebody", 9);
    EXPECT_EQ((*model().petFormation_PVE)[2]->petId, "");
}

TEST_F(PetControllerTest, PetsHelpThoseWhomTheyLike) {
    tables.Write("PBClassConfig", "ClassID,ClassTypeID\n111,3\n");
    PetModel& cat = Pet(3001);
    auto& places = *model().petFormation_PVE;
    places[1]->petId = "nobody";
    places[2]->petId = Pet(3002).uuid;
    const auto team = pets().GetBattlePetFormationList(places);
    ASSERT_EQ(team.size(), 2u);
    EXPECT_THAT(pets().GetBandablePetIds({model().PetModels[3002]}), ElementsAre(3002));
    Pet(3003);  // five stars: its bands count wherever it is
    EXPECT_THAT(pets().GetBandablePetIds({model().PetModels[3002]}), ElementsAre(3002, 3003));
    EXPECT_THAT(pets().GetBandablePetIds(PetController::ConvertStringFormation(places)),
                ElementsAre(3001, 3002, 3003));

    Torvane::Game::PBHeroConfig row;
    row.set_classid(111);
    const HeroModel hero(row);
    const auto at = [&](int32_t position, ActorGroup group, const PetController::Ids& band) {
        return PetController::GetPetAttributeToHero(hero, position, team, band, group);
    };
    cat.growLevel = 3;
    // Base 10 + 4 and 5 + 8, and the first gift; the second one takes level 5.
    EXPECT_EQ(at(3, ActorGroup::User, {3001}).baseNumberAttrite, (AttributeTable{{104, 27}, {101, 30}}));
    EXPECT_THAT(at(3, ActorGroup::User, {3001}).variationBuffs, IsEmpty());
    EXPECT_THAT(at(3, ActorGroup::User, {3001, 3002}).variationBuffs, ElementsAre(88));
    EXPECT_TRUE(at(2, ActorGroup::User, {}).baseNumberAttrite.empty());
    EXPECT_TRUE(at(3, ActorGroup::Enemy, {}).baseNumberAttrite.empty());
    cat.growLevel = 4;
    Keep();
    EXPECT_THAT(at(1, ActorGroup::User, {}).beforeBattleBuff, ElementsAre(970));
    // Only the one that doesn't like monsters changes them.
    EXPECT_EQ(PetController::GetPetAttributeToMonster(team, {}).baseNumberAttrite,
              (AttributeTable{{104, (10 + 1) * 1.5}}));
}

TEST_F(PetControllerTest, EachBandHasItsOwnFriends) {
    tables.Write("PBPetConfig",
                 "PetID,PetBandAttributeNeedPetIndex,PetBandAttributeNeedPetID,PetBandAttributeID\n"
                 "3001,2|1,3002|3003|3004,41|42\n");
    const auto bands = PetModel(3001).GetBands();
    ASSERT_EQ(bands.size(), 2u);
    EXPECT_THAT(bands[0].activeBandIds, ElementsAre(3002, 3003));
    EXPECT_THAT(bands[1].activeBandIds, ElementsAre(3004));
}

TEST_F(PetControllerTest, TheServerAndTheBookHearOfThem) {
    Pet(3003), Pet(3001).growLevel = 8;
    Keep();
    Torvane::Game::PBServerIOBaseRequestModel request;
    pets().AddPetChecks(request);
    ASSERT_EQ(request.petmodel_size(), 2);
    EXPECT_EQ(request.petmodel(0).config_id(), 3001);
    EXPECT_EQ(request.petmodel(0).grow_level(), 9);
    EXPECT_EQ(request.petmodel(1).grow_star(), 5);
    EXPECT_EQ(pets().GetPetCountByQuality(4), 1);
    EXPECT_EQ(pets().GetPetCountByStar(1), 2);
    EXPECT_EQ(pets().GetPetBandCount(), 1);
    EXPECT_EQ(PetController::GetScore(Pet(3003)), 400 + 50 + 1);
}

// ------------------------------------------------------------------------------------------------- storage

TEST_F(PetControllerTest, ModelsForgetNothing) {
    auto row = FillRow<DBPetModel>();
    row.configId = 3001;
    row.growStar = 2;  // all three slots are open
    row.variationCollectionByteString = PetModel(row).ToDBModel().variationCollectionByteString;
    const PetModel pet(row);
    EXPECT_EQ(pet.variationModel.GetVariationOpenCount(), 3);
    EXPECT_EQ(pet.ToDBModel(), row);
    auto restored = PetModel(pet.ConvertToProtoBuffer()).ToDBModel();
    restored.isNew = restored.banEvolveBadge = true;  // the backup doesn't carry them
    EXPECT_EQ(restored, row);

    auto stock = FillRow<DBPetFragmentModel>();
    EXPECT_EQ(PetFragmentModel(PetFragmentModel(stock).ConvertToProtoBuffer()).fragmentCount,
              stock.fragmentCount);
}

TEST_F(PetControllerTest, ALoginBringsThemBack) {
    Pet(3001).UpgradeStar(1, -1);
    Pet(3002);
    (*model().petFormation_DarkRush)[2]->petId = "third";
    ASSERT_TRUE(SaveDB(model()));
    const auto saved = ConvertToPBUserModel(model());
    EXPECT_EQ(saved.pet_models_size(), 2);
    SignIn();
    const auto loaded = ConvertToPBUserModel(model());
    const auto describe = [](const auto& record) {
        std::string text;
        for (const auto& pet : record.pet_models()) text += pet.DebugString();
        for (const auto& stock : record.pet_fragment_models()) text += stock.DebugString();
        for (const auto& place : record.pet_formation_pve()) text += place.DebugString();
        for (const auto& place : record.pet_formation_dark_rush()) text += place.DebugString();
        return text;
    };
    EXPECT_EQ(describe(loaded), describe(saved));
    UserModel restored(PLAYER, "short");
    ASSERT_TRUE(ConvertGameData(ToProtoGameData(model()), restored));
    EXPECT_EQ(describe(ConvertToPBUserModel(restored)), describe(saved));
}

TEST_F(PetControllerTest, WhatTheTablesDontKnowIsKeptApart) {
    Pet(3001);
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, DBPetModel{.uuid = "odd", .configId = 777}));
    ASSERT_TRUE(DBController::UpdateOrInsert(
        PLAYER, DBPetModel{.uuid = "damaged", .configId = 3002, .variationCollectionByteString = "?"}));
    ASSERT_TRUE(DBController::UpdateOrInsert(PLAYER, DBPetFormationModel{109, "odd", true}));
    SignIn();
    EXPECT_EQ(model().PetModels.size(), 2u);
    EXPECT_EQ(model().UnknownPets.size(), 1u);
    EXPECT_EQ(model().petFormation_PVE->Capacity(), 3);
    EXPECT_EQ(ConvertToPBUserModel(model()).pet_models_size(), 3) << "a later version may know it";
    ASSERT_TRUE(DBController::Delete(PLAYER, DBPetFormationModel{109}));
}

// A backup may hold anything.
TEST_F(PetControllerTest, AnOddPlaceIsNone) {
    for (const int32_t order : {std::numeric_limits<int32_t>::min(), std::numeric_limits<int32_t>::max()}) {
        Torvane::Game::PBPetFormationModel record;
        record.set_order(order);
        record.set_formation_type("PVE");
        const int place = PetFormationModel(record).GetFormationIndex();
        EXPECT_FALSE(GetDefaultPetFormation(PetFormationType::PVE).Set(nullptr, place)) << order;
    }
}

}  // namespace
}  // namespace game
