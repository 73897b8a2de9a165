// Whoever may enter a shop finds something in it: in the game's own tables, at each level, and however far he
// has come.
#include <set>

#include "levelmap/stage_models.h"
#include "player/currency_type.h"
#include "player/user_context.h"
#include "player/user_model.h"
#include "proto/heroes_config.pb.h"
#include "proto/levelmap_config.pb.h"
#include "proto/store_config.pb.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "store/lottery_controller.h"
#include "store/store_offers.h"
#include "tests/packed_content.h"

namespace game {
namespace {

using namespace Torvane::Game;

constexpr int32_t LAST_LEVEL = 120;

class StoreTablesTest : public PackedContent {
  protected:
    StoreTablesTest() { AppState::SetCurrentUserContext(std::make_unique<UserContext>("guest")); }
    ~StoreTablesTest() override { AppState::SetCurrentUserContext(nullptr); }

    static UserModel& User() { return AppState::CurrentUserContext()->model(); }
    // Calls it for a player who has just begun, and then for one who has won one land more each time.
    template <class Visit>
    static void WalkTheRoad(Visit visit) {
        User().passedStages.clear();
        for (const auto& land : GetAllConfigs<PBStageGroupConfig>()) {
            for (const auto& stage : Column(land.stageids())) {
                User().passedStages.push_back(
                    std::make_shared<StageModel>(DBStageModel{.stageId = stage.value()}));
                if (User().passedStages.size() == 1) visit();
            }
            visit();
        }
    }
};

TEST_F(StoreTablesTest, EveryPlaceOfEveryShopHasAnOffer) {
    std::set<int32_t> levels = {10, LAST_LEVEL};  // those at which a choice begins or ends
    for (const auto& package : GetAllConfigs<PBShopCommodityConfig>())
        for (const int32_t level :
             {package.commoditypackageneedplayerlevel(), package.commoditypackagemaxplayerlevel()})
            if (level > 10 && level < LAST_LEVEL) levels.insert(level);
    WalkTheRoad([&] {
        for (const int32_t level : levels) {
            User().SetLevel(level);
            for (const Shop shop : {Shop::Hero, Shop::Gear, Shop::Glory, Shop::Guild}) {
                int32_t place = 0;
                for (const auto& offer : player<StoreOffers>().GenCellModels(shop)) {
                    EXPECT_NE(offer->Type(), StoreItemType::Gem)
                        << "shop " << int(shop) << ", place " << place << ", level " << level << ", "
                        << User().passedStages.size() << " stages";
                    EXPECT_GT(offer->price, 0);
                    ++place;
                }
            }
        }
    });
}

TEST_F(StoreTablesTest, TheGloryShopHasItsTwoChests) {
    WalkTheRoad([] {
        const auto offers = player<StoreOffers>().GenCellModels(Shop::Glory);
        for (size_t place = 0; place < offers.size(); ++place) {
            const Goods wanted = place < 3 ? Goods::Currency : place == 3 ? Goods::Gear : Goods::PetFragment;
            EXPECT_EQ(FindOfferKind(offers[place]->Type()).goods, wanted);
        }
    });
}

TEST_F(StoreTablesTest, EveryMachineCanBeFilled) {
    for (const auto& machine : GetAllConfigs<PBFruitMachineConfig>()) {
        const int count = machine.guaranteeawardcondition_size();
        EXPECT_GT(count, 0);
        EXPECT_EQ(machine.guaranteeawardtype_size(), count);
        EXPECT_EQ(machine.guaranteeawardid_size(), count);
        EXPECT_EQ(machine.guaranteeawardnum_size(), count);
        EXPECT_EQ(machine.drawneedcurrencyids_size(), machine.drawneedcurrencynums_size());
        WalkTheRoad([&] {
            for (int32_t level = machine.activateneedplayerlevel(); level <= LAST_LEVEL; ++level) {
                User().SetLevel(level);
                for (const auto* pool : {&machine.defaultrandomitemids(), &machine.randomitemids()}) {
                    const auto open = std::ranges::count_if(*pool, [](const auto& entry) {
                        const auto* item = GetConfig<PBFruitMachineItemConfig>(entry.value());
                        return player<StoreOffers>().IsWithinReach(
                            item->needstageid(), item->excludestageid(), item->limitplayerlevelmin(),
                            item->limitplayerlevelmax());
                    });
                    EXPECT_GT(open, machine.refreshneedrandomtermnum() + 1) << machine.fruitmachineid();
                }
            }
        });
    }
}

TEST_F(StoreTablesTest, BothGachasGiveWhatTheySay) {
    for (const int32_t gacha : {1, 2}) {
        std::set<int32_t> currencies;
        for (const auto& award : GetAllConfigs<PBGachaAwardConfig>()) {
            if (award.gachaid() != gacha) continue;
            currencies.insert(award.awardid());
            EXPECT_EQ(award.awardtype(), RewardTypeIdentifies::CURRENCY_TYPE);
            EXPECT_GT(award.awardweight(), 0);
            EXPECT_GT(Column(award.awardnum()).Get(0), 0);
        }
        EXPECT_EQ(currencies.size(), 15u);
        EXPECT_TRUE(currencies.contains(CurrencyType::THICK_FRUIT));
        EXPECT_EQ(LotteryController::DrawGachaRewards(gacha, 100).size(), 100u);
        ExpectText("gachaInfo.subtitle." + std::to_string(gacha));
        ExpectText("gachaInfo.desc." + std::to_string(gacha));
    }
    for (const auto& offer : GetAllConfigs<PBGachaShopConfig>()) {
        EXPECT_TRUE(offer.shelf() >= 1 && offer.shelf() <= 3);
        EXPECT_EQ(offer.currencyid_size(), offer.price_size());
        EXPECT_GT(offer.price_size(), 0);
        if (offer.refresh() == 2) EXPECT_GT(offer.purchaselimit(), 0) << "it would sell out for good";
    }
}

TEST_F(StoreTablesTest, ChestsHoldAllSkinsThatCanBeWon) {
    std::set<int32_t> held;
    for (const auto& chest : GetAllConfigs<PBSkinPackageConfig>()) {
        ExpectText("package.skin.name." + std::to_string(chest.skinpackageid()));
        EXPECT_EQ(chest.commonskinpartids_size(), chest.commonskinpartweight_size());
        EXPECT_EQ(chest.rareskinpartids_size(), chest.rareskinpartweight_size());
        for (const auto* pool : {&chest.commonskinpartids(), &chest.rareskinpartids()})
            for (const auto& entry : *pool) held.insert(entry.value());
    }
    for (const auto& skin : GetAllConfigs<PBSkinAttributeConfig>())
        if (skin.skinparttypeid() && skin.skinpartid() % 100 > 1)
            EXPECT_TRUE(held.contains(skin.skinpartid())) << skin.skinpartid();
}

TEST_F(StoreTablesTest, EachTipHasItsText) {
    for (const auto& [row, text] : {std::pair(201, "market.gear.tip."), std::pair(301, "market.pvp.tip.")})
        for (int tip = 1; tip <= GetConfig<PBShopConfig>(row)->shoptips_size(); ++tip)
            ExpectText(text + std::to_string(tip));
}

}  // namespace
}  // namespace game
