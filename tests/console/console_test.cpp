#include "app/settings.h"
#include "console/debug_console_page.h"
#include "console/offline_data_gener.h"
#include "console/shell_parser.h"
#include "console/string_encrypt.h"
#include "engine/base/log.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "tests/scripted_tables.h"
#include "tests/ui/page_fixture.h"
#include "ui/buttons/button_com.h"

namespace game {
namespace {

using testing::ElementsAre;

TEST(ConsoleTest, CommandsRunOnlyWithAllTheirArguments) {
    std::vector<std::string> done;
    const ConsoleCommand command("test", {.texts = {"a"}, .fractions = {"c"}}, [&](const auto& arguments) {
        done.push_back(fmt::format("{} {}", arguments.texts.at("a"), arguments.fractions.at("c")));
    });
    const ConsoleCommand whole("whole", {.wholeNumbers = {"id"}}, [&](const auto& arguments) {
        done.push_back(std::to_string(arguments.wholeNumbers.at("id")));
    });
    std::vector<std::string> errors;
    const auto before =
        engine::SetLogWriter([&](engine::LogKind, std::string_view text) { errors.emplace_back(text); });
    for (const char* line :
         {"test -a:earn -c:2.5", "  TEST -A:Earn -C ", "test -a:x -a:y:z -c:1", "", "unknown -x",
          "test -a:earn", "test -a:earn -c:many", "test  -a:earn -c:1", "test a", "test -a:x -c:inf",
          "whole -id:-7", "whole -id:1.5", "whole -id:3000000000"})
        ShellParser::Run(line);
    engine::SetLogWriter(before);
    EXPECT_THAT(done, ElementsAre("earn 2.5", "earn 0", "y 1", "-7"));
    EXPECT_THAT(errors, ElementsAre("test: no number after -c", "test: no number after -c",
                                    "cmd format error , test  -a:earn -c:1", "cmd format error , test a",
                                    "test: no number after -c", "whole: no whole number after -id",
                                    "whole: no whole number after -id"));
}

TEST(ConsoleTest, ACommandGivesWayToTheEarlierOneWhenItEnds) {
    std::string done;
    const auto tell = [&done](const char* who) { return [&done, who](const auto&) { done += who; }; };
    const ConsoleCommand lasting("test", {}, tell("lasting "));
    {
        const ConsoleCommand passing("test", {}, tell("passing "));
        ShellParser::Run("test");
    }
    ShellParser::Run("test");
    EXPECT_EQ(done, "passing lasting ");
}

class ConsolePageTest : public PagesTest {};

TEST_F(ConsolePageTest, EachButtonGivesItsCommand) {
    std::vector<std::string> done;
    const ConsoleCommand money(
        "money", {.texts = {"a"}, .wholeNumbers = {"id"}, .fractions = {"c"}}, [&](const auto& arguments) {
            done.push_back(fmt::format("{} {} {}", arguments.texts.at("a"), arguments.wholeNumbers.at("id"),
                                       arguments.fractions.at("c")));
        });
    const ConsoleCommand experience("exp", {.wholeNumbers = {"c"}}, [&](const auto& arguments) {
        done.push_back(fmt::format("exp {}", arguments.wholeNumbers.at("c")));
    });

    engine::Node* root = engine::Node::Create("Console");
    const auto add = [root](const std::string& path) {
        engine::Node* node = root;
        for (size_t start = 0, end = 0; end != std::string::npos; start = end + 1) {
            end = path.find('/', start);
            const std::string name = path.substr(start, end - start);
            engine::Node* child = node->Find(name);
            node = child ? child : node->CreateChild(name);
        }
        return node;
    };
    const std::string earn = "content/Scroll View/Viewport/Content/Panel/earn/";
    for (const char* id : {"1", "2", "19"}) add(earn + id)->Add<ButtonCom>();
    auto* label = add(earn + "19/Text")->Add<engine::Text>();
    auto* run = add("content/Run_Button")->Add<ButtonCom>();
    auto* clear = add("content/Clear_Button")->Add<ButtonCom>();
    auto* field = add("content/CMD_InputField")->Add<engine::InputField>();
    root->Add<DebugConsolePage>();

    EXPECT_EQ(label->GetText(), "19");
    for (const char* id : {"1", "2", "19"}) Click(root->Find<ButtonCom>(earn + id));
    field->SetText("exp -c:5");
    Click(run);
    Click(clear);
    Click(run);
    EXPECT_THAT(done, ElementsAre("earn 1 10000", "exp 10000", "earn 19 1000", "exp 5"));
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
