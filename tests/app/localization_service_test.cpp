#include "app/localization_service.h"

#include <filesystem>
#include <fstream>

#include "app/app_device.h"
#include "app/culture_util.h"
#include "engine/base/virtual_device.h"
#include "engine/files/preferences.h"
#include "tests/own_folder.h"

namespace game {
namespace {

namespace fs = std::filesystem;

struct LocalizationServiceTest : testing::Test {
    LocalizationServiceTest() { device.facts.builtInFolder = device.facts.dataFolder = root; }

    void Write(const std::string& path, const std::string& text) const {
        const fs::path file = root / "Resources" / path;
        fs::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << text;
    }

    const OwnFolder own;
    const fs::path root = own.path;
    engine::VirtualDevice device;
    engine::DeviceScope scope{device};
};

TEST_F(LocalizationServiceTest, ReadsTextsAsTheyAreWritten) {
    struct {
        const char* row;
        const char* text;  // of the key "k"; "k" itself when the row gives none
    } const CASES[] = {
        {"k,Hello, world", "Hello, world"},
        {"k,\"x,y\"", "x,y"},
        {"k,\"x,y\"\r\n", "x,y"},
        {"k,\"say \"\"hi\"\" now\"", "say \"hi\" now"},
        {"k,\"say \"\"hi\"\"\"\n", "say \"hi\""},
        {"k,one\\ntwo", "one\ntwo"},
        {"k,\"one\ntwo\"\nm,x", "one\ntwo"},
        {"k,a\\,b", "a,b"},
        {"k,\"\"", ""},
        {"k,\"\"\"all\"\"\"", "all"},
        {"k", "k"},
        {"\nk,after an empty line", "after an empty line"},
        {"k,first\nk,second", "first"},
        {"k,", "k"},
        {"k,\n", ""},
    };
    for (const auto& c : CASES) {
        Write("Localization/English/main.csv", c.row);
        EXPECT_EQ(LocalizationService().Get("k"), c.text) << c.row;
    }
}

TEST_F(LocalizationServiceTest, TheFirstFileWins) {
    Write("Localization/English/a.csv", "k,from a\n");
    Write("Localization/English/b.csv", "k,from b\nonly,b\n");
    const LocalizationService service;
    EXPECT_EQ(service.Get("k"), "from a");
    EXPECT_EQ(service.Get("only"), "b");
    EXPECT_EQ(service.GetFromFile("b", "k"), "from b");
    EXPECT_EQ(service.GetFromFile("a", "only", "as it was"), "as it was");
    EXPECT_EQ(service.GetFromFile("c", "k"), "");
    EXPECT_THAT(*service.GetFile("b"), testing::SizeIs(2));
    EXPECT_EQ(service.GetFile("c"), nullptr);
    EXPECT_EQ(service.Get("missing.key"), "missing.key");
    EXPECT_EQ(service.Get("missing.key", "else"), "else");
}

struct Page : engine::Trackable {
    void OnLanguageChanged(LocalizationService& service) { title = service.Get("title"); }
    std::string title;
};

TEST_F(LocalizationServiceTest, ListenersSeeTheNewTextsAtOnce) {
    Write("Localization/English/main.csv", "title,Heroes");
    Write("Localization/Japanese/main.csv", "title,ヒーロー");
    LocalizationService service;
    Page page;
    LocalizationService::OnLanguageChanged.Add(
        engine::Delegate<void(LocalizationService&)>::To<&Page::OnLanguageChanged>(&page));
    service.SetLanguage(LanguageInfo::Japanese);
    EXPECT_EQ(page.title, "ヒーロー");
    EXPECT_EQ(service.Language(), LanguageInfo::Japanese);
    service.SetLanguage(LanguageInfo::French);
    EXPECT_EQ(page.title, "Heroes") << "French has no texts of its own";
    EXPECT_EQ(service.Language(), LanguageInfo::English);
}

TEST_F(LocalizationServiceTest, ALoginThatKeepsTheLanguageReadsNothingAnew) {
    Write("Localization/Japanese/main.csv", "title,ヒーロー");
    LocalizationService service;
    int changes = 0;
    LocalizationService::OnLanguageChanged.Add([&](LocalizationService&) { ++changes; });
    for (int login = 0; login < 3; ++login) service.SetLanguage(LanguageInfo::Japanese);
    EXPECT_EQ(changes, 1);
    LocalizationService::OnLanguageChanged.RemoveAll();
}

TEST_F(LocalizationServiceTest, RemembersTheLanguage) {
    device.facts.systemLanguage = "Korean";
    EXPECT_EQ(LocalizationService().Language(), LanguageInfo::Korean) << "nobody has chosen one yet";
    LocalizationService().SetLanguage(LanguageInfo::Japanese);
    EXPECT_EQ(LocalizationService().Language(), LanguageInfo::Japanese);
    for (const char* stored : {"fr", "tlh"}) {
        engine::Preferences::Set("LocalizationService.Current", stored);
        EXPECT_EQ(LocalizationService().Language(), LanguageInfo::English) << stored;
        EXPECT_EQ(engine::Preferences::Get("LocalizationService.Current"), "en") << stored;
    }
}

TEST_F(LocalizationServiceTest, ItsSettingsMayNameOtherLanguages) {
    Write("LocalizationService.json",
          R"({"Languages": ["Japanese", "Klingon"], "DefaultLanguage": "Japanese"})");
    Write("Localization/Japanese/main.csv", "title,ヒーロー");
    const LocalizationService service;
    EXPECT_EQ(service.Get("title"), "ヒーロー");
    EXPECT_FALSE(service.HasLanguage(LanguageInfo::English));
    EXPECT_TRUE(service.HasLanguage(LanguageInfo::Japanese));
}

TEST_F(LocalizationServiceTest, LanguagesAndTheirCultures) {
    EXPECT_EQ(LanguageInfo::GetLanguageInfoByAbbreviation("zh-Hant"), LanguageInfo::Chinese_Hant);
    EXPECT_EQ(LanguageInfo::GetLanguageInfoByAbbreviation("xx"), LanguageInfo::English);
    device.facts.systemLanguage = "German";
    EXPECT_EQ(AppDevice::GetSystemLanguageInfo(), LanguageInfo::German);
    EXPECT_EQ(CultureUtil::GetCultureInfoByLanguage(LanguageInfo::French), "de-DE") << "the device's own";
    EXPECT_EQ(CultureUtil::GetCultureInfoByLanguage(LanguageInfo::Chinese_Hant), "zh-HK");
    EXPECT_EQ(Util::GetSpecificCultureName("zh"), "en-US");
    device.facts.systemLanguage = "Klingon";
    EXPECT_EQ(AppDevice::GetSystemLanguageInfo(), LanguageInfo::English);
}

}  // namespace
}  // namespace game
