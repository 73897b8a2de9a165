// Everything that players can have, or must pay with, comes from somewhere in the game's own tables.
#include <gmock/gmock.h>

#include <set>
#include <string>

#include "engine/base/text_values.h"
#include "packer/csv_file.h"
#include "packer/faults.h"

namespace game {
namespace {

using packer::CsvFile;
using packer::CsvRow;
using Ids = std::set<std::string>;

CsvFile ReadTable(const std::string& name) {
    packer::Faults faults;
    CsvFile table = CsvFile::Read("content/tables/" + name + ".csv", faults);
    EXPECT_TRUE(faults.List().empty()) << name;
    return table;
}

// What a column holds; of a list that stands beside another one only those places where that says `is`.
void AddIds(const CsvFile& table, const std::string& column, Ids& ids, const std::string& other = "",
            const std::string& is = "") {
    for (const CsvRow& row : table.GetRows()) {
        const auto values = engine::Split(table.Get(row, column), '|');
        const auto kinds = engine::Split(other.empty() ? std::string_view() : table.Get(row, other), '|');
        for (size_t place = 0; place < values.size(); ++place)
            if (!values[place].empty() && (other.empty() || kinds[std::min(place, kinds.size() - 1)] == is))
                ids.emplace(values[place]);
    }
}

// The tables that give something, by the columns that the packer knows to name it.
Ids FindGiven(const std::string& target) {
    const Ids givers{"PBStageConfig",
                     "PBStageStarAwardConfig",
                     "PBLootConfig",
                     "PBShopCommodityConfig",
                     "PBFruitMachineConfig",
                     "PBFruitMachineItemConfig",
                     "PBPlayerLevelConfig",
                     "PBQuestConfig",
                     "PBNewBirdAwardConfig",
                     "PBChestConfig",
                     "PBSeasonpassRewardConfig",
                     "PBSkinPackageConfig",
                     "PBGlyphRandomConfig",
                     "PBGlyphShopConfig",
                     "PBClassConfig",
                     "PBHeroConfig"};
    Ids given;
    const CsvFile references = ReadTable("references");
    for (const CsvRow& row : references.GetRows())
        if (references.Get(row, "target") == target && givers.contains(references.Get(row, "table")))
            AddIds(ReadTable(references.Get(row, "table")), references.Get(row, "column"), given,
                   references.Get(row, "if"), references.Get(row, "is"));
    return given;
}

Ids FindMissing(const std::string& target, const std::string& idColumn, Ids given) {
    Ids all, missing;
    AddIds(ReadTable(target), idColumn, all);
    EXPECT_FALSE(all.empty()) << target;
    std::ranges::set_difference(all, given, std::inserter(missing, missing.end()));
    return missing;
}

TEST(SourcesTest, EachThingComesFromSomewhere) {
    using testing::IsEmpty;
    Ids heroes = FindGiven("PBHeroConfig");
    heroes.insert({"11", "12", "13"});  // the first ones join the player by themselves
    EXPECT_THAT(FindMissing("PBHeroConfig", "HeroID", heroes), IsEmpty());
    EXPECT_THAT(FindMissing("PBPetConfig", "PetID", FindGiven("PBPetConfig")), IsEmpty());
    EXPECT_THAT(FindMissing("PBSkinAttributeConfig", "SkinPartID", FindGiven("PBSkinAttributeConfig")),
                IsEmpty());
    EXPECT_THAT(FindMissing("PBGearConfig", "GearID", FindGiven("PBGearConfig")), IsEmpty());
    Ids runes = FindGiven("PBGlyphConfig");
    AddIds(ReadTable("PBGlyphConfig"), "RearGlyphID", runes);  // melted into stronger ones
    EXPECT_THAT(FindMissing("PBGlyphConfig", "GlyphID", runes), IsEmpty());
}

TEST(SourcesTest, EachCurrencyThatSomethingCostsCanBeWon) {
    const auto read = [](std::initializer_list<std::pair<const char*, const char*>> columns) {
        Ids ids;
        for (const auto& [table, column] : columns) AddIds(ReadTable(table), column, ids);
        ids.erase("0");
        return ids;
    };
    const Ids costs = read({{"PBActiveSkillConfig", "UpgradeSkillCurrencyID"},
                            {"PBPassiveSkillConfig", "UpgradeSkillCurrencyID"},
                            {"PBClassConfig", "ClassUpStarCurrencyIDs"},
                            {"PBGearTypeConfig", "GearUpStarCurrencyIDs"},
                            {"PBShopCommodityConfig", "CommodityPriceCurrencyID"},
                            {"PBSkinPackageConfig", "PriceCurrencyID"},
                            {"PBFruitMachineConfig", "DrawNeedCurrencyIDs"},
                            {"PBGachaShopConfig", "CurrencyID"}});
    Ids won = read({{"PBQuestConfig", "QuestRewardCurrencyIDs"},
                    {"PBStageConfig", "CurrencyIDs"},
                    {"PBStageGroupConfig", "StageProduceCurrencyIDs"},
                    {"PBConvertConfig", "ConvertToCurrencyID"},
                    {"PBHealthAwardConfig", "HealthAwardCurrencyID"},
                    {"PBPlayerLevelConfig", "LevelUpRewardsCurrencyID"},
                    {"PBBlackStageConfig", "LootCurrencyID"},
                    {"PBExploreConfig", "ExploreCurrency"},
                    {"PBExploreConfig", "extraExploreCurrencyIDs"},
                    {"PBGuildSignInConfig", "GuildSignInCurrencyIDs"}});
    won.insert("40");  // the merit of those who sign in at their guild
    Ids missing;
    std::ranges::set_difference(costs, won, std::inserter(missing, missing.end()));
    EXPECT_THAT(missing, testing::IsEmpty());
    EXPECT_GT(costs.size(), 8u);
}

}  // namespace
}  // namespace game
