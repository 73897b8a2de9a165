#include "player/flag_model.h"

#include "proto/player_records.pb.h"
#include "storage/rows/settings_rows.h"
#include "tests/filled.h"

namespace game {
namespace {

using testing::ElementsAre;
using Torvane::Game::PBFlagModel;

TEST(FlagModel, ANewPlayersRecord) {
    const PBFlagModel record = FlagModel().ConvertToProtoBuffer();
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

TEST(FlagModel, NothingOfTheRecordIsLostOnTheWay) {
    PBFlagModel record;
    FillRecord(record,
               {"last_mining_async_time", "last_mining_watch_ads_time"});  // these two are only reserved
    record.set_speed_value("Double");
    record.set_last_guild_sign_in_time("2021-03-05T14:07:09.000");
    record.set_last_guild_lottery_time("2021-03-06T14:07:09.000");
    FlagModel flags;
    flags.ParseFromProtoBuffer(record);
    EXPECT_EQ(flags.ConvertToProtoBuffer().DebugString(), record.DebugString());

    record.clear_is_hero_upgrade_refresh();  // these aren't in the row
    record.clear_show_new_shop();
    record.clear_show_new_mail();
    EXPECT_EQ(FlagModel(flags.ToDBModel()).ConvertToProtoBuffer().DebugString(), record.DebugString());
}

TEST(FlagModel, TheStoredRowBringsBackWhatItCarries) {
    EXPECT_EQ(FlagModel().ToDBModel().newSkinClassList, "[]");
    EXPECT_EQ(FlagModel().ToDBModel().ID, "FlagModel");

    FlagModel saved;
    saved.newHeroList = {"13", "\"16\""};
    saved.newSkinClassList = {1, 20};
    saved.speedValue = FlagModel::SpeedFlag::Double;
    saved.guildLastLotteryTime = DateTime(2021, 3, 5, 14, 7, 9);
    saved.levelupClickCount = 7;
    saved.showNew_Shop = true;
    const DBFlagModel row = saved.ToDBModel();
    EXPECT_EQ(row.newSkinClassList, "[1,20]");
    const FlagModel restored(row);
    EXPECT_EQ(restored.ToDBModel(), row);
    EXPECT_EQ(restored.newHeroList, saved.newHeroList);
    EXPECT_EQ(restored.levelupClickCount, 7);
    EXPECT_FALSE(restored.showNew_Shop) << "not part of the row";
}

TEST(FlagModel, ReadsOlderRows) {
    DBFlagModel row;
    row.speedValue = "double";
    row.collectedMaprewardsList = "[3,\"five\",7]";
    row.newHeroList = "[13";
    row.lastGuildSignInTime = "3/5/2021 2:07:09 PM";
    const FlagModel flags(row);
    EXPECT_EQ(flags.speedValue, FlagModel::SpeedFlag::Double);
    EXPECT_THAT(flags.collectedMaprewardsList, ElementsAre(3, 7));
    EXPECT_THAT(flags.newHeroList, ElementsAre());
    EXPECT_EQ(flags.guildLastSignInTime, DateTime(2021, 3, 5, 14, 7, 9));
}

TEST(FlagModel, ReadsDamagedRecordsWithoutHarm) {
    PBFlagModel record;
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
