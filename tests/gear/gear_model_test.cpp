#include "gear/gear_model.h"

#include "app/guid.h"
#include "engine/base/virtual_device.h"
#include "gear/gear_bar.h"
#include "proto/gear_records.pb.h"
#include "storage/rows/gear_rows.h"
#include "tests/gear/gear_tables.h"
#include "tests/scripted_dice.h"

namespace game {
namespace {

constexpr const char* ID = "00112233-4455-6677-8899-aabbccddeeff";

class GearModelTest : public testing::Test {
  protected:
    GearModelTest() { WriteGearTables(tables); }

    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
    ScriptedTables tables;
};

TEST_F(GearModelTest, DrawsByWeight) {
    ScriptedDice dice(device, {50, 99});  // the first attribute of its pool; the row with all the weight
    const GearModel gear(11, ID);
    EXPECT_EQ(gear.randomAttribute->attribute_ids(0).attribute_id(), 1);
    EXPECT_THAT(gear.randomAttribute->attribute_ids(0).number_attribute_ids(), testing::ElementsAre(42));
    EXPECT_EQ(gear.Score, 100 + 1 + 10 + 20);

    dice.Give({51, 0});
    EXPECT_EQ(GearModel(11, ID).randomAttribute->attribute_ids(0).attribute_id(), 2);
}

TEST_F(GearModelTest, ItsNumbersGrowWithLevelStarsAndType) {
    ScriptedDice dice(device, {0, 99, 0});
    GearModel gear(12, ID);
    gear.GearLevel = 5;
    // (10 x 1.5 + 2 x 5 x 1.5) x 1.2, and what changes skills gives no number.
    EXPECT_EQ(gear.GetGearAttributeIdsAndValues(), (AttributeTable{{104, 36}}));
    ASSERT_EQ(gear.GetSpecialAttributeConfigs().size(), 1u);
    gear.GearLevel = 99;
    EXPECT_EQ(gear.GetGearAttributeIdsAndValues().Get(104), 0);
}

TEST_F(GearModelTest, ItsScoreFollowsEachChange) {
    GearModel gear(12, ID);
    const auto expectScore = [&](const char* change) {
        EXPECT_EQ(gear.Score, GearModel(gear.ToDBModel()).Score) << change;
    };
    gear.UpdateGearLevel();
    expectScore("a level");
    gear.UpdateGearStarLevel();
    expectScore("a star");
    gear.ReplaceId(11);
    expectScore("another piece in its place");
}

TEST_F(GearModelTest, ComesBackFromRowAndRecord) {
    GearModel gear(12, ID);
    gear.GearLevel = 3;
    gear.LockStatus = true;
    gear.UpdateGearLevel();
    EXPECT_EQ(gear.ToDBModel().uuid, ID);
    // Records hold the first groups the other way round.
    EXPECT_EQ(gear.ConvertToProtoBuffer().id(),
              std::string("\x33\x22\x11\x00\x55\x44\x77\x66\x88\x99\xaa\xbb\xcc\xdd\xee\xff", 16));
    for (const GearModel& read : {GearModel(gear.ToDBModel()), GearModel(gear.ConvertToProtoBuffer())}) {
        EXPECT_EQ(read.ConvertToProtoBuffer().SerializeAsString(),
                  gear.ConvertToProtoBuffer().SerializeAsString());
        EXPECT_EQ(read.Score, gear.Score);
        EXPECT_EQ(read.Type, 1);
        EXPECT_TRUE(read.Fits(1, 3));
        EXPECT_FALSE(read.Fits(1, 2));
    }
}

TEST_F(GearModelTest, AReplacedPieceKeepsLevelAndLock) {
    GearModel gear(11, ID);
    gear.LockStatus = true;
    gear.UpdateGearLevel();
    gear.ReplaceId(21);
    EXPECT_EQ(gear.Id, 21);
    EXPECT_EQ(gear.SetId, 5);
    EXPECT_EQ(gear.GearLevel, 2);
    EXPECT_TRUE(gear.LockStatus);
    EXPECT_EQ(gear.Type, 1);  // until it is read anew
    EXPECT_EQ(gear.Score, 50 + 2 + 10);
}

class GearBarTest : public GearModelTest {
  protected:
    static std::string Number(int32_t number) {
        return {char(number), char(number >> 8), char(number >> 16), char(number >> 24)};
    }
    // Pieces on the places 2 and 5; all but the last are open.
    static std::string OldBytes() {
        std::string bytes;
        for (int location = 1; location <= 6; ++location) {
            bytes += char(location < 6);
            if (location == 2 || location == 5)
                bytes += GuidToBytes(ID) + Number(11) + Number(location) + Number(1);
            else
                bytes += std::string(16, '\0');
        }
        return bytes + Number(0b10010);
    }
};

TEST_F(GearBarTest, ReadsTheOldFormAndNeverBeyondItsEnd) {
    const std::string bytes = OldBytes();
    ASSERT_EQ(bytes.size(), 130u);
    for (const std::string& form : {bytes, bytes + std::string(126, '\0')}) {
        const auto bar = GearBar::ParseFromOldByteArray(form);
        ASSERT_TRUE(bar);
        EXPECT_EQ((*bar)[2]->GearLevel, 2);
        EXPECT_EQ((*bar)[5]->InstanceID, ID);
        EXPECT_FALSE((*bar)[1]);
        EXPECT_FALSE(bar->CheckLocationUnlock(6));
        EXPECT_TRUE(bar->IsNewSlot(5));
        EXPECT_FALSE(bar->IsNewSlot(1));
    }
    for (size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(GearBar::ParseFromOldByteArray(std::string_view(bytes).substr(0, size))) << size;
}

TEST_F(GearBarTest, ComesBackFromItsRecord) {
    GearBar bar = *GearBar::ParseFromOldByteArray(OldBytes());
    bar.ClearNewSlot(2);
    const auto record = bar.ConvertToProtoBuffer();
    EXPECT_TRUE(GearBar::IsValid(record));
    EXPECT_EQ(GearBar(record).ConvertToProtoBuffer().SerializeAsString(), record.SerializeAsString());

    auto damaged = record;
    damaged.mutable_gears()->RemoveLast();
    damaged.mutable_gears(0)->set_id("short");
    EXPECT_FALSE(GearBar::IsValid(damaged));
    EXPECT_EQ(GearBar(damaged).FindGearNum(11), 2);  // what fits is kept
}

TEST_F(GearBarTest, ALockedPlaceRefusesGear) {
    GearBar bar;
    const auto gear = std::make_shared<GearModel>(12, ID);
    EXPECT_FALSE(bar.Set(3, gear));
    bar.UnlockSlot(3);
    EXPECT_TRUE(bar.Set(3, gear));
    EXPECT_EQ(bar[3], gear);
    EXPECT_TRUE(bar.IsGearWeared(gear.get()));
    EXPECT_THAT(bar.GetAllSuitGearIds(5), testing::ElementsAre(12));
    EXPECT_FALSE(bar.Set(7, gear));
}

}  // namespace
}  // namespace game
