#include "player/feature_gates.h"

#include <regex>

#include "guild/guild_models.h"
#include "heroes/hero_controller.h"
#include "heroes/hero_model.h"
#include "levelmap/stage_progress.h"
#include "packer/work.h"
#include "player/currency_bar_view_model.h"
#include "player/currency_type.h"
#include "proto/guild_records.pb.h"
#include "tests/player/player_fixture.h"

namespace game {
namespace {

using Gates = FeatureGates;

// What players read about a feature that is still closed, and what decides.
struct Promise {
    const char *table, *key;
    bool (Gates::*isOpen)() const;
};
constexpr Promise PROMISES[] = {
    {"store", "tips.function.open.market", &Gates::IsFunctionOpen_Market},
    {"store", "tips.function.open.petGloryShop", &Gates::IsFunctionOpen_TournamentPetShop},
    {"tournament", "tips.function.open.tournament", &Gates::IsFunctionOpen_Tournament},
    {"guild", "tips.function.open.guild", &Gates::IsFunctionOpen_Guild},
    {"health", "healthmap.talant.notOpen", &Gates::IsFunctionOpen_HealthTalent},
    {"health", "healthMap.quest.notOpen", &Gates::IsFunctionOpen_HealthQuest},
    {"health", "tips.function.open.olaf", &Gates::IsFunctionOpen_Talent}};

// The level or the stage that the text names: "10", or "2-3".
std::string ReadNumber(const std::string& language, const Promise& promise) {
    const std::string file = fmt::format("content/texts/{}/{}.csv", language, promise.table);
    const std::string table = packer::ReadWhole(file);
    std::smatch found;
    const std::regex row(fmt::format("\n{},[^\n0-9]*([0-9-]+)", promise.key));
    return std::regex_search(table, found, row) ? found[1].str() : "nothing";
}

TEST(FeatureGatesTexts, NameTheSameInEachLanguage) {
    for (const Promise& promise : PROMISES)
        for (const char* language : {"Chinese_Hans", "Chinese_Hant", "Japanese", "Korean"})
            EXPECT_EQ(ReadNumber(language, promise), ReadNumber("English", promise))
                << promise.key << " in " << language;
}

using FeatureGatesTest = PlayerFixture;

TEST_F(FeatureGatesTest, OpenWhenTheirTextsSaySo) {
    tables.Write("PBStageConfig", packer::ReadWhole("content/tables/PBStageConfig.csv"));
    SignIn();
    for (const Promise& promise : PROMISES) {
        const std::string number = ReadNumber("English", promise);
        SCOPED_TRACE(fmt::format("{}: {}", promise.key, number));
        const auto isOpen = [&] { return (player<Gates>().*promise.isOpen)(); };
        int land = 0, stage = 0;
        if (std::sscanf(number.c_str(), "%d-%d", &land, &stage) == 2) {
            EXPECT_FALSE(isOpen());
            player<StageProgress>().SetPassStage(10000 + land * 100 + stage, 1, {});
        } else {
            model().userLevel = std::stoi(number) - 1;
            EXPECT_FALSE(isOpen());
            ++model().userLevel;
            Keep();
        }
        EXPECT_TRUE(isOpen());
    }
}

// Whatever takes heroes or a guild opens with the very stars and level.
TEST_F(FeatureGatesTest, OpenWithWhatTheyTake) {
    tables.Write("PBHeroConfig", "HeroID,ClassID,HeroStarLevel\n11,111,1\n");
    tables.Write("PBClassConfig", "ClassID,ClassTypeID\n111,3\n");
    SignIn();
    const Gates& gates = player<Gates>();
    HeroModel& hero = *player<HeroController>().ObtainHeroModel(11);
    for (int32_t stars = 1; stars <= 8; ++stars) {
        hero.Test_SetStar(stars - 1);
        EXPECT_EQ(gates.IsFunctionOpen_RuneMine(), stars >= 3) << stars;
        EXPECT_EQ(gates.IsFunctionOpen_Gacha(), stars >= 7) << stars;
    }
    Keep();
    EXPECT_FALSE(gates.IsFunctionOpen_GuildTicket());
    model().guildModel = std::make_shared<GuildModel>(Torvane::Game::PBServerGuildModel());
    for (int32_t level = 1; level <= 4; ++level) {
        model().guildModel->guildLevel = level;
        EXPECT_EQ(gates.IsFunctionOpen_GuildTicket(), level >= 3) << level;
    }
}

TEST_F(FeatureGatesTest, ABarLeavesOutWhatHeCantKnowYet) {
    SignIn();
    CurrencyBarViewModel all;
    all.normalTypes = {CurrencyType::GEM, CurrencyType::SkinVoucher, CurrencyType::RuneFragmment};
    all.normalButtonTypes.resize(3);
    for (const auto& [level, shown] : {std::pair(9, 2u), {10, 3u}}) {
        model().SetLevel(level);
        EXPECT_EQ(player<Gates>().GenerateCurrencyBarModelByFunction(all).normalTypes.size(), shown) << level;
    }
    Keep();
}

}  // namespace
}  // namespace game
