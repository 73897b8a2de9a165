#include "app/settings.h"
#include "console/offline_data_gener.h"
#include "console/shell_parser.h"
#include "console/string_encrypt.h"
#include "engine/base/log.h"
#include "tests/scripted_tables.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST(ConsoleTest, CommandsRunOnlyWithAllTheirArguments) {
    std::vector<std::string> done;
    const ConsoleCommand command("test", {"a"}, {"c"}, [&](const ConsoleArguments& arguments) {
        done.push_back(fmt::format("{} {}", arguments.texts.at("a"), arguments.numbers.at("c")));
    });
    std::vector<std::string> errors;
    const auto before =
        engine::SetLogWriter([&](engine::LogKind, std::string_view text) { errors.emplace_back(text); });
    for (const char* line :
         {"test -a:earn -c:2.5", "  TEST -A:Earn -C ", "test -a:x -a:y:z -c:1", "", "unknown -x",
          "test -a:earn", "test -a:earn -c:many", "test  -a:earn -c:1", "test a"})
        ShellParser::Run(line);
    engine::SetLogWriter(before);
    EXPECT_THAT(done, ElementsAre("earn 2.5", "earn 0", "y 1"));
    EXPECT_THAT(errors, ElementsAre("test: no number after -c", "test: no number after -c",
                                    "cmd format error , test  -a:earn -c:1", "cmd format error , test a"));
}

TEST(ConsoleTest, TextsAreEncryptedAndReadAgain) {
    Settings::Set("console.cipherStart", "0000000000000000");
    const auto encrypted = StringEncrypt::EncryptDES("hello", "12345678 and more");
    ASSERT_TRUE(encrypted);
    EXPECT_EQ(StringEncrypt::DecryptDES(*encrypted, "12345678"), "hello");
    EXPECT_EQ(StringEncrypt::EncryptDES("hello", "1234567"), std::nullopt);
    EXPECT_EQ(StringEncrypt::DecryptDES(*encrypted, "12345678 and more"), std::nullopt);
    EXPECT_EQ(StringEncrypt::DecryptDES("no base64!", "12345678"), std::nullopt);
    EXPECT_EQ(StringEncrypt::GetMD5_32("abc", "utf-8"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_NE(StringEncrypt::GetMD5_32("é", "iso-8859-1"), StringEncrypt::GetMD5_32("é", "utf-8"));
    EXPECT_EQ(StringEncrypt::GetMd5_16("abc"), "3CD24FB0D6963F7D");
    Settings::Reset();
}

TEST(ConsoleTest, TheTableOfHeroValuesFollowsTheFormula) {
    const ScriptedTables tables{
        {"PBClassConfig", "ClassID,TableAttributeIDs\n111,1|2\n"},
        {"PBTableAttributeParameterConfig",
         "TableAttributeID,ClassAttributeParameter,TableAttributeFormulaID\n1,5,1\n2,5,2\n"},
        {"PBClassAttributeConfig",
         "ClassAttributeID,BaseValue,IncrementValue,AttributeCoefficient\n5,100,10,0.5\n"},
        {"PBHeroStarLevelCoefficientConfig",
         "HeroStarLevel,BaseAttributeStarCoefficient,IncrementValueStarCoefficient\n1,2,4\n"},
        {"PBHeroLevelConfig", "HeroLevel,AttributeHeroLevelCoefficient\n1,1\n2,3\n"},
    };
    EXPECT_EQ(OfflineDataGener::CucluateOffLineData(2, 1, 111), "(1,1)[220,]\n(1,2)[320,]\n");
}

}  // namespace
}  // namespace game
