#include "packer/table_packer.h"

#include <fstream>

#include "packer/csv_file.h"
#include "packer/faults.h"
#include "packer/packages.h"
#include "proto/battle_config.pb.h"
#include "proto/stages_config.pb.h"

namespace packer {
namespace {

using testing::ElementsAre;

std::string Pack(const char* rowName, const char* text, Faults& faults) {
    return PackTable(CsvFile::Parse(std::string(rowName) + ".csv", text, faults), rowName, faults);
}

TEST(TablePacker, EncodesValuesListsAndMaps) {
    Faults faults;
    Torvane::Game::PBStageConfigDatabase table;
    ASSERT_TRUE(table.ParseFromString(
        Pack("PBStageConfig",
             "StageID,StageShowOrder,PlayerEXPRewardNum,StageStarQuestIDs,CurrencyValueMINs\n"
             "11010,1-1,2.5,7|8|9,\n"
             "11020,\"1,2\",,4=5,0.5|1\n",
             faults)));
    EXPECT_THAT(faults.List(), ElementsAre());
    ASSERT_EQ(table.configs_map_size(), 2);
    EXPECT_EQ(table.configs_map(0).key(), 11010);
    const auto& first = table.configs_map(0).value();
    EXPECT_EQ(first.playerexprewardnum(), 2.5);
    EXPECT_EQ(first.stagestarquestids(2).key(), 2);
    EXPECT_EQ(first.stagestarquestids(2).value(), 9);
    const auto& second = table.configs_map(1).value();
    EXPECT_EQ(second.stageshoworder(), "1,2");
    EXPECT_EQ(second.stagestarquestids(0).key(), 4);
    EXPECT_EQ(second.currencyvaluemins(0).value(), 0.5);
}

TEST(TablePacker, NamesWhatIsWrong) {
    Faults faults;
    Pack("PBBattlePositionConfig", "BattlePositionID,Level\n1,1\n", faults);
    Pack("PBLootConfig", "LootID,LootType,GearIDs\n1,gear,\n2,1,3|x\n1,1,\n", faults);
    Pack("PBNoConfig", "ID\n", faults);
    EXPECT_THAT(faults.List(),
                ElementsAre("PBBattlePositionConfig.csv:1: PBBattlePositionConfig has no column Level",
                            "PBLootConfig.csv:2: LootType: 'gear' is no int32",
                            "PBLootConfig.csv:3: GearIDs: '3|x' is no list of int32",
                            "PBLootConfig.csv:4: LootID: 1 is there already",
                            "PBNoConfig.csv:1: there is no table PBNoConfig"));
}

TEST(TablePacker, ChecksReferencesBetweenTables) {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("tables_{}", getpid());
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "PBStageConfig.csv") << "StageID,RearStageID,LootIDs\n1,2,5|0\n2,3,\n";
    std::ofstream(folder / "PBLootConfig.csv") << "LootID\n6\n";
    std::ofstream(folder / "references.csv") << "table,column,target\nPBStageConfig,RearStageID,"
                                                "PBStageConfig\nPBStageConfig,LootIDs,PBLootConfig\n";
    Faults faults;
    Packages packages;
    PackTables(folder, packages, faults);
    std::filesystem::remove_all(folder);
    const std::string file = (folder / "PBStageConfig.csv").string();
    EXPECT_THAT(faults.List(), ElementsAre(file + ":2: LootIDs: PBLootConfig has no row 5",
                                           file + ":3: RearStageID: PBStageConfig has no row 3"));
}

}  // namespace
}  // namespace packer
