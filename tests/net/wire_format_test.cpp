#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>

#include "net/parse.h"

namespace game {
namespace {

namespace pb = google::protobuf;

std::unique_ptr<pb::Message> Make(const char* type) {
    const pb::Descriptor* found = pb::DescriptorPool::generated_pool()->FindMessageTypeByName(type);
    return std::unique_ptr<pb::Message>(pb::MessageFactory::generated_factory()->GetPrototype(found)->New());
}

std::string ToHex(const std::string& bytes) {
    std::string hex;
    for (const char byte : bytes) hex += fmt::format("{:02X} ", uint8_t(byte));
    if (!hex.empty()) hex.pop_back();
    return hex;
}

std::string FromHex(std::string_view hex) {
    std::string bytes;
    for (size_t i = 0; i + 1 < hex.size(); i += 3)
        bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

struct WireCase {
    const char* type;
    const char* text;
    const char* hex;
};

// What servers and stored saves hold: a field whose number or type changes breaks them.
TEST(WireFormat, RecordsAndRequestsKeepTheirBytes) {
    const WireCase cases[] = {
        {"Torvane.Game.PBUserModel", "", ""},
        {"Torvane.Game.PBUserModel", "bind_platform: [2, 4]", "3A 02 02 04"},
        {"Torvane.Game.PBUserModel", "tutorial_model {}", "B2 02 00"},
        {"Torvane.Game.PBCurrencyPriceModel", "currency_dict { key: 0 value: 0 }",
         "0A 0B 08 00 11 00 00 00 00 00 00 00 00"},
        {"Torvane.Game.PBCurrencyPropertyModel", "currency_dict { key: 1 value {} }", "0A 04 08 01 12 00"},
        {"Torvane.Game.PBServerIOBaseRequestModel", "currencyProperty {} userLevel: 12 date: '2026-12-22'",
         "0A 00 10 0C 3A 0A 32 30 32 36 2D 31 32 2D 32 32"},
        {"marchlit.protobuf.BattleLootRequest", "stageId: 101 lootTimes: 5", "08 65 10 05"},
        {"marchlit.protobuf.TalentLevelRequest", "talentId: 5 toLevel: 3", "08 05 10 03"},
        {"marchlit.protobuf.HeroLevelRequest", "toLevel: 12", "10 0C"},
        {"marchlit.protobuf.HeroEvolveRequest", "classId: 3 baseRequestData {}", "18 03 4A 00"},
        {"marchlit.protobuf.GearBuyShopItemRequest", "packageId: 7", "08 07"},
        {"marchlit.protobuf.GuildGetRequest", "guildId: 'abc'", "0A 03 61 62 63"},
        {"marchlit.protobuf.GuildChangeMemberRankRequest", "shortId: 'abc' rank: 6", "0A 03 61 62 63 10 06"},
        {"marchlit.protobuf.GuildEventCheckInStartRequest", "isPremium: true placeHolder: true",
         "08 01 10 01"},
        {"marchlit.protobuf.APIResponseData", "guildEnter {} guildSeize {}", "A2 01 00 AA 03 00"},
    };
    for (const WireCase& wire : cases) {
        const auto message = Make(wire.type);
        ASSERT_TRUE(pb::TextFormat::ParseFromString(wire.text, message.get())) << wire.type;
        EXPECT_EQ(ToHex(message->SerializeAsString()), wire.hex) << wire.type << " " << wire.text;
        const auto read = Make(wire.type);
        EXPECT_TRUE(Parse(FromHex(wire.hex), *read));
        EXPECT_EQ(read->DebugString(), message->DebugString());
    }
}

TEST(Parse, DropsWhatThisVersionDoesNotKnow) {
    // Field 15 is unknown, in the record and in the wallet inside it.
    const auto record = Make("Torvane.Game.PBServerIOBaseRequestModel");
    ASSERT_TRUE(Parse(FromHex("0A 02 78 05 10 0C 78 05"), *record));
    EXPECT_EQ(ToHex(record->SerializeAsString()), "0A 00 10 0C");
}

TEST(Parse, ReportsBytesThatAreNoRecord) {
    const auto record = Make("Torvane.Game.PBServerIOBaseRequestModel");
    const auto parsed = Parse(FromHex("0A 7F 01"), *record);
    ASSERT_FALSE(parsed);
    EXPECT_THAT(parsed.GetError().message, testing::HasSubstr("PBServerIOBaseRequestModel"));
}

}  // namespace
}  // namespace game
