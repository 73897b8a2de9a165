#pragma once
#include "explore/action_points.h"
#include "explore/explore_controller.h"
#include "explore/explore_task_model.h"
#include "explore/explore_teams.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "levelmap/stage_models.h"
#include "player/currency_type.h"
#include "player/reward.h"
#include "player/stored_rows.h"
#include "player/wallet.h"
#include "tests/player/player_fixture.h"

namespace game {

// A player with six heroes, of levels 10 to 60 and 1 to 6 stars, who has won the stage before the first of
// two areas. Its first journey asks for levels and for two heroes of level 40; its second one for little.
class ExploreFixture : public PlayerFixture {
  protected:
    static constexpr int32_t FIRST_HERO = 11;

    ExploreFixture() {
        std::string heroes = "HeroID,ClassID,HeroStarLevel\n";
        for (int i = 0; i < 6; ++i) heroes += fmt::format("{},111,{}\n", FIRST_HERO + i, i + 1);
        tables.Write("PBHeroConfig", heroes);
        tables.Write("PBClassConfig", "ClassID,ClassTypeID\n111,3\n");
        tables.Write("PBClassTypeConfig", "ClassTypeID,ClassIDs\n3,111\n");
        tables.Write("PBExploreAreaConfig",
                     "ExploreAreaID,ExploreIDs,NeedStageID,RecoverTime,CostLimit,PurchaseNum,PurchasePrice\n"
                     "1,101|102,11010,10,20,2,20|60\n"
                     "2,201,21010,5,30,2,20|60\n");
        tables.Write("PBExploreConfig",
                     "ExploreID,ExploreTime,BaseRequireType,BaseRequireValue,AdvanceRequireType1,"
                     "AdvanceRequireValue1,AdvanceRequireType2,AdvanceRequireValue2,CreateOrderWeight,"
                     "ExploreCost,ExploreCurrency,extraExploreCurrency,extraExploreCurrencyIDs,"
                     "extraExploreCurrencyNum\n"
                     "101,60,2,100,5,2|40,6,1|6,10,5,30,10,23|16,7|2\n"
                     "102,30,3,1,,,,,30,2,8,,,\n"
                     "103,30,3,1,5,2|40,,,30,2,8,,,\n"
                     "201,30,3,1,,,,,30,2,8,,,\n");
        SignIn();
        for (int i = 0; i < 6; ++i)
            player<HeroController>().ObtainHeroModel(FIRST_HERO + i)->Test_SetLevel(10 * (i + 1));
        model().passedStages.push_back(std::make_shared<StageModel>(DBStageModel{11010, 3}));
        Give(CurrencyType::GEM, 1000);
        (void)SaveDB(model());
    }

    static ExploreController& journeys() { return player<ExploreController>(); }
    static ExploreTeams& teams() { return player<ExploreTeams>(); }
    static int64_t Has(int32_t currency) { return player<Wallet>().GetCurrencyCount(currency); }
    static void Give(int32_t currency, double amount) {
        player<Wallet>().EarnCurrency(currency, amount, true);
    }
    // The journey that stands in the first area, whatever was drawn.
    ExploreTaskModel& Journey(int32_t exploreId) {
        for (const auto& task : model().ExploreTaskModels) DeleteRow(model(), *task);
        model().ExploreTaskModels = {std::make_shared<ExploreTaskModel>(1, exploreId)};
        SaveRow(model(), *model().ExploreTaskModels[0]);
        return *model().ExploreTaskModels[0];
    }
    static std::string Uuid(int32_t hero) {
        return player<HeroController>().GetHeroModelByConfigID(hero)->id;
    }
    ExploreTeams::Uuids Team(std::initializer_list<int32_t> heroes) {
        ExploreTeams::Uuids ids;
        for (const int32_t hero : heroes) ids.push_back(Uuid(hero));
        return ids;
    }
};

}  // namespace game
