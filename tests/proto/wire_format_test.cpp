#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>

#include "net/parse.h"
#include "tests/proto/schemas.h"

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
        {"Torvane.Game.PBUserModel", "difficulty_models { key: 1 value { difficulty: 1 } }",
         "AA 01 06 08 01 12 02 08 01"},
        {"Torvane.Game.PBStageModel", "star_ids: [0, 0, 0]", "22 03 00 00 00"},
        {"Torvane.Game.PBFlagModel", "new_skin_class_list: [3, 7]", "AA 02 02 03 07"},
        {"Torvane.Game.PBRuneModel", "belong_hero_slot: -1 level: 1",
         "28 FF FF FF FF FF FF FF FF FF 01 38 01"},
        // An empty slot of a hero's gear bar.
        {"Torvane.Game.PBGearBar",
         R"(slotUnlocked: false gears { id: "\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0" random_attribute {} })",
         "0A 01 00 12 14 0A 10 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 00 2A 00"},
        {"Torvane.Game.PBGuildPublicDataModel", "relation_pet_models: [7, 300, 1]", "1A 04 07 AC 02 01"},
        {"Torvane.Game.PBServerGuildModel", "canSeizeGuild: true", "B8 01 01"},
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
        {"marchlit.protobuf.GuildEventLotteryBuyTicketRequest", "offset: -480",
         "10 A0 FC FF FF FF FF FF FF FF 01"},
        {"marchlit.protobuf.TournamentGetCurrentRankingsOwnBracketRequest", "page: 1", "10 01"},
        {"marchlit.protobuf.TournamentGetCurrentRankingsOtherBracketRequest", "bracketId: 'A' page: 3",
         "0A 01 41 10 03"},
        {"marchlit.protobuf.EventDarkRushStartRequest", "baseRequestData {}", "12 00"},
        {"marchlit.protobuf.EventDarkRushFinishRequest", "baseRequestData {}", "1A 00"},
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

// ------------------------------------------------------------------------- what holds for all messages alike

const pb::FileDescriptor* GetServerMessages() {
    return pb::DescriptorPool::generated_pool()->FindFileByName("proto/messages.proto");
}

void ExpectEntriesInTheirOrder(const pb::Descriptor* type) {
    for (int i = 0; i < type->nested_type_count(); ++i) ExpectEntriesInTheirOrder(type->nested_type(i));
    EXPECT_FALSE(type->options().map_entry()) << type->full_name();
    if (!type->name().ends_with("Entry")) return;
    for (const char* name : {"key", "value"}) {
        const pb::FieldDescriptor* field = type->FindFieldByName(name);
        ASSERT_TRUE(field) << type->full_name();
        // Without it, 0 and empty texts would be left out.
        EXPECT_TRUE(field->has_presence()) << type->full_name() << " " << name;
    }
}

TEST(Schemas, EveryPayloadHasItsPlaceInTheReply) {
    const pb::Descriptor* reply = GetServerMessages()->FindMessageTypeByName("APIResponseData");
    std::map<const pb::Descriptor*, int> places;
    for (int i = 0; i < reply->field_count(); ++i) ++places[reply->field(i)->message_type()];
    for (int i = 0; i < GetServerMessages()->message_type_count(); ++i) {
        const pb::Descriptor* type = GetServerMessages()->message_type(i);
        if (type != reply && type->name().ends_with("ResponseData"))
            EXPECT_EQ(places[type], 1) << type->name();
    }
}

// The server finds it there without knowing the action.
TEST(Schemas, EveryActionCarriesWhatThePlayerOwnsInTheSameField) {
    bool hasActions = false;
    for (int i = 0; i < GetServerMessages()->message_type_count(); ++i) {
        const pb::Descriptor* type = GetServerMessages()->message_type(i);
        const pb::FieldDescriptor* field = type->FindFieldByName("baseRequestData");
        if (!field) continue;
        hasActions = true;
        if (!type->name().starts_with("EventDarkRush")) EXPECT_EQ(field->number(), 9) << type->name();
    }
    EXPECT_TRUE(hasActions);
}

// A protobuf map has another order in every run, and leaves no choice of which entry is the first.
TEST(Schemas, MapsAreEntriesInTheirOrder) {
    for (const pb::Descriptor* type : GetAllMessages())
        if (!type->full_name().starts_with("marchlit.server.")) ExpectEntriesInTheirOrder(type);
}

}  // namespace
}  // namespace game
