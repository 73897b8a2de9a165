#include "player/currency_price_model.h"

#include "proto/wallet_records.pb.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::Pair;

std::vector<std::pair<int, double>> Listed(const CurrencyPriceModel& price) {
    std::vector<std::pair<int, double>> amounts;
    for (const int32_t type : price.enabledCurrencyTypes()) amounts.emplace_back(type, price[type]);
    return amounts;
}

TEST(CurrencyPriceModel, ListsCurrenciesByAscendingId) {
    CurrencyPriceModel price({{24, 2}, {1, 50}});
    price.Set(3, 0);
    EXPECT_THAT(Listed(price), ElementsAre(Pair(1, 50), Pair(3, 0), Pair(24, 2)));
    EXPECT_EQ(price[5], 0);
    EXPECT_EQ(price.enabledCurrencyTypes().size(), 3u) << "reading adds nothing";
    EXPECT_THAT(Listed({20, 5, 0}), ElementsAre(Pair(1, 0), Pair(3, 20)));
}

TEST(CurrencyPriceModel, ScalingKeepsEveryCurrencyAndTimesOnlyTwo) {
    const CurrencyPriceModel price({{24, 2}, {1, 50}});
    EXPECT_THAT(Listed(CurrencyPriceModel::ScaleCurrencyPriceModel(price, 3)),
                ElementsAre(Pair(1, 150), Pair(24, 6)));
    EXPECT_THAT(Listed(price * 3), ElementsAre(Pair(1, 150), Pair(3, 0)));
    EXPECT_THAT(Listed(price * price), ElementsAre(Pair(1, 2500), Pair(3, 0)));
    EXPECT_THAT(Listed(price - CurrencyPriceModel({{1, 20}, {4, 1}})),
                ElementsAre(Pair(1, 30), Pair(4, -1), Pair(24, 2)));
}

TEST(CurrencyPriceModel, FindsAnAmountThatIsLargeEnough) {
    EXPECT_TRUE(CurrencyPriceModel({{1, 50}}).HasAnyCurrencyGreaterOrEqualTo(50));
    EXPECT_FALSE(CurrencyPriceModel({{1, 49.9}}).HasAnyCurrencyGreaterOrEqualTo(50));
    EXPECT_FALSE(CurrencyPriceModel().HasAnyCurrencyGreaterOrEqualTo(-1));
}

TEST(CurrencyPriceModel, ItsRecordKeepsTheOrderAndTheZeros) {
    const CurrencyPriceModel price({{24, 2}, {1, 0}});
    const Torvane::Game::PBCurrencyPriceModel record = price.ConvertToProtoBuffer();
    ASSERT_EQ(record.currency_dict_size(), 2);
    EXPECT_EQ(record.currency_dict(0).key(), 24);
    EXPECT_TRUE(record.currency_dict(1).has_value());
    EXPECT_THAT(Listed(CurrencyPriceModel(record)), ElementsAre(Pair(1, 0), Pair(24, 2)));
}

TEST(Util, AddsAmountsIntoTheFirstMap) {
    CurrencyPriceModel::Amounts first{{1, 5}};
    EXPECT_THAT(Util::AddSecondDictionaryIntoFirst(first, {{1, 2}, {3, 4}}),
                ElementsAre(Pair(1, 7), Pair(3, 4)));
}

}  // namespace
}  // namespace game
