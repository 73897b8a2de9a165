#include "engine/base/json.h"

namespace engine {
namespace {

TEST(JsonTest, WritesWhatItReads) {
    const std::string text =
        R"({"big":9007199254740993,"days":[{"steps":120},{}],"half":0.5,"name":"Zoë \"Z\"","no":false,"none":null})";
    const Json json = Json::Parse(text);
    EXPECT_EQ(json.Write(), text);
    EXPECT_EQ(json["big"].Whole(), 9007199254740993) << "counted as a fraction";
    EXPECT_EQ(json["days"].Elements()[0]["steps"].Number(), 120);
    EXPECT_EQ(Json("broken \xff").Write(), "\"broken \xEF\xBF\xBD\"");
    EXPECT_EQ(Json(Json::List{1.5f, true, "a"}).Write(1), "[\n 1.5,\n true,\n \"a\"\n]");
}

TEST(JsonTest, WhatIsOfAnotherKindReadsAsNothing) {
    const Json json = Json::Parse(R"({"text": "7", "whole": 7, "large": 18446744073709551615})");
    EXPECT_EQ(json["text"].Whole(-1), -1);
    EXPECT_EQ(json["whole"].Text(), "");
    EXPECT_TRUE(json["whole"]["deeper"]["still"].IsNothing());
    EXPECT_TRUE(json["text"].Elements().empty());
    EXPECT_FALSE(json["large"].IsWhole());
    EXPECT_GT(json["large"].Number(), 1e19);
}

TEST(JsonTest, ATextIsWalkedWhereItIsRead) {
    std::string names;
    for (const Json& each :
         Json::Parse(R"({"list":[{"name":"a long name, kept elsewhere"},{"name":"b"}]})")["list"].Elements())
        names += each["name"].Text();
    EXPECT_EQ(names, "a long name, kept elsewhereb");
}

TEST(JsonTest, DamagedTextsAreNothing) {
    for (const std::string_view text : {"", "{", "{\"a\": 1,}", "{} {}", "\xff"})
        EXPECT_TRUE(Json::Parse(text).IsNothing()) << text;
    const std::string nested = std::string(200'000, '[') + std::string(200'000, ']');
    const Json json = Json::Parse(R"({"before": 1, "deep": )" + nested + R"(, "after": 2})");
    EXPECT_LT(json["deep"].Write().size(), 1000u);
    EXPECT_EQ(json["after"].Whole(), 2);
}

}  // namespace
}  // namespace engine
