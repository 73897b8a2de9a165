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

TEST(Parse, ReportsBytesThatAreNoRecord) {
    PBServerIOBaseRequestModel record;
    const auto parsed = Parse("\x0A\x7F\x01"s, record);
    ASSERT_FALSE(parsed);
    EXPECT_THAT(parsed.GetError().message, testing::HasSubstr("PBServerIOBaseRequestModel"));
}

}  // namespace
}  // namespace game
