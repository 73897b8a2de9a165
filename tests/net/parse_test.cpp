#include "net/parse.h"

#include "proto/server_records.pb.h"

namespace game {
namespace {

using Torvane::Game::PBServerIOBaseRequestModel;
using namespace std::string_literals;

TEST(Parse, DropsWhatThisVersionDoesNotKnow) {
    // Field 15 is unknown, in the record and in the wallet inside it.
    PBServerIOBaseRequestModel record;
    ASSERT_TRUE(Parse("\x0A\x02\x78\x05\x10\x0C\x78\x05"s, record));
    EXPECT_EQ(record.SerializeAsString(), "\x0A\x00\x10\x0C"s);
}

// Nobody loses what he has, or the list of his guild, because of one name.
TEST(Parse, OneBrokenTextCostsNoRecord) {
    Torvane::Game::PBServerMemberModel member;
    member.set_username("Jos\xC3"s);
    member.mutable_guildinfo()->set_name("\xE2\x82 Zoë \xFF"s);
    member.set_guilddata("\xFF\x00"s);
    member.set_userlevel(12);
    member.set_maxpower(-1);
    Torvane::Game::PBServerMemberModel read;
    ASSERT_TRUE(Parse(member.SerializeAsString(), read));
    EXPECT_EQ(read.username(), "Jos?");
    EXPECT_EQ(read.guildinfo().name(), "?? Zoë ?");
    EXPECT_EQ(read.guilddata(), member.guilddata()) << "these bytes are no text";
    EXPECT_EQ(read.userlevel(), 12);
    EXPECT_EQ(read.maxpower(), -1);

    const std::string bytes = member.SerializeAsString();
    for (size_t size = 1; size < bytes.size(); ++size) (void)Parse(bytes.substr(0, size), read);
}

TEST(Parse, ReportsBytesThatAreNoRecord) {
    PBServerIOBaseRequestModel record;
    const auto parsed = Parse("\x0A\x7F\x01"s, record);
    ASSERT_FALSE(parsed);
    EXPECT_THAT(parsed.GetError().message, testing::HasSubstr("PBServerIOBaseRequestModel"));
}

}  // namespace
}  // namespace game
