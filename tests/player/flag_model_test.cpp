#include "player/flag_model.h"

#include "proto/account_records.pb.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST(FlagModel, ANewPlayersRecord) {
    const Torvane::Game::PBFlagModel record = FlagModel().ConvertToProtoBuffer();
    EXPECT_EQ(record.records_last_request_mail_time(), -1);
    EXPECT_EQ(record.speed_value(), "Origin");
    EXPECT_EQ(record.last_guild_sign_in_time(), "0001-01-01T00:00:00.000");
}

TEST(FlagModel, TheRecordBringsBackWhatItCarriesAndLeavesTheRest) {
    FlagModel saved;
    saved.collectedMaprewardsList = {3, 5};
    saved.newHeroList = {"13"};
    saved.speedValue = FlagModel::SpeedFlag::Double;
    saved.badge.Set(BadgeID::HomeButton_Pet_NEW);
    saved.guildLastSignInTime = DateTime(2021, 3, 5, 14, 7, 9);
    saved.sweepDay = "2021-03-05";
    saved.isRate = true;

    FlagModel restored;
    restored.collectedMaprewardsList = {1, 2, 3};
    restored.levelupClickCount = 7;
    restored.ParseFromProtoBuffer(saved.ConvertToProtoBuffer());
    EXPECT_THAT(restored.collectedMaprewardsList, ElementsAre(3, 5));
    EXPECT_THAT(restored.newHeroList, ElementsAre("13"));
    EXPECT_EQ(restored.speedValue, FlagModel::SpeedFlag::Double);
    EXPECT_TRUE(restored.badge.IsSet(BadgeID::HomeButton_Pet_NEW));
    EXPECT_EQ(restored.guildLastSignInTime, DateTime(2021, 3, 5, 14, 7, 9));
    EXPECT_EQ(restored.sweepDay, "2021-03-05");
    EXPECT_EQ(restored.levelupClickCount, 7);
    EXPECT_FALSE(restored.isRate) << "not part of the record";
}

TEST(FlagModel, ReadsDamagedRecordsWithoutHarm) {
    Torvane::Game::PBFlagModel record;
    record.set_speed_value("Triple");
    record.set_last_guild_sign_in_time("some day");
    FlagModel flags;
    flags.guildLastSignInTime = flags.guildLastLotteryTime = DateTime(2021, 3, 5);
    flags.ParseFromProtoBuffer(record);
    EXPECT_EQ(flags.speedValue, FlagModel::SpeedFlag::Origin);
    EXPECT_EQ(flags.guildLastSignInTime, DateTime()) << "no date";
    EXPECT_EQ(flags.guildLastLotteryTime, DateTime(2021, 3, 5)) << "an empty text says nothing";
}

}  // namespace
}  // namespace game
