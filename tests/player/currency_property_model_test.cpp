#include "player/currency_property_model.h"

#include "proto/wallet_records.pb.h"

#include "storage/rows/player_rows.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST(CurrencyPropertyModel, AskingForACurrencyAddsIt) {
    CurrencyPropertyModel wallet;
    EXPECT_EQ(wallet[24].Possessed(), 0);
    wallet[1].Earned += 10;
    wallet[1].Spent += 15;
    EXPECT_EQ(wallet[1].Possessed(), -5) << "nothing keeps the balance above zero";
    EXPECT_THAT(wallet.types(), ElementsAre(24, 1));
    EXPECT_EQ(wallet[1].ToDBModel(), (DBCurrencyQuantity{1, 10, 15}));
    EXPECT_EQ(CurrencyQuantity(DBCurrencyQuantity{24, 3, 1}).Possessed(), 2);
}

TEST(CurrencyPropertyModel, ItsRecordReplacesTheWhole) {
    CurrencyPropertyModel wallet;
    wallet[24].Earned = 2;
    wallet[1].Earned = 7;
    const auto record = wallet.ConvertToProtoBuffer();
    CurrencyPropertyModel restored;
    restored[5].Earned = 100;
    restored.ParseFromProtoBuffer(record);
    EXPECT_THAT(restored.types(), ElementsAre(24, 1));
    EXPECT_EQ(restored[1].Possessed(), 7);
    restored.ParseFromProtoBuffer({});
    EXPECT_THAT(restored.types(), ElementsAre());
}

}  // namespace
}  // namespace game
