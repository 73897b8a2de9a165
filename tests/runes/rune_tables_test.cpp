// What the rules of runes rely on in the game's own tables, and how fast a player gets on with them.
#include <set>

#include "battles/tables.h"
#include "player/stored_rows.h"
#include "proto/runes_config.pb.h"
#include "runes/rune_texts.h"
#include "steps/energy.h"
#include "storage/column.h"
#include "storage/config_access.h"
#include "tests/packed_content.h"
#include "tests/runes/rune_fixture.h"

namespace game {
namespace {

using namespace Torvane::Game;

class RuneTablesTest : public PackedContent {};

TEST_F(RuneTablesTest, EveryRuneLeadsToItsLastLevelAndHasItsTexts) {
    std::set<std::pair<int32_t, int32_t>> kinds;
    for (const auto& rune : GetAllConfigs<PBGlyphConfig>()) {
        const auto* next = GetConfig<PBGlyphConfig>(rune.rearglyphid());
        ASSERT_TRUE(next) << rune.glyphid();
        EXPECT_EQ(next->glyphbaseid(), rune.glyphbaseid()) << rune.glyphid();
        if (next != &rune) {
            EXPECT_EQ(next->glyphlevel(), rune.glyphlevel() + 1) << rune.glyphid();
            EXPECT_GT(rune.glyphexp(), 0) << rune.glyphid();
        }
        EXPECT_FALSE(GetConfig<PBGlyphConfig>(rune.glyphbaseid())) << "families share no ids with runes";
        const std::string words = RuneTexts::GetRuneDesc(rune.glyphid());
        EXPECT_EQ(words.find("{@"), std::string::npos) << words;
        EXPECT_EQ(words.find(" 0%"), std::string::npos) << "it does nothing: " << words;
        if (next != &rune && !rune.skillvariationid().empty())
            EXPECT_NE(words, RuneTexts::GetRuneDesc(next->glyphid())) << "a level more does more";
        if (rune.glyphlevel() == 10) kinds.emplace(rune.glyphtypeid(), rune.glyphquality());
        ExpectText("rune.name." + std::to_string(rune.glyphbaseid()));
        ExpectText("rune.desc." + std::to_string(rune.glyphbaseid()));
    }
    EXPECT_EQ(kinds.size(), 40u);
    for (const auto& mine : GetAllConfigs<PBGlyphRandomConfig>()) {
        EXPECT_EQ(mine.glyphid_size(), mine.glyphweight_size());
        ExpectText("rune.mining.placeName." + std::to_string(mine.glyphpackageid()));
        ExpectText("rune.mining.placeDesc." + std::to_string(mine.glyphpackageid()));
    }
}

// Somebody of level 10 who walks 8,000 steps a day, digs for a third of his energy and buys nothing.
class RuneMonthTest : public PlayerFixture {
  protected:
    RuneMonthTest() {
        battles::UseTables("content/tables");
        SignIn();
        model().SetLevel(10);
        model().unlockedMaxDifficulty = 1;
        for (const int32_t id : {11, 12, 13, 14, 15}) player<HeroController>().ObtainHeroModel(id);
        for (const auto& hero : model().OwnedHeros) hero->Test_SetStar(4 - hero->originStarLevel());
        Keep();
    }
    void Dig() {
        player<Wallet>().SpendCurrency(CurrencyType::ENERGY,
                                       player<Wallet>().GetCurrencyCount(CurrencyType::ENERGY), false);
        player<Wallet>().EarnCurrency(CurrencyType::ENERGY, player<Energy>().GetEnergyFromSteps(8000) / 3,
                                      true);
        while (player<RuneMining>().AutoMiningRune() == AutoMiningResult::Success) ++dug;
    }
    // Puts runes into all open slots that he can fill, and tells how many stay empty.
    int FillSlots() {
        int empty = 0;
        RuneController& runes = player<RuneController>();
        for (const auto& hero : model().OwnedHeros)
            for (int32_t slot = 1; slot <= 6; ++slot) {
                const auto worn = runes.GetHeroEquipingRuneModels(hero->id);
                if (!runes.GetHeroRuneFieldOpenState(hero->id, slot) ||
                    std::ranges::count(worn, slot, [](const auto& rune) { return rune->belongHeroSlot; }))
                    continue;
                for (const auto& rune : runes.GetAllChoiceableRuneModels("", slot, hero->id))
                    if (!rune->belongHero && runes.CheckEquipable(*rune, "", hero->id)) {
                        runes.EquipRune(*rune, hero->id, slot);
                        break;
                    }
                empty += runes.GetHeroEquipingRuneModels(hero->id).size() == worn.size();
            }
        return empty;
    }
    // What is left goes into those that heroes wear, each time into the one whose next level costs least.
    void Melt() {
        const auto getCost = [](const auto& rune) {
            return rune->ReachedMaxLevel() ? INT32_MAX : rune->LevelMaxExp();
        };
        while (!model().equipingRuneModels.empty() && !model().otherRuneModels.empty()) {
            const auto cheapest = *std::ranges::min_element(model().equipingRuneModels, {}, getCost);
            if (cheapest->ReachedMaxLevel()) return;
            player<RuneUpgrades>().SynthesisRuneModel(cheapest->id, {model().otherRuneModels.front()->id});
        }
    }
    int32_t GetLevels() {
        int32_t levels = 0;
        for (const auto& rune : model().equipingRuneModels) levels += rune->level;
        return levels;
    }
    int dug = 0;
};

TEST_F(RuneMonthTest, FillsTheSlotsAndLeavesSomethingToReach) {
    int empty = 0;
    for (int day = 1; day <= 28; ++day) {
        Dig();
        empty = FillSlots();
        if (day == 14) {
            EXPECT_EQ(empty, 0) << dug << " runes";
        }
        if (day >= 14) Melt();
        Play(86400);
    }
    const auto worn = int32_t(model().equipingRuneModels.size());
    EXPECT_GE(GetLevels(), 4 * worn) << dug;
    EXPECT_LT(GetLevels(), 9 * worn) << dug;
}

// A third of a day's energy goes into the first runes of five heroes, or into levels for them.
struct MiningDay {
    int32_t playerLevel, stars, heroLevel;
};
class RuneWorthTest : public RuneMonthTest, public testing::WithParamInterface<MiningDay> {
  protected:
    double GetPower() {
        double power = 0;
        for (const auto& hero : model().OwnedHeros) power += hero->Power();
        return power;
    }
    void BeginDay() {
        for (auto* runes : {&model().equipingRuneModels, &model().otherRuneModels}) {
            for (const auto& rune : *runes) DeleteRow(model(), *rune);
            runes->clear();
        }
        for (const auto& hero : model().OwnedHeros) {
            hero->Test_SetStar(GetParam().stars - hero->originStarLevel());
            hero->Test_SetLevel(GetParam().heroLevel);
            player<RuneController>().UpdateUserHeroRuneProperties(*hero);
        }
        Keep();
    }
    double GetPowerOfADaysLevels() {
        BeginDay();
        const double before = GetPower();
        player<Wallet>().EarnCurrency(CurrencyType::ENERGY, player<Energy>().GetEnergyFromSteps(8000) / 3,
                                      true);
        bool hasRisen = true;
        while (std::exchange(hasRisen, false))
            for (const auto& hero : model().OwnedHeros)
                if (player<HeroController>().CanHeroLevelUp(*hero))
                    hasRisen |= player<HeroController>().UpgradeHeroLevel(*hero, true);
        return GetPower() - before;
    }
    double GetPowerOfADaysRunes() {
        BeginDay();
        const double before = GetPower();
        Dig();
        FillSlots();
        Melt();
        return GetPower() - before;
    }
};

TEST_P(RuneWorthTest, DiggingIsAFairChoiceBesideLevels) {
    model().SetLevel(GetParam().playerLevel);
    player<Energy>().UpdateTodayEnergyRate();
    constexpr int DAYS = 20;
    double levels = 0, runes = 0;
    for (int day = 0; day < DAYS; ++day) {
        levels += GetPowerOfADaysLevels();
        runes += GetPowerOfADaysRunes();
    }
    EXPECT_GT(runes, levels * 0.4) << "first levels cost next to nothing";
    EXPECT_LT(runes, levels * 1.8) << "slots are empty only once";
    BeginDay();
}

TEST_P(RuneWorthTest, DiggingStillPaysWhenAllSlotsAreFull) {
    model().SetLevel(GetParam().playerLevel);
    player<Energy>().UpdateTodayEnergyRate();
    const double levels = GetPowerOfADaysLevels();
    BeginDay();
    for (int day = 0; day < 60 && FillSlots() > 0; ++day) Dig();
    for (const auto& rune : model().otherRuneModels) DeleteRow(model(), *rune);
    model().otherRuneModels.clear();
    const double before = GetPower();
    constexpr int DAYS = 5;
    for (int day = 0; day < DAYS; ++day) {
        Dig();
        Melt();
    }
    const double runes = (GetPower() - before) / DAYS;
    EXPECT_GT(runes, levels * 0.15);
    EXPECT_LT(runes, levels * 1.2);
}

INSTANTIATE_TEST_SUITE_P(Days, RuneWorthTest,
                         testing::Values(MiningDay{10, 3, 18}, MiningDay{15, 3, 24}, MiningDay{28, 4, 36}));

}  // namespace
}  // namespace game
